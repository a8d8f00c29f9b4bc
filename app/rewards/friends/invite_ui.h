#pragma once

#include "app/base/events/invite.h"
#include "app/lobby/pages/base_page.h"
#include "app/rewards/friends/invitation_view.h"
#include "app/rewards/friends/qm_invite_ctrl.h"
#include "framework/ui/item_rows.h"

namespace velomir {

// An invited friend, as a WakeUpCommission, and how far they are.
class FriendItem : public ItemView<FriendRowCom> {
 public:
  void Refresh() override;
};

// Invites friends.
class InviteUI : public BasePrefab<InviteCom, UILayerType::Top> {
 private:
  void OnBind() override;
  void AddListener() override;
  void Ask() override { QmInviteCtrl::Instance()->RequestInviteInfo(); }
  void Refresh() override;
  void ShareInvite();

  Owned<InvitationView> invitation_;
  ItemRows<FriendItem> friends_;
};

struct InviteUICtrl : DialogCtrl<InviteUI, UICtrlMsg::C_OpenInviteUI, UICtrlMsg::C_CloseInviteUI> {};

}  // namespace velomir
