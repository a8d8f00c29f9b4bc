#include "app/rewards/raffle/ticket_banner_ui.h"

#include <algorithm>

#include "app/base/events/raffle.h"
#include "app/config/written.h"
#include "engine/base/disposed.h"

namespace velomir {

void TicketBannerUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Highest;
  info.isNeedUIAnimation = info.isNeedUIMask = info.isClosetWorldRaycast = false;
}

void TicketBannerUI::OnOpen(const Payload& count) {
  Com().text_number->SetText("+" + WriteNumber(count.Or(0)));
  Com().tra_banner->Play({this, &TicketBannerUI::Close});
}

void TicketBannerUICtrl::AddListener() {
  Listen(UICtrlMsg::TicketBannerUI_Open, &TicketBannerUICtrl::OpenUI);
  Listen(AppMsg::UIEvent_UIClose, &TicketBannerUICtrl::OnUIClose);
}

void TicketBannerUICtrl::OnDispose() {
  for (const auto& banner : openBanners_) banner->CloseAtOnce();
  openBanners_.clear();
}

void TicketBannerUICtrl::OpenUI(const Payload& count) {
  Make<TicketBannerUI>([this](Owned<TicketBannerUI> made) { openBanners_.push_back(std::move(made)); });
  openBanners_.back()->Open(count);
}

void TicketBannerUICtrl::OnUIClose(const Ref<BaseUI>& closed) {
  const auto banner =
      std::ranges::find_if(openBanners_, [&](const auto& one) { return closed == one.get(); });
  if (banner == openBanners_.end()) return;
  Disposed::Add(std::move(*banner));
  openBanners_.erase(banner);
}

}  // namespace velomir
