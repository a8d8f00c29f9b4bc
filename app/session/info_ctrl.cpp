#include "app/session/info_ctrl.h"

#include <nlohmann/json.hpp>

#include "app/base/events/balances.h"
#include "app/base/events/invite.h"
#include "app/protocol/profile.h"
#include "app/session/outbox.h"
#include "framework/core/module_mgr.h"
#include "framework/net/app_global.h"
#include "framework/platform/channel.h"

namespace velomir {

Ref<InfoCtrl> InfoCtrl::Instance() {
  return Find<InfoCtrl>();
}

void InfoCtrl::OnInit() {
  infoModel_ = Find<InfoModel>();
}

void InfoCtrl::AddServerListener() {
  ListenMessage(&InfoCtrl::OnInfoMsg, true);
  ListenMessage(&InfoCtrl::OnInvitedMsg, true);
}

void InfoCtrl::MergeLoginInfo(const S2C_reg_login_data& reply) {
  if (reply.basic) {
    Basic& known = infoModel_->GetBasic();
    Basic news = *reply.basic;
    // These may hold some of what is being sent again. Until all of it is answered the player sees the same
    // as before.
    if (AppGlobal::Get().IsGameStart && !Outbox::Instance()->IsSettled()) {
      news.credit = known.credit;
      news.USD = known.USD;
      news.SPEC_COIN = known.SPEC_COIN;
    }
    known = news;
  }
  if (reply.personal) infoModel_->GetPersonal() = *reply.personal;
  NoticeGiftSwitch();
  Merge(reply.extra_fields.value_or(S2C_info_data{}));
}

void InfoCtrl::OnInfoMsg(const S2C_info& message) {
  if (!message.err.empty() || !message.data) return;
  // Only what has changed is there: a missing number is no zero.
  if (message.HasData("basic")) FromJson(message.json->at("data").at("basic"), infoModel_->GetBasic());
  NoticeGiftSwitch();
  Merge(*message.data);
  if (message.data->invite) Raise(CtrlMsg::Module_InviteCountChange, message.data->invite->history.size());
}

void InfoCtrl::Merge(const S2C_info_data& news) {
  S2C_info_data& held = infoModel_->Info;
  const auto take = [](auto& block, const auto& newer) {
    if (newer) block = newer;
  };
  take(held.invite, news.invite);
  take(held.invite_wakeup, news.invite_wakeup);
  take(held.gifts, news.gifts);
  take(held.redeem_cashes, news.redeem_cashes);
  take(held.personal, news.personal);
  take(held.rank_commision, news.rank_commision);
  if (news.rank_commision) Raise(CtrlMsg::Module_RankCommissionChange, *news.rank_commision);
  Raise(CtrlMsg::Info_Updated);
}

void InfoCtrl::NoticeGiftSwitch() {
  const Basic& basic = infoModel_->GetBasic();
  const GiftSwitch now{basic.gifts_switch, basic.gifts_age};
  if (std::exchange(giftSwitch_, now) == now) return;
  Raise(CtrlMsg::Module_GiftSwitchChange);
  Raise(UICtrlMsg::UpdateUI_GiftSwitch, basic.gifts_switch);
}

void InfoCtrl::OnInvitedMsg(const S2C_invited& message) {
  if (!message.err.empty() || !message.data) return;
  infoModel_->GetPersonal().invited = message.data->invited;
  Raise(CtrlMsg::Info_Updated);
}

void InfoCtrl::SendPersonal() {
  const Personal& personal = infoModel_->GetPersonal();
  C2S_set_personal message;
  message.data = {personal.nick,   personal.icon,  personal.sex,
                  personal.mobile, personal.email, personal.firebase_token};
  // What the player takes back has to arrive, whatever the connection does.
  Outbox::Instance()->Send(message);
}

void InfoCtrl::SendFirebaseToken() {
  std::string& token = infoModel_->GetPersonal().firebase_token;
  token = Channel::Current().getFirebaseToken();
  C2S_set_personal message;
  message.data.firebase_token = token;
  Outbox::Instance()->Send(message);
}

}  // namespace velomir
