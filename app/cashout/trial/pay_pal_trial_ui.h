#pragma once

#include "app/base/events/cash.h"
#include "app/protocol/activity.h"
#include "app/protocol/info.h"
#include "app/protocol/invitation.h"
#include "framework/ui/base_ui.h"
#include "framework/ui/countdown.h"
#include "screens/CS610_paypalTrial.h"

namespace velomir {

// The trial card with its two tasks. Videos make the waiting shorter.
class PayPalTrialUI : public Dialog<PayPalTrialCom, UILayerType::Normal> {
 public:
  void Refresh();

 private:
  void OnBind() override;
  void OnOpen(const Payload&) override { Refresh(); }
  void Ask() override;
  void OnClose() override;

  void OnWatchClick();
  void OnRedeemClick();
  void OnFriendsClick();

  Countdown time_, pause_, videos_;
};

class PayPalTrialUICtrl
    : public DialogCtrl<PayPalTrialUI, UICtrlMsg::PayPalTrialUI_Open, UICtrlMsg::PayPalTrialUI_Close> {
 public:
  void OpenUI(const Payload& args) override;
  void RequestInfo();

 private:
  void AddListener() override;
  void AddServerListener() override;

  void OnInfo(const S2C_info& message);
  void OnFriendsInfo(const S2C_friends_info& message);
  void ReduceTime();
  void OnReduceTime(const S2C_paypaltrial_reduce_time& message);
};

}  // namespace velomir
