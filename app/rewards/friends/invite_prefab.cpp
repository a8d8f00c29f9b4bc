#include "app/rewards/friends/invite_prefab.h"

#include "app/base/events/balances.h"
#include "app/base/events/invite.h"
#include "app/config/text.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/rewards/friends/invite_data_accessor.h"
#include "app/rewards/friends/qm_invite_ctrl.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "app/session/qm_global_ctrl.h"

namespace velomir {

void InvitePrefab::OnBind() {
  BasePrefab::OnBind();
  invitation_ = MakeItemView<InvitationView>(Com().com_invitation.Get());
  Com().btn_inviteFriends->onClick.Add({this, [] { QmGlobalCtrl::Instance()->ShareReferralCode(); }});
  Com().btn_get->onClick.Add({this, &InvitePrefab::SubmitInviteCode});
  Com().btn_redeem->onClick.Add(
      {this, [] { QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::QmPrefabRedeemRedeemPrefab); }});
}

void InvitePrefab::AddListener() {
  Listen(CtrlMsg::Info_Updated, &InvitePrefab::Refresh);
  Listen(UICtrlMsg::UpdateUI_BeInviteStatus, &InvitePrefab::OnBeInviteStatus);
  Listen(UICtrlMsg::UpdateUI_GiftSwitch, &InvitePrefab::OnGiftSwitch);
}

void InvitePrefab::Ask() {
  QmInviteCtrl::Instance()->RequestInviteInfo();
}

void InvitePrefab::Refresh() {
  using Page = InvitePageCom;
  invitation_->SetData({});
  const Invite invite = InviteDataAccessor::GetInvite();
  Com().text_friends->SetText(GetText("Invite_Total", invite.count, invite.credit));
  Com().cont_code->Select(InviteDataAccessor::IsInvited() ? Page::Code::entered : Page::Code::wanted);
  Com().field_code->SetText(GetText("Code_Input", InviteDataAccessor::GetInvitedCredit()));
  OnGiftSwitch(CommonDataHelper::Instance()->IsGiftsSwitchOn());
}

void InvitePrefab::OnGiftSwitch(bool isOn) {
  const bool hasGifts =
      isOn && QmUIToolCtrl::Instance()->HasPage(QmPrefabPathConst::QmPrefabRedeemRedeemPrefab);
  Com().cont_redeem->Select(hasGifts ? InvitePageCom::Redeem::open : InvitePageCom::Redeem::closed);
}

void InvitePrefab::SubmitInviteCode() {
  QmInviteCtrl::Instance()->SubmitReferralCode(Com().field_code->input->GetText());
}

void InvitePrefab::OnBeInviteStatus(const std::string& mistake) {
  if (!Outbox::Instance()->IsFor(*this)) return;
  Com().field_code->mistake->SetText(mistake);
  Com().field_code->state->Select(mistake.empty() ? InputFieldCom::State::plain
                                                  : InputFieldCom::State::wrong);
}

}  // namespace velomir
