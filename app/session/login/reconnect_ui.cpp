#include "app/session/login/reconnect_ui.h"

#include <fmt/format.h>

#include <cmath>

#include "app/base/common_const.h"
#include "app/base/events/login.h"
#include "app/session/channel_mgr.h"
#include "app/session/login/login_ctrl.h"
#include "app/session/statistic_const.h"
#include "engine/time/time.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/net/net_const.h"
#include "framework/platform/channel.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

constexpr float kTryInterval = 5;
constexpr float kTimeToHelp = 8;    // until help is offered
constexpr float kTimeToReport = 8;  // without any change
constexpr float kLongestTry = 7;    // without a word to the player

// Before the first login there is no text table, so what this screen says stands in the code.
const char* GetTitle() {
  const WSNetMgr& net = *WSNetMgr::Instance();
  if (net.state == WSNetState::LoginFailed_MustDelay) return "Please wait";
  if (net.state == WSNetState::SendLoginError) return "Not signed in";
  if (net.state == WSNetState::ConfigParseError || net.state == WSNetState::PreferencesParseError)
    return "The game can't start";
  if (net.IsConnecting() || net.IsConnected()) return "Slow connection";
  return Find<LoginModel>()->loginData ? "Connection lost" : "No connection";
}

}  // namespace

void ReconnectUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::System;
  info.isTickUpdate = true;
}

void ReconnectUI::OnBind() {
  Com().com_btnStatus->btn_retry->onClick.Add({this, &ReconnectUI::Retry});
  Com().com_btnStatus->btn_help->onClick.Add({this, &ReconnectUI::Help});
}

void ReconnectUI::OnOpen(const Payload&) {
  TimerUtil::GlobalSimpleTimer()->AddTimer(kTimeToHelp, {this, &ReconnectUI::OfferHelp});
  untilTry_ = kTryInterval;
  ShowReason();
  Update();
}

void ReconnectUI::OnClose() {
  TimerUtil::GlobalSimpleTimer()->RemoveTimer({this, &ReconnectUI::OfferHelp});
  TimerUtil::GlobalSimpleTimer()->RemoveTimer({this, &ReconnectUI::ReportState});
  lastState_ = WSNetState::None;
}

void ReconnectUI::Update() {
  const WSNetMgr& net = *WSNetMgr::Instance();
  if (net.state == WSNetState::NeedUpdate || net.state == WSNetState::MustUpdate)
    return baseUICtrl->CloseUI({});
  if (std::exchange(lastState_, net.state) != net.state) {
    TimerUtil::GlobalSimpleTimer()->AddTimer(kTimeToReport, {this, &ReconnectUI::ReportState});
  }
  const bool isHeldBack = net.state == WSNetState::LoginFailed_MustDelay;
  const bool isTrying = !isHeldBack && (net.IsConnecting() || net.IsConnected());
  Com().com_btnStatus->btn_retry->SetEnabled(!isHeldBack && !isTrying);
  if (isTrying) return ShowTrying();
  ShowReason();
  if (net.state == WSNetState::ConfigParseError) return ShowNextTry("", "");
  untilTry_ = std::max(0.f, untilTry_ - Time::Get().realDelta);
  const int seconds = static_cast<int>(std::ceil(untilTry_));
  if (isHeldBack) return ShowNextTry(fmt::format("Please wait {}s...", seconds), "");
  ShowNextTry("Next try in", DateTimeMgr::GetIntervalMSTextEn(seconds));
  if (untilTry_ == 0) Retry();
}

// The reason of the last failure stays, so that short tries don't make the text flicker.
void ReconnectUI::ShowTrying() {
  untilTry_ = kTryInterval;
  ShowNextTry("Trying now", "");
}

void ReconnectUI::ShowNextTry(const std::string& text, const std::string& time) {
  Com().cont_next->Select(text.empty() ? RetryBinding::Next::none : RetryBinding::Next::next);
  Com().text_next->SetText(text);
  Com().text_time->SetText(time);
}

void ReconnectUI::ShowReason() {
  Com().pan_title->SetText(GetTitle());
  Com().text_status->SetText(LoginCtrl::Instance()->GetStateText());
}

void ReconnectUI::Retry() {
  untilTry_ = kTryInterval;
  LoginCtrl::Instance()->Retry();
}

void ReconnectUI::OfferHelp() {
  Com().com_btnStatus->cont_status->Select(ReconnectStatusComponent::Status::stuck);
}

void ReconnectUI::ReportState() {
  const bool isShown = !UIMgr::Instance()->IsExistUI("LoadingUI");
  ChannelMgr::Instance()->SendEventParam(
      StatisticConst::network_error,
      fmt::format("{},{}", NameOf(WSNetMgr::Instance()->state), isShown ? "True" : "False"));
}

void ReconnectUI::Help() {
  const bool isStarting = UIMgr::Instance()->IsExistUI("LoadingUI");
  Channel::Current().feedback(fmt::format("Error: Network error: {}, GameSence Shown: {}",
                                          Com().text_status->GetText(), isStarting ? "False" : "True"));
}

void ReconnectUICtrl::AddListener() {
  Listen(UICtrlMsg::C_OpenReconnectUI, &ReconnectUICtrl::OpenUI);
  Listen(UICtrlMsg::C_CloseReconnectUI, &ReconnectUICtrl::CloseUI);
  Listen(UICtrlMsg::OpenReconnectFunc, &ReconnectUICtrl::OnEnableReconnect);
  Listen(UICtrlMsg::CloseReconnectFunc, &ReconnectUICtrl::OnDisableReconnect);
  Listen(CtrlMsg::Login_Succeed, &ReconnectUICtrl::CloseUI);
  Listen(CtrlMsg::Login_ReloginSucceed, &ReconnectUICtrl::CloseUI);
  Listen(CtrlMsg::Login_ReloginWaitDelay, &ReconnectUICtrl::OnReloginWait);
  Listen(CtrlMsg::Login_ReloginWaitDelayEnd, &ReconnectUICtrl::OpenUI);
  Listen(CtrlMsg::EnableReconect, &ReconnectUICtrl::OnReconnectCheck);
  Listen(ChannelRawMsg::NetworkStatusChanged_False, &ReconnectUICtrl::OpenUI);
  Listen(AppMsg::WebSocketServer_ConnectStart, &ReconnectUICtrl::OnConnectStart);
  Listen(AppMsg::WebSocketServer_ConnectSucceed, &ReconnectUICtrl::OnConnectSucceed);
}

void ReconnectUICtrl::OpenUI(const Payload&) {
  const auto write = [](bool isOn) { return isOn ? "True" : "False"; };
  LogUtil::Log("网络连接：{},,{}", write(reconnectEnabled_), write(CommonConst::UpdataStatus()));
  if (reconnectEnabled_ && !CommonConst::UpdataStatus()) ScreenCtrl::OpenUI({});
}

void ReconnectUICtrl::CloseUI(const Payload& args) {
  OnConnectSucceed();
  ScreenCtrl::CloseUI(args);
}

// Several tries count as one.
void ReconnectUICtrl::OnConnectStart() {
  const Callback<> speakUp{this, &ReconnectUICtrl::OnEnableReconnect};
  SimpleTimer& timer = *TimerUtil::GlobalSimpleTimer();
  if (!timer.HasTimer(speakUp)) timer.AddTimer(kLongestTry, speakUp);
}

// The login may take its time, to fetch tables. One without an answer speaks up itself.
void ReconnectUICtrl::OnConnectSucceed() {
  TimerUtil::GlobalSimpleTimer()->RemoveTimer({this, &ReconnectUICtrl::OnEnableReconnect});
}

void ReconnectUICtrl::OnEnableReconnect() {
  const WSNetMgr& net = *WSNetMgr::Instance();
  if (net.state == WSNetState::LoginSuccess || (net.state == WSNetState::NeedUpdate && net.IsConnected()))
    return;
  reconnectEnabled_ = true;
  OpenUI({});
}

void ReconnectUICtrl::OnReconnectCheck() {
  if (!NetConst::IsNetAvailable() && !WSNetMgr::Instance()->IsConnected()) OpenUI({});
}

void ReconnectUICtrl::OnReloginWait(int seconds) {
  OpenUI({});
  if (IsOpen()) ui->StartWait(static_cast<float>(seconds));
}

}  // namespace velomir
