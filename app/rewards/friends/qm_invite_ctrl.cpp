#include "app/rewards/friends/qm_invite_ctrl.h"

#include "app/base/events/invite.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/rewards/friends/invite_prefab.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "app/session/reward_requests.h"
#include "app/session/statistic_const.h"
#include "framework/core/module_mgr.h"
#include "framework/net/ws_net_mgr.h"

namespace velomir {

Ref<QmInviteCtrl> QmInviteCtrl::Instance() {
  return Find<QmInviteCtrl>();
}

void QmInviteCtrl::OnInit() {
  QmUIToolCtrl::Instance()->Register<InvitePrefab>();
}

void QmInviteCtrl::RequestInviteInfo() {
  C2S_info ask;
  ask.data.fields = {InfoFieldConst::Field_invite, InfoFieldConst::Field_invite_wakeup,
                     InfoFieldConst::Field_rank_commision};
  WSNetMgr::Instance()->Send(ask);
}

void QmInviteCtrl::SubmitReferralCode(const std::string& code) {
  ChannelMgr::Instance()->SendEvent(StatisticConst::invite_ui_invite_link_input_btn_click);
  if (code.find_first_not_of(' ') == std::string::npos) {
    return Raise(UICtrlMsg::UpdateUI_BeInviteStatus, GetText("Friend_Code_Missing"));
  }
  C2S_invited message;
  message.data.code = code;
  Outbox::Instance()->Ask(message, this, &QmInviteCtrl::OnInvited);
}

void QmInviteCtrl::OnInvited(const S2C_invited& reply) {
  const bool isAccepted = reply.err.empty() && reply.data && reply.data->invited == 1;
  if (!isAccepted) {
    // Nobody shows it beside the code any more when the answer was late.
    if (!HasListener(UICtrlMsg::UpdateUI_BeInviteStatus)) return;
    const std::string refusal = Outbox::Instance()->TakeRefusal();
    return Raise(UICtrlMsg::UpdateUI_BeInviteStatus,
                 refusal.empty() ? GetText("Friend_Code_Refused") : refusal);
  }
  ChannelMgr::Instance()->SendEvent(StatisticConst::invite_ui_invite_link_input_success);
  Celebrations::Fly(RewardAniType::diamond, reply.data->credit, true,
                    {this, [] { Raise(UICtrlMsg::UpdateUI_BeInviteStatus, std::string()); }});
}

}  // namespace velomir
