#pragma once

#include "app/base/events/cash.h"
#include "framework/ui/base_ui.h"
#include "framework/ui/item_rows.h"
#include "screens/CS610_paypalTrial.h"

namespace velomir {

class TrialFriendItem : public ItemView<PlayerRowCom> {
 public:
  void Refresh() override;
};

// The invited friends who count for the trial card.
class PayPalTrialFriendsUI : public Dialog<PayPalTrialFriendsCom> {
 private:
  void OnOpen(const Payload&) override;

  ItemRows<TrialFriendItem> rows_;
};

class PayPalTrialFriendsUICtrl : public DialogCtrl<PayPalTrialFriendsUI, UICtrlMsg::PayPalTrialFriendsUI_Open,
                                                   UICtrlMsg::PayPalTrialFriendsUI_Close> {};

}  // namespace velomir
