#pragma once

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/invite.h"
#include "app/protocol/invitation.h"
#include "framework/ui/base_ui.h"
#include "framework/ui/item_rows.h"
#include "screens/C502_wakeUp.h"

namespace velomir {

// An invited friend, as a WakeUpCommission, and what they have earned for the player.
class WakeUpCommissionItem : public ItemView<WakeUpFriendComponent> {
 public:
  void Refresh() override;
};

// Pays out, for a video, what friends have earned for the player, and calls those who have stayed away.
class WakeUpUI : public Dialog<WakeUpBinding> {
 private:
  void OnBind() override;
  void AddListener() override;
  void Ask() override;
  void Refresh() override;
  void WakeUp();

  ItemRows<WakeUpCommissionItem> rows_;
};

class WakeUpUICtrl : public DialogCtrl<WakeUpUI, UICtrlMsg::C_OpenWakeUpUI, UICtrlMsg::C_CloseWakeUpUI> {
 private:
  void AddListener() override;
  // With the amount that the button named before the video.
  void PayWakeUp(const RewardOffer& offer);
  void WakeUpAndCollect(int credit);
  void Celebrate(int paid);
};

class WakeUpRuleUI : public Dialog<WakeUpRulePopCom> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void CtrlCloseUI() override { Close(); }
};

struct WakeUpRuleUICtrl
    : DialogCtrl<WakeUpRuleUI, UICtrlMsg::C_OpenWakeUpRuleUI, UICtrlMsg::C_CloseWakeUpRuleUI> {};

}  // namespace velomir
