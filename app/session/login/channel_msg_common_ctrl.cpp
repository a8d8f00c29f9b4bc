#include "app/session/login/channel_msg_common_ctrl.h"

#include "app/base/events/dialogs.h"
#include "app/base/events/login.h"
#include "app/base/events/start.h"
#include "app/config/text.h"
#include "app/session/info_ctrl.h"
#include "app/session/outbox.h"
#include "app/session/preferences_mgr.h"
#include "app/session/task_progress_data.h"
#include "framework/core/global_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/core/timer_mgr.h"
#include "framework/net/app_global.h"
#include "framework/net/ws_net_mgr.h"

namespace velomir {
namespace {

constexpr const char* kPlayerKey = "ChannelMsg_CommonCtrl_player";
constexpr const char* kSignInKey = "ChannelMsg_CommonCtrl_signIn";
constexpr float kSignInTime = 4;  // seconds

bool IsReady() {
  return AppGlobal::Get().IsGameStart && AppGlobal::Get().IsLoginSucceed;
}

void TellSignInIsLate() {
  App::ShowTipsUI(GetText("Sign_In_Late"));
}

}  // namespace

void ChannelMsg_CommonCtrl::AddListener() {
  Listen(ChannelMsg::OnLoginBindToken, &ChannelMsg_CommonCtrl::HandleLoginBindToken);
  Listen(ChannelRawMsg::OnAccountKitMobile, &ChannelMsg_CommonCtrl::HandleAccountKitMobile);
  Listen(ChannelRawMsg::ShareSuccess, &ChannelMsg_CommonCtrl::HandleShareSuccess);
  Listen(CtrlMsg::Game_Start, &ChannelMsg_CommonCtrl::OnGameStart);
  Listen(CtrlMsg::Login_ReloginSucceed, &ChannelMsg_CommonCtrl::SendAll);
}

void ChannelMsg_CommonCtrl::OnGameStart() {
  const std::string before = PrefsUtil::ReadString(kPlayerKey), now = App::UserInfo()->userId;
  PrefsUtil::WriteString(kPlayerKey, now);
  if (!before.empty() && before != now) {
    App::ShowTipsUI(GetText("Welcome_Back"));
    Raise(CtrlMsg::AccountFound);
  }
  if (!user_) user_ = PrefsUtil::ReadObject<FirebaseUserInfo>(kSignInKey);
  SendAll();
}

void ChannelMsg_CommonCtrl::SendAll() {
  SignIn();
  SendMobile();
}

void ChannelMsg_CommonCtrl::HandleLoginBindToken(const FirebaseUserInfo& user) {
  LogUtil::Log("登陆绑定的Token   FirebaseUserInfo, {} bytes", SerializeUtil::ToJson(user).size());
  if (!user.isSuccess) return;
  user_ = user;
  isJoining_ = false;
  PrefsUtil::WriteObject(kSignInKey, user);
  if (IsReady()) App::DisplayWaitTimeUI(kSignInTime, &TellSignInIsLate);
  SignIn();
}

// What was earned until now goes first: it belongs to whom the player was until now.
void ChannelMsg_CommonCtrl::SignIn() {
  if (!user_ || isAsked_ || !IsReady()) return;
  if (!Outbox::Instance()->IsSettled()) {
    return TimerUtil::GlobalSimpleTimer()->AddTimer(0.1f, {this, &ChannelMsg_CommonCtrl::SignIn});
  }
  PreferencesMgr::Instance()->ImmediatelySendSave();
  C2S_sign_in message;
  message.data = {user_->type, user_->id, user_->firebase_token, isJoining_};
  WSNetMgr::Instance()->Send(message);
}

void ChannelMsg_CommonCtrl::OnSignIn(const S2C_sign_in& message) {
  if (!user_) return;
  App::HideWaitUI(&TellSignInIsLate);
  Raise(UICtrlMsg::C_CloseTipsUI, GetText("Sign_In_Late"));
  if (message.data && message.data->asks) {
    // A slow server may have been told twice.
    if (!isAsked_ && !isJoining_) AskToJoin();
    return;
  }
  const FirebaseUserInfo user = *user_;
  ForgetSignIn();
  if (!message.data) return App::ShowTipsUI(message.err);
  // Another phone's player has this account: the game begins anew as that one.
  if (message.data->uid != App::UserInfo()->userId) {
    Raise(CtrlMsg::AccountChanges);
    return GameMgr::Instance()->RestartGame();
  }
  Personal& personal = Find<InfoModel>()->GetPersonal();
  const auto take = [](std::string& held, const std::string& news) {
    if (!news.empty()) held = news;
  };
  take(personal.nick, user.nick);
  take(personal.icon, user.icon);
  take(personal.sex, user.sex);
  take(personal.email, user.email);
  personal.signed_in = message.data->signed_in;
  InfoCtrl::Instance()->SendPersonal();
  Raise(CtrlMsg::BindLoginTokenFinish);
  App::ShowTipsUI(GetText("Signed_In"));
}

// Another player's game, or the player's own on another phone: only they know.
void ChannelMsg_CommonCtrl::AskToJoin() {
  isAsked_ = true;
  App::ShowAffirmUI({.contentInfo = GetText("Sign_In_Join"),
                     .affirmInfo = GetText("Sign_In_Join_Yes"),
                     .cancelInfo = GetText("Sign_In_Join_No"),
                     .affirmFunc = {this,
                                    [this] {
                                      isAsked_ = false;
                                      isJoining_ = true;
                                      SignIn();
                                    }},
                     .cancelFunc = {this, &ChannelMsg_CommonCtrl::ForgetSignIn}});
}

void ChannelMsg_CommonCtrl::ForgetSignIn() {
  isAsked_ = false;
  user_.reset();
  PrefsUtil::DeleteKey(kSignInKey);
}

void ChannelMsg_CommonCtrl::HandleAccountKitMobile(std::string mobile) {
  mobile_ = std::move(mobile);
  SendMobile();
}

// Only a number that was checked counts, not the one of a sign-in.
void ChannelMsg_CommonCtrl::SendMobile() {
  if (mobile_.empty() || !IsReady()) return;
  Find<InfoModel>()->GetPersonal().mobile = std::exchange(mobile_, {});
  InfoCtrl::Instance()->SendPersonal();
  Raise(CtrlMsg::BindMobileFinish);
}

// Phones can't tell for sure whether it was sent: each one counts.
void ChannelMsg_CommonCtrl::HandleShareSuccess() {
  TaskProgressData::Instance()->AddCounter("Have_N_share", 1);
}

}  // namespace velomir
