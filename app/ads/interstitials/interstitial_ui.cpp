#include "app/ads/interstitials/interstitial_ui.h"

#include "app/config/written.h"

namespace velomir {
namespace {

constexpr int kSteps = 3;
constexpr float kStep = 0.5f;  // seconds

}  // namespace

void InterstitialUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::System;
  info.isNeedUIAnimation = false;
}

void InterstitialUI::OnOpen(const Payload& show) {
  show_ = show.Or(Callback<>());
  left_ = kSteps;
  Com().text_count->SetText(WriteNumber(left_));
  timer_ = TimerUtil::GlobalTimer()->AddLoopTimer(kStep, {this, &InterstitialUI::CountDown});
}

void InterstitialUI::CountDown() {
  if (--left_ > 0) return Com().text_count->SetText(WriteNumber(left_));
  Close();
  std::exchange(show_, {})();
}

void InterstitialUI::OnClose() {
  if (timer_) timer_->Dispose();
}

}  // namespace velomir
