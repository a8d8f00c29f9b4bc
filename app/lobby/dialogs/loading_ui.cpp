#include "app/lobby/dialogs/loading_ui.h"

#include <cmath>

#include "app/base/events/dialogs.h"
#include "app/base/events/login.h"
#include "app/config/written.h"
#include "app/session/login/login_ctrl.h"
#include "engine/time/tween.h"
#include "framework/core/app_const.h"
#include "framework/core/timer_mgr.h"

namespace velomir {

void LoadingUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Loading;
  info.isNeedUIAnimation = info.isNeedUIMask = false;
}

void LoadingUI::OnOpen(const Payload&) {
  SetInfo("");
  ShowProgress(0);
  WriteServerTag();
}

void LoadingUI::WriteServerTag() {
  const bool isTest = AppConst::Get().ChannelType == ChannelType::LocalDebug;
  Com().text_severStatus->SetText(isTest ? "TestServer" : "");
}

void LoadingUI::SetProgress(int percent) {
  UiProgress& bar = *Com().pb_loading;
  Tween::KillAll(&bar);
  Tween::To(&bar, bar.GetValue(), static_cast<float>(percent), 0.3f, [this](float at) { ShowProgress(at); });
}

void LoadingUI::ShowProgress(float percent) {
  Com().pb_loading->SetValue(percent);
  Com().text_percent->SetText(WritePercent(std::round(percent) / 100.));
}

void LoadingUI::SetInfo(const std::string& sentence) {
  Com().text_info->SetText(sentence);
}

void LoadingUICtrl::AddListener() {
  Listen(UICtrlMsg::Ctrl_LoadingOpen, &LoadingUICtrl::OpenUI);
  Listen(UICtrlMsg::Ctrl_LoadingClose, &LoadingUICtrl::CloseUI);
  Listen(CtrlMsg::Login_Succeed, &LoadingUICtrl::OnLoginSucceed);
  Listen(CtrlMsg::Login_ReloginSucceed, &LoadingUICtrl::OnLoginSucceed);
  Listen(AppMsg::UI_DisplayLoadingUI, &LoadingUICtrl::OpenUI);
  Listen(AppMsg::UI_SetLoadingUIInfo, &LoadingUICtrl::OnInfo);
  Listen(AppMsg::UI_SetLoadingUIProgress, &LoadingUICtrl::OnSetLoadingProgress);
  Listen(AppMsg::UI_HideLoadingUI, &LoadingUICtrl::CloseUI);
  Listen(AppMsg::WebSocket_PreferencesParseError, &LoadingUICtrl::RequestReconnect);
  Listen(AppMsg::System_ConfigInitError, &LoadingUICtrl::RequestReconnect);
  Listen(AppMsg::Http_RequestConfiging, &LoadingUICtrl::OnConfigRequestStart);
  Listen(AppMsg::WebSocketServer_ConnectNoNetwork, &LoadingUICtrl::OnConnectionChange);
  Listen(AppMsg::WebSocketServer_ConnectStart, &LoadingUICtrl::OnConnectionChange);
  Listen(AppMsg::WebSocketServer_ConnectFailed, &LoadingUICtrl::OnConnectionChange);
  Listen(AppMsg::WebSocketServer_Disconnect, &LoadingUICtrl::OnConnectionChange);
}

void LoadingUICtrl::OnSetLoadingProgress(int percent) {
  if (IsOpen()) ui->SetProgress(percent);
}

void LoadingUICtrl::OnInfo(const std::string& sentence) {
  if (IsOpen()) ui->SetInfo(sentence);
}

void LoadingUICtrl::OnConnectionChange() {
  OnInfo(LoginCtrl::Instance()->GetStateText());
}

void LoadingUICtrl::OnConfigRequestStart() {
  TimerUtil::GlobalSimpleTimer()->AddTimer(5, {this, &LoadingUICtrl::RequestReconnect});
}

void LoadingUICtrl::OnLoginSucceed() {
  TimerUtil::GlobalSimpleTimer()->RemoveTimer({this, &LoadingUICtrl::RequestReconnect});
}

void LoadingUICtrl::RequestReconnect() {
  Raise(UICtrlMsg::C_OpenReconnectUI);
}

}  // namespace velomir
