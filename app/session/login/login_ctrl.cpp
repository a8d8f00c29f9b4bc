#include "app/session/login/login_ctrl.h"

#include <cmath>

#include "app/base/events/login.h"
#include "app/config/text.h"
#include "app/protocol/profile.h"
#include "app/session/channel_mgr.h"
#include "app/session/fb_statistic.h"
#include "app/session/info_ctrl.h"
#include "app/session/login/login_request.h"
#include "app/session/login/update_prompt.h"
#include "app/session/preferences_mgr.h"
#include "app/session/statistic_const.h"
#include "engine/base/clock.h"
#include "engine/net/tls.h"
#include "engine/time/time.h"
#include "framework/core/app.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/global_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/core/t_application.h"
#include "framework/core/timer_mgr.h"
#include "framework/net/app_global.h"
#include "framework/net/net_const.h"
#include "framework/net/patience.h"
#include "framework/net/ws_net_mgr.h"
#include "framework/platform/channel.h"
#include "framework/platform/core_sdk.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

constexpr float kLongestDelay = 60;

// A new start inside the program offers nothing again.
bool IsFirstStart() {
  const TApplication* application = App::CurrApplication();
  return !application || !application->IsRestart;
}

bool IsAppPaused() {
  const TApplication* application = App::CurrApplication();
  return application && application->IsAppPause;
}

// The server says so, or another login wouldn't help.
bool MustWait() {
  const WSNetState state = WSNetMgr::Instance()->state;
  return state == WSNetState::LoginFailed_MustDelay || state == WSNetState::MustUpdate ||
         state == WSNetState::PlayedElsewhere || state == WSNetState::ConfigParseError;
}

}  // namespace

Ref<LoginCtrl> LoginCtrl::Instance() {
  return Find<LoginCtrl>();
}

void LoginCtrl::OnInit() {
  loginModel_ = Find<LoginModel>();
}

void LoginCtrl::AddListener() {
  ListenFirst(ChannelRawMsg::NetworkStatusChanged_True, &LoginCtrl::OnNetworkAvailable);
  ListenFirst(MainThreadMsg::App_Pause_False, &LoginCtrl::OnNetworkAvailable);
  Listen(MainThreadMsg::App_Focus_True, &LoginCtrl::OnAppResume);
  ListenFirst(AppMsg::WebSocketServer_ConnectFailed, &LoginCtrl::OnConnectLost);
  ListenFirst(AppMsg::WebSocketServer_Disconnect, &LoginCtrl::OnConnectLost);
  ListenFirst(AppMsg::WebSocketServer_Exception, &LoginCtrl::OnConnectException);
  Listen(AppMsg::WebSocket_PreferencesParseError, &LoginCtrl::OnUnreadable);
  ListenFirst(AppMsg::System_ConfigInitError, &LoginCtrl::OnNoTables);
}

void LoginCtrl::AddServerListener() {
  ListenMessage(&LoginCtrl::OnRegLogin, true);
  ListenMessage(&LoginCtrl::OnUnlogined);
  ListenMessage(&LoginCtrl::OnExcept);
  ListenMessage(&LoginCtrl::OnJoinPreferences);
}

bool LoginCtrl::ConnectLogin() {
  LogUtil::Log("[LoginCtrl]ConnectLogin");
  ChannelMgr::Instance()->StartEventTimer(StatisticConst::networkavailable_connect_delay);
  if (WSNetMgr::Instance()->Connect({this, &LoginCtrl::OnSocketOpen})) return true;
  if (NetConst::IsNetAvailable()) return false;
  Raise(AppMsg::WebSocketServer_ConnectNoNetwork);
  OnConnectLost();
  return false;
}

void LoginCtrl::Retry() {
  if (WSNetMgr::Instance()->state == WSNetState::ConfigParseError) return GameMgr::Instance()->RestartGame();
  if (!WSNetMgr::Instance()->IsConnected() && !MustWait()) ConnectLogin();
}

void LoginCtrl::OnSocketOpen() {
  WSNetMgr& net = *WSNetMgr::Instance();
  ChannelMgr& statistics = *ChannelMgr::Instance();
  statistics.SendEventParam(StatisticConst::ws_best_url, net.GetCurrUrl());
  statistics.EndEventTimer(StatisticConst::networkavailable_connect_delay, UINT32_MAX, true);
  LogIn(loginSuccessCount_ > 0);
}

void LoginCtrl::LogIn(bool isAgain) {
  WSNetMgr::Instance()->state = WSNetState::Logining;
  C2S_reg_login request;
  FillLoginData(request.data);
  request.data.relogin = isAgain;
  request.data.preferences_version = PreferencesMgr::ReadKept().version;
  settings_.FillRequest(request.data);
  SendAndWait(request);
}

void LoginCtrl::SendAndWait(const BaseC2SJsonProto& message) {
  WSNetMgr::Instance()->ImmediateSend(message);
  askedAt_ = Time::Get().now;
  TimerUtil::GlobalSimpleTimer()->AddTimer(Patience::Get(), {this, &LoginCtrl::OnNoAnswer});
}

void LoginCtrl::OnNoAnswer() {
  if (WSNetMgr::Instance()->state != WSNetState::Logining) return;
  LogUtil::LogWarning("[LoginCtrl]The login isn't answered");
  WSNetMgr::Instance()->BreakOff();
  Raise(UICtrlMsg::OpenReconnectFunc);
}

void LoginCtrl::OnUnreadable() {
  WSNetMgr::Instance()->CloseAs(WSNetState::PreferencesParseError);
}

void LoginCtrl::OnNoTables() {
  WSNetMgr::Instance()->CloseAs(WSNetState::ConfigParseError);
}

// The server has started anew, or another phone has gone on with the player's record.
void LoginCtrl::OnUnlogined(const S2C_unlogined&) {
  if (AppGlobal::Get().IsLoginSucceed) WSNetMgr::Instance()->Close();
}

void LoginCtrl::OnRegLogin(const S2C_reg_login& reply) {
  if (WSNetMgr::Instance()->state != WSNetState::Logining) return;
  Patience::NoteAnswer(Time::Get().now - askedAt_);
  if (reply.err == "RELOGIN MUST DELAY") return Wait(reply.data ? reply.data->must_delay : 0);
  if (CheckUpdate(reply)) return;
  if (!reply.err.empty()) return Refuse(reply.err);
  if (!reply.data) return Refuse("The server's answer can't be read.");
  HandleLoginData(reply);
}

void LoginCtrl::Refuse(const std::string& reason) {
  refusal_ = reason;
  WSNetMgr::Instance()->CloseAs(WSNetState::SendLoginError);
  Raise(UICtrlMsg::C_OpenReconnectUI);
}

void LoginCtrl::Wait(double seconds) {
  const int wait = static_cast<int>(std::ceil(std::clamp(seconds, 1.0, 3600.0)));
  WSNetMgr::Instance()->CloseAs(WSNetState::LoginFailed_MustDelay);
  turn_ = Clock::Seconds() + wait;
  AwaitTurn();
  Raise(CtrlMsg::Login_ReloginWaitDelay, wait);
}

// Timers rest while the player is in another app.
void LoginCtrl::AwaitTurn() {
  const auto left = static_cast<float>(turn_ - Clock::Seconds());
  TimerUtil::GlobalSimpleTimer()->AddTimer(left, {this, &LoginCtrl::OnReloginDelayEnd});
}

void LoginCtrl::OnReloginDelayEnd() {
  ConnectLogin();
  Raise(CtrlMsg::Login_ReloginWaitDelayEnd);
}

bool LoginCtrl::CheckUpdate(const S2C_reg_login& reply) {
  const Update update = reply.data && reply.data->update ? *reply.data->update : Update{};
  if (update.must || reply.err == "MUST UPDATE") {
    WSNetMgr::Instance()->CloseAs(WSNetState::MustUpdate);
    UpdatePrompt::RequireUpdate(update);
    return true;
  }
  const bool isOffered =
      reply.err.empty() && reply.data && reply.data->update && loginSuccessCount_ == 0 && IsFirstStart();
  if (!isOffered || std::exchange(hasOfferedUpdate_, true) || !HasListener(UICtrlMsg::UpdateUI_ShowNeed)) {
    return false;
  }
  WSNetMgr::Instance()->state = WSNetState::NeedUpdate;
  const auto goOn = [this, reply] {
    // A connection that was lost meanwhile is made again by itself.
    if (WSNetMgr::Instance()->state == WSNetState::NeedUpdate) HandleLoginData(reply);
  };
  UpdatePrompt::RequestUpdate(update, {this, goOn});
  return true;
}

void LoginCtrl::HandleLoginData(const S2C_reg_login& reply) {
  const S2C_reg_login_data& data = *reply.data;
  const auto& known = loginModel_->loginData;
  // After a sign-in the device's login can lead to another player.
  if (known && known->uid != data.uid) return GameMgr::Instance()->RestartGame();
  if (data.played_elsewhere && PreferencesMgr::Instance()->IsInited()) return AskToGoOnHere();
  // The answer to a sign-in was lost, and the guest has played on; or the player has, with another phone.
  const KeptPreferences kept = PreferencesMgr::ReadKept();
  if ((kept.uid != data.uid || data.played_elsewhere) && !kept.preferences.empty()) {
    C2S_join_preferences message;
    message.data = kept;
    return SendAndWait(message);
  }
  loginModel_->loginData = data;
  DateTimeMgr::SetServerCurrTimestamp(data.now);
  settings_.SaveOperationConfig(*loginModel_->loginData);  // balances are shown by it
  App::UserInfo() = UserInfo{data.uid};
  SaveLocalUid(data);
  InfoCtrl::Instance()->MergeLoginInfo(data);
  settings_.Take(*loginModel_->loginData, {this, &LoginCtrl::LoginSucceed});
}

// The player's record has now what counts of it.
void LoginCtrl::OnJoinPreferences(const S2C_join_preferences&) {
  PreferencesMgr::ForgetKept();
  LogIn(true);
}

// What the game holds is out of date, and two phones would only take the player's record from each other.
void LoginCtrl::AskToGoOnHere() {
  WSNetMgr::Instance()->CloseAs(WSNetState::PlayedElsewhere);
  Raise(UICtrlMsg::CloseReconnectFunc);
  Raise(UICtrlMsg::C_CloseReconnectUI);
  App::ShowAffirmUI({.contentInfo = GetText("Other_Phone"),
                     .affirmInfo = GetText("Other_Phone_Play"),
                     .cancelInfo = GetText("Other_Phone_Close"),
                     .affirmFunc = {GameMgr::Instance(), &GameMgr::RestartGame},
                     .cancelFunc = {GameMgr::Instance(), &GameMgr::QuitGame}});
}

void LoginCtrl::LoginSucceed() {
  WSNetMgr& net = *WSNetMgr::Instance();
  LogUtil::Log("[LoginCtrl]LoginSucceed");
  net.state = WSNetState::LoginSuccess;
  AppGlobal::Get().IsLoginSucceed = true;
  refusal_.clear();
  reconnectDelay_ = 1;
  TellHost(*loginModel_->loginData);
  CoreSDK::onLoginSuccess(App::UserInfo()->userId, net.GetCurrUrl());
  if (++loginSuccessCount_ > 1) return AskAgain();  // a reconnect is no start of the game
  Raise(CtrlMsg::Login_Succeed);
  ChannelMgr::Instance()->SendFbEvent(FBStatisticConst::EVENT_NAME_ACTIVATED_APP);
}

// Whatever had no answer.
void LoginCtrl::AskAgain() {
  if (!AppGlobal::Get().IsLoginSucceed) return;  // the next login does it
  Raise(CtrlMsg::Login_ReloginSucceed, loginSuccessCount_);
  UIMgr::Instance()->AskAgain();
}

// The server could not work a message and doesn't say which. While that goes on it is asked less and less
// often.
void LoginCtrl::OnExcept(const S2C_except&) {
  if (!AppGlobal::Get().IsLoginSucceed) return OnNoAnswer();
  SimpleTimer& timer = *TimerUtil::GlobalSimpleTimer();
  if (timer.HasTimer({this, &LoginCtrl::AskAgain})) return;
  constexpr float kPause = 5;
  const auto sinceLast = static_cast<float>(Time::Get().now - std::exchange(failedAt_, Time::Get().now));
  const bool isNew = sinceLast > 2 * kLongestDelay;
  timer.AddTimer(isNew ? kPause : std::clamp(2 * sinceLast, kPause, kLongestDelay),
                 {this, &LoginCtrl::AskAgain});
}

void LoginCtrl::OnConnectException() {
  ChannelMgr::Instance()->SendEventParam(StatisticConst::networkavailable_connect_error,
                                         Channel::Current().network());
}

void LoginCtrl::OnConnectLost() {
  settings_.Cancel();
  if (MustWait() || IsAppPaused()) return;
  TimerUtil::GlobalSimpleTimer()->AddTimer(reconnectDelay_, {this, &LoginCtrl::OnReconnectTimer});
}

void LoginCtrl::OnNetworkAvailable() {
  const WSNetMgr& net = *WSNetMgr::Instance();
  reconnectDelay_ = 1;
  if (net.state == WSNetState::LoginFailed_MustDelay) return AwaitTurn();
  if (net.state != WSNetState::None && !net.IsConnected()) OnConnectLost();
}

// The server may have taken the update back.
void LoginCtrl::OnAppResume() {
  if (WSNetMgr::Instance()->state == WSNetState::MustUpdate) ConnectLogin();
}

void LoginCtrl::OnReconnectTimer() {
  WSNetMgr& net = *WSNetMgr::Instance();
  if (net.IsConnected() || net.IsConnecting() || MustWait()) return;
  reconnectDelay_ = std::min(2 * reconnectDelay_, kLongestDelay);
  ConnectLogin();
}

// The text table isn't read yet when the first login fails.
std::string LoginCtrl::GetStateText() const {
  const WSNetMgr& net = *WSNetMgr::Instance();
  switch (net.state) {
    case WSNetState::LoginFailed_MustDelay:
      return "Many players are coming in at the moment. The game tries again when the time is over.";
    case WSNetState::RequestConfiging:
      return "Fetching news of the game.";
    case WSNetState::NeedUpdate:
    case WSNetState::MustUpdate:
      return "There is a newer version of the game.";
    case WSNetState::PreferencesParseError:
      return "The server's answer can't be read.";
    case WSNetState::ConfigParseError:
      return "The game's files can't be read. Please try again, or install the game anew.";
    default:
      break;
  }
  if (!NetConst::IsNetAvailable())
    return "Your phone has no internet right now. The game goes on as soon as it is back.";
  if (!refusal_.empty()) return refusal_;
  if (net.IsConnected()) return "Signing you in.";
  if (net.IsConnecting()) return "Connecting to the server.";
  if (IsDateDoubtful()) return "The server can't be reached. Please see whether your phone's date is right.";
  return "The server can't be reached. The game goes on as soon as it answers.";
}

}  // namespace velomir
