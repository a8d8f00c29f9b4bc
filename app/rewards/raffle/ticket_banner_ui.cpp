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
  Com().tra_banner->Play({this, [this] { Raise(UICtrlMsg::TicketBannerUI_Close, Ref<BaseUI>(this)); }});
}

void TicketBannerUICtrl::AddListener() {
  Listen(UICtrlMsg::TicketBannerUI_Open, &TicketBannerUICtrl::OpenUI);
  Listen(UICtrlMsg::TicketBannerUI_Close, &TicketBannerUICtrl::CloseUI);
}

void TicketBannerUICtrl::OnDispose() {
  for (const auto& banner : openBanners_) banner->CloseAtOnce();
  openBanners_.clear();
}

void TicketBannerUICtrl::OpenUI(const Payload& count) {
  Make<TicketBannerUI>([this](Owned<TicketBannerUI> made) { openBanners_.push_back(std::move(made)); });
  openBanners_.back()->Open(count);
}

void TicketBannerUICtrl::CloseUI(const Payload& banner) {
  const auto read = banner.Or(Ref<BaseUI>());
  const auto place = std::ranges::find_if(openBanners_, [&](const auto& one) { return read == one.get(); });
  if (place == openBanners_.end()) return;
  Owned<TicketBannerUI> closing = std::move(*place);
  openBanners_.erase(place);
  closing->CloseAtOnce();  // nobody has it any more who could leave later
  Disposed::Add(std::move(closing));
}

}  // namespace velomir
