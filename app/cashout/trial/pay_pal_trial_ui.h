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
class PayPalTrialUI : public Dialog<PayPalTrialComponent> {
 public:
  void Refresh() override;

 private:
  void OnBind() override;
  void Ask() override;
  void OnClose() override;

  void OnClickWatchAd();
  void OnClickRedeem();
  void OnClickFriends();

  Countdown time_, pause_, videos_;
};

class PayPalTrialUICtrl
    : public DialogCtrl<PayPalTrialUI, UICtrlMsg::PayPalTrialUI_Open, UICtrlMsg::PayPalTrialUI_Close> {
 public:
  void OpenUI(const Payload& args) override;
  void RequestTrialInfo();

 private:
  void AddListener() override;
  void AddServerListener() override;

  void OnInfoRespond(const S2C_info& message);
  void OnFriendInfoRespond(const S2C_friends_info& message);
  void RequestReduceTime();
  void OnReduceTimeRespond(const S2C_paypaltrial_reduce_time& message);
};

}  // namespace velomir
