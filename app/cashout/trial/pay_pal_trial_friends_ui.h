#pragma once

#include "app/base/events/cash.h"
#include "app/protocol/invitation.h"
#include "framework/ui/base_ui.h"
#include "framework/ui/item_rows.h"
#include "screens/CS610_paypalTrial.h"

namespace velomir {

class TrialFriendItem : public ItemView<TrialFriendCom> {
 public:
  void AddListeners() override;
  void Refresh() override;

 private:
  void OnWakeUpClick();
  void OnWoken(const S2C_invite_wakeup& reply);
};

// The invited friends who count for the trial card. One call reaches all who have stayed away, once a day.
class PayPalTrialFriendsUI : public Dialog<PaypalTrialFriendsBinding> {
 private:
  void AddListener() override;
  void Refresh() override;

  ItemRows<TrialFriendItem> rows_;
};

class PayPalTrialFriendsUICtrl : public DialogCtrl<PayPalTrialFriendsUI, UICtrlMsg::PayPalTrialFriendsUI_Open,
                                                   UICtrlMsg::PayPalTrialFriendsUI_Close> {};

}  // namespace velomir
