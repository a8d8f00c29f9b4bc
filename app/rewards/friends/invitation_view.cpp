#include "app/rewards/friends/invitation_view.h"

#include "app/config/text.h"
#include "app/rewards/friends/invite_data_accessor.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/statistic_const.h"
#include "framework/platform/channel.h"

namespace velomir {

void InvitationView::AddListeners() {
  const Ref<CodeRowCom>&code = component->btn_invitationCode, &link = component->btn_invitationLink;
  for (UiObject* part : {static_cast<UiObject*>(code.Get()), static_cast<UiObject*>(code->btn_copy.Get())})
    part->onClick.Add({this, &InvitationView::CopyInviteCode});
  for (UiObject* part : {static_cast<UiObject*>(link.Get()), static_cast<UiObject*>(link->btn_copy.Get())})
    part->onClick.Add({this, &InvitationView::CopyInviteLink});
}

void InvitationView::Refresh() {
  component->cont_invitedStatus->Select(CommonDataHelper::Instance()->GetGiftsSwitchValue());
  component->text_diamondsNumber->SetText(WriteNumber(InviteDataAccessor::GetInviteReward()));
  component->text_friendDiamonds->SetText(WriteNumber(InviteDataAccessor::GetInvitedCredit()));
  component->btn_invitationCode->code->SetText(InviteDataAccessor::GetInviteCode());
  const std::string link = InviteDataAccessor::GetShareLink();
  const std::size_t scheme = link.find("://");
  component->btn_invitationLink->code->SetText(scheme == std::string::npos ? link : link.substr(scheme + 3));
}

void InvitationView::CopyInviteCode() {
  Channel::Current().copy(InviteDataAccessor::GetInviteCode(), GetText("Copied_Code"));
  ChannelMgr::Instance()->SendEvent(StatisticConst::invite_ui_invite_code_copy_btn_click);
}

void InvitationView::CopyInviteLink() {
  Channel::Current().copy(InviteDataAccessor::GetShareLink(), GetText("Copied_Link"));
  ChannelMgr::Instance()->SendEvent(StatisticConst::invite_ui_invite_link_copy_btn_click);
}

}  // namespace velomir
