#include "app/ads/pages/ad_pages.h"

#include "app/config/written.h"

namespace velomir {

void AdLoadingPrefab::OnOpen(const Payload& args) {
  using Mode = AdLoadingCom::Mode;
  Com().cont_mode->Select(args.Or(false) ? Mode::wheel : Mode::countdown);
  timer_ = TimerUtil::GamePlayTimer()->AddRepeatTimer(0.5f, 3, {this, &AdLoadingPrefab::OnCount});
}

void AdLoadingPrefab::OnClose() {
  if (timer_) timer_->Dispose();
}

void AdLoadingPrefab::OnCount(TimerInfo& timer) {
  if (timer.repeatCount < 1) return Close();
  Com().text_timer->SetText(WriteNumber(timer.repeatCount));
}

void TestBannerAdPrefab::SetUIInfo(UIInfo& info) {
  BaseDialog::SetUIInfo(info);
  info.isNeedUIMask = info.isClosetWorldRaycast = false;
}

}  // namespace velomir
