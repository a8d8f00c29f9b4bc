#include "app/cashout/trial/pay_pal_trial_ui.h"

#include <algorithm>

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/login.h"
#include "app/base/events/redeem.h"
#include "app/base/events/start.h"
#include "app/cashout/trial/pay_pal_trial_model.h"
#include "app/config/text.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/doors.h"
#include "app/session/outbox.h"
#include "app/session/reward_requests.h"
#include "app/session/spending.h"
#include "app/session/statistic_const.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/net/ws_net_mgr.h"

namespace velomir {

using State = PayPalTrialComponent::State;

void PayPalTrialUI::OnBind() {
  Dialog::OnBind();
  Com().btn_video->onClick.Add({this, &PayPalTrialUI::OnClickWatchAd});
  Spending::Instance()->AddSpender(*Com().btn_video);
  Com().btn_redeem->onClick.Add({this, &PayPalTrialUI::OnClickRedeem});
  Com().btn_friends->onClick.Add({this, &PayPalTrialUI::OnClickFriends});
}

void PayPalTrialUI::Ask() {
  Find<PayPalTrialUICtrl>()->RequestTrialInfo();
}

void PayPalTrialUI::OnClose() {
  time_.Stop();
  pause_.Stop();
  videos_.Stop();
}

void PayPalTrialUI::Refresh() {
  const PayPalTrialModel& trial = *Find<PayPalTrialModel>();
  const PayPalTrialConf& conf = trial.GetConf();
  const bool isPaused = DateTimeMgr::GetServerCurrTimeInterval(trial.GetNextAdvertTime()) > 0;
  Com().cont_state->Select(trial.IsTaken()      ? State::taken
                           : trial.CanRedeem()  ? State::ready
                           : trial.IsTimeUp()   ? State::friends
                           : !trial.HasAdvert() ? State::waiting
                           : isPaused           ? State::paused
                                                : State::video);
  Com().offer->amount->SetText(GetMoneyText(conf.first_redeem_usd));
  Com().btn_video->SetText(GetText("Trial_Save", WriteDuration(conf.ads_reduce_time * 3600)));
  const int friends = std::min(static_cast<int>(trial.friends.size()), conf.require_friends_count);
  Com().text_friends->value->SetText(GetText("Task_Progress", friends, conf.require_friends_count));
  OnClose();
  if (trial.GetEndTime() == 0) return;  // the server hasn't told yet
  if (trial.IsTimeUp()) return Com().text_left->value->SetText(GetText("Trial_Time_Up"));
  // Only the server knows how much of the time counts.
  const Callback<> ask(this, [] { Find<PayPalTrialUICtrl>()->RequestTrialInfo(); });
  time_.Show(*Com().text_left->value, "{}", trial.GetEndTime(), ask);
  if (isPaused) {
    pause_.Show(*Com().text_pause, GetText("Trial_Pause", "{}"), trial.GetNextAdvertTime(), ask);
  }
  if (trial.HasAdvert()) videos_.Wait(trial.GetLastAdvertTime(), ask);
}

void PayPalTrialUI::OnClickWatchAd() {
  ChannelMgr::Instance()->SendEvent(StatisticConst::paypaltrial_ad_click);
  PaidVideos::Instance()->Watch(
      {.scene = QMAdConst::PAYPAL_TRIAL, .watched = StatisticConst::paypaltrial_ad_success});
}

void PayPalTrialUI::OnClickRedeem() {
  ChannelMgr::Instance()->SendEvent(StatisticConst::paypaltrial_redeem);
  Raise(UICtrlMsg::C_OpenRedeemUI, RedeemKind::paypal);
}

void PayPalTrialUI::OnClickFriends() {
  if (Find<PayPalTrialModel>()->friends.empty()) return App::ShowTipsUI(GetText("Trial_No_Friends"));
  Raise(UICtrlMsg::PayPalTrialFriendsUI_Open);
}

void PayPalTrialUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Doors::Add(UICtrlMsg::PayPalTrialUI_Open, {[] { return Find<PayPalTrialModel>()->IsOffered(); }});
  Listen(CtrlMsg::Game_Start, &PayPalTrialUICtrl::RequestTrialInfo);
  // Whoever was away hasn't played.
  Listen(MainThreadMsg::App_Pause_False, &PayPalTrialUICtrl::RequestTrialInfo);
  Listen(CtrlMsg::Login_ReloginSucceed, &PayPalTrialUICtrl::RequestTrialInfo);
  Listen(CtrlMsg::InitRedeemInfo, &PayPalTrialUICtrl::RequestTrialInfo);  // which lists the payment
  PaidVideos::Instance()->SetReward(QMAdConst::PAYPAL_TRIAL, {this, &PayPalTrialUICtrl::RequestReduceTime});
}

void PayPalTrialUICtrl::AddServerListener() {
  ListenMessage(&PayPalTrialUICtrl::OnInfoRespond);
  ListenMessage(&PayPalTrialUICtrl::OnFriendInfoRespond);
  ListenMessage(&PayPalTrialUICtrl::OnReduceTimeRespond);
}

void PayPalTrialUICtrl::OpenUI(const Payload& args) {
  if (!CommonDataHelper::Instance()->IsGiftsSwitchOn()) return;
  ChannelMgr::Instance()->SendEvent(StatisticConst::paypaltrial_entry_click);
  DialogCtrl::OpenUI(args);
}

void PayPalTrialUICtrl::RequestTrialInfo() {
  C2S_info message;
  message.data.fields = {InfoFieldConst::Field_paypal_trial, InfoFieldConst::Field_invite};
  WSNetMgr::Instance()->Send(message);
}

void PayPalTrialUICtrl::OnInfoRespond(const S2C_info& message) {
  if (!message.data || !message.data->paypal_trial) return;
  LogUtil::Log("[PayPalTrialUICtrl] OnPayPalTrialInfoUpdate() info:{} bytes",
               SerializeUtil::ToJson(*message.data->paypal_trial).size());
  Find<PayPalTrialModel>()->SetInfo(*message.data->paypal_trial);
  if (const auto& invite = message.data->invite; invite && !invite->friends.empty()) {
    LogUtil::Log("[PayPalTrialUICtrl] OnInviteInfoUpdate() friends:{}", invite->friends.size());
    C2S_friends_info ask;
    ask.data.uids = invite->friends;
    WSNetMgr::Instance()->Send(ask);
  }
  if (IsOpen()) ui->Refresh();
  Raise(UICtrlMsg::SetPayPalTrialButtonDisplay);
  Raise(CtrlMsg::FreshPayPalCard);
}

void PayPalTrialUICtrl::OnFriendInfoRespond(const S2C_friends_info& message) {
  if (!message.data) return;
  LogUtil::LogWarning("[PayPalTrialUICtrl] OnFriendInfoRespond() friends:{}", message.data->result.size());
  Find<PayPalTrialModel>()->friends = message.data->result;
  if (IsOpen()) ui->Refresh();
  Raise(CtrlMsg::FreshPayPalCard);
}

// The server takes the time off and tells how much is left.
void PayPalTrialUICtrl::RequestReduceTime() {
  Spending::Instance()->CarryOut({this, [] { Outbox::Instance()->Send(C2S_paypaltrial_reduce_time()); }});
}

void PayPalTrialUICtrl::OnReduceTimeRespond(const S2C_paypaltrial_reduce_time& message) {
  if (!message.data || message.data->status == 0) return;
  App::ShowTipsUI(GetText("Trial_Too_Late"));
  RequestTrialInfo();
}

}  // namespace velomir
