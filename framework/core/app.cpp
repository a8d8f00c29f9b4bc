/*
 * Keeps the current application and the user info in one AppState, and turns requests for loading,
 * waiting, tips and questions into AppMsg events. Raise passes such a request on, so nothing here
 * knows the screens. InitApplication has to come before Restart and Quit, which use the stored
 * application directly.
 */
#include "framework/core/app.h"

#include "framework/core/dispatcher.h"
#include "framework/core/t_application.h"
#include "framework/core/timer_mgr.h"

namespace velomir {
namespace {

struct AppState {
  Ref<TApplication> application;
  std::optional<UserInfo> userInfo;
};
AppState& State() {
  return Globals::Get<AppState>();
}

// A named function, so that repeated delayed hides pass the same callback to the timer.
void HideLoadingNow() {
  Raise(AppMsg::UI_HideLoadingUI);
}

}  // namespace

AppProjectInfo_Frame& AppProjectInfo_Frame::Get() {
  return Globals::Get<AppProjectInfo_Frame>();
}

// Callers get the stored optional itself, so they can also set or clear the user through it.
std::optional<UserInfo>& App::UserInfo() {
  return State().userInfo;
}
TApplication* App::CurrApplication() {
  return State().application.Get();
}

void App::InitApplication(TApplication& application) {
  // Stored first, so that code running inside Init or Enable already finds it through
  // CurrApplication.
  State().application = &application;
  application.Init();
  application.Enable();
}

void App::Restart() {
  State().application->Restart();
}
void App::Quit() {
  State().application->Quit();
}

void App::DisplayLoadingUI() {
  Raise(AppMsg::UI_DisplayLoadingUI);
}

void App::HideLoadingUI(bool isDelay) {
  if (!isDelay) return HideLoadingNow();
  // One entry for all delayed calls: the latest decides.
  TimerUtil::GlobalSimpleTimer()->AddTimer(0.5f, &HideLoadingNow);
}

void App::SetLoadingUIInfo(const std::string& info) {
  Raise(AppMsg::UI_SetLoadingUIInfo, info);
}
void App::SetLoadingUIProgress(int progress, bool) {
  Raise(AppMsg::UI_SetLoadingUIProgress, progress);
}
void App::SetLoadingUIProgressComplete(bool) {
  Raise(AppMsg::UI_LoadingUIProgressComplete, 100);
}
void App::SetLoadingUI(const std::string& info, int progress, bool) {
  // Two separate events, the text before the number.
  SetLoadingUIInfo(info);
  SetLoadingUIProgress(progress);
}
void App::DisplayWaitTimeUI(float funcTime, Callback<> func) {
  Raise(AppMsg::UI_DisplayWaitTimeUI, WaitTimeActionClass{funcTime, std::move(func)});
}
void App::DisplayWaitUI() {
  Raise(AppMsg::UI_DisplayWaitUI);
}
void App::HideWaitUI() {
  Raise(AppMsg::UI_HideWaitUI);
}
void App::HideWaitUI(Callback<> func) {
  Raise(AppMsg::UI_HideWaitUI, std::move(func));
}
void App::ShowTipsUI(const std::string& text) {
  Raise(AppMsg::UI_ShowTipsUI, text);
}
void App::ShowAffirmUI(AffirmRequest request) {
  Raise(AppMsg::UI_ShowAffirmUI, std::move(request));
}
void App::ShowPlatformTipsUI(const std::string& text) {
  Raise(AppMsg::UI_ShowPlatformTipsUI, text);
}

}  // namespace velomir
