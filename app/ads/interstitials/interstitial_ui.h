#pragma once

#include "app/base/events/dialogs.h"
#include "framework/core/timer_mgr.h"
#include "framework/ui/base_ui.h"
#include "screens/CS603_gameWindows.h"

namespace velomir {

// Counts down to an advert between screens, which the Callback<> shows with which it was opened.
class InterstitialUI : public Screen<InterstitialCom> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnOpen(const Payload& show) override;
  void OnClose() override;
  void CountDown();

  Ref<TimerInfo> timer_;
  Callback<> show_;
  int left_ = 0;
};

class InterstitialUICtrl
    : public DialogCtrl<InterstitialUI, UICtrlMsg::InterstitialUI_Open, UICtrlMsg::InterstitialUI_Close> {};

}  // namespace velomir
