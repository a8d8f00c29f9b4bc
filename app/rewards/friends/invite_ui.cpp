#include "app/rewards/friends/invite_ui.h"

#include "app/base/events/balances.h"
#include "app/config/text.h"
#include "app/rewards/friends/invite_data_accessor.h"
#include "app/rewards/friends/qm_invite_ctrl.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/statistic_const.h"

namespace velomir {

// Whoever has watched on three days and isn't paid for shares a phone with somebody who counts.
void FriendItem::Refresh() {
  const WakeUpCommission& one = *data.Get<WakeUpCommission>();
  const bool isPaid = InviteDataAccessor::IsPaid(one.uid);
  component->days->Select(isPaid ? FriendRowCom::Days::done : std::min(one.days, 2));
  component->SetText(one.nick);
  component->SetPicture(CommonDataHelper::GetAvatarUrl(one.icon));
  component->status->SetText(isPaid                               ? GetText("Friend_Paid")
                             : one.days > FriendRowCom::Days::two ? GetText("Friend_Same_Phone")
                                                                  : GetText("Friend_Day", one.days));
}

void InviteUI::OnBind() {
  BasePrefab::OnBind();
  invitation_ = MakeItemView<InvitationView>(Com().com_invitedStatus.Get());
  Com().btn_shareInvited->onClick.Add({this, &InviteUI::ShareInvite});
  Com().btn_beinvited->onClick.Add({this, [] { Raise(UICtrlMsg::C_OpenReferralCodeUI); }});
}

void InviteUI::AddListener() {
  Listen(CtrlMsg::Info_Updated, &InviteUI::Refresh);
}

void InviteUI::Refresh() {
  invitation_->SetData({});
  Com().cont_invitedStatus->Select(CommonDataHelper::Instance()->GetGiftsSwitchValue());
  const bool isInvited = InviteDataAccessor::IsInvited();
  Com().btn_beinvited->SetTouch(isInvited ? Touch::None : Touch::Normal);
  Com().btn_beinvited->SetText(isInvited
                                   ? GetText("Friend_Code_Entered")
                                   : GetText("Friend_Code_Offer", InviteDataAccessor::GetInvitedCredit()));
  Com().text_friendNumber->SetText(GetText("Friends_Count", InviteDataAccessor::GetWakeupCount()));
  Com().text_invatationRewards->SetText(GetText("Friends_Earned", InviteDataAccessor::GetInvite().credit));
  const auto& friends = CommonDataHelper::Instance()->GetInfoData().rank_commision;
  Com().cont_friends->Select(friends && friends->empty() ? InviteCom::Friends::none
                                                         : InviteCom::Friends::some);
  friends_.Show(*Com().list_friends, friends.value_or(std::vector<WakeUpCommission>{}));
}

void InviteUI::ShareInvite() {
  ChannelMgr::Instance()->ShareReferralCode(InviteDataAccessor::GetInviteCode(),
                                            !CommonDataHelper::Instance()->GetLoginData().b);
  ChannelMgr::Instance()->SendEvent(StatisticConst::invite_ui_distribution_btn_get_click);
}

}  // namespace velomir
