#include "app/session/preferences_data_ready_ctrl.h"

#include "app/session/login_model.h"
#include "app/session/preferences_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/net/app_global.h"

namespace velomir {

void PreferencesDataReadyCtrl::AddListener() {
  Listen(CtrlMsg::Preferences_Inited, &PreferencesDataReadyCtrl::OnPreferencesInited);
  Listen(CtrlMsg::Login_ReloginSucceed, &PreferencesDataReadyCtrl::OnRelogin);
  Listen(CtrlMsg::Game_Start, &PreferencesDataReadyCtrl::OnGameStart);
}

void PreferencesDataReadyCtrl::OnPreferencesInited() {
  CheckNewDay();
  PreferencesMgr::Instance()->gameStartCount += 1;
}

// The game may stay open for days.
void PreferencesDataReadyCtrl::OnRelogin() {
  if (!AppGlobal::Get().IsGameStart) return;
  CheckNewDay();
  OnGameStart();
}

void PreferencesDataReadyCtrl::CheckNewDay() {
  const S2C_reg_login_data& login = *Find<LoginModel>()->loginData;
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  // The calendar's date. What is given daily goes by the server's days, which no journey changes.
  prefs.date = DateTimeMgr::DateTimeToYYYYMMDD(DateTimeMgr::GetDateTime(login.now));
  prefs.loginGameTodayTimes += 1;
  if (prefs.lastLoginDays == login.login_days) return;
  prefs.lastLoginDays = login.login_days;
  prefs.loginGameTodayTimes = 1;
  pendingEvents_ = {CtrlMsg::NewDays, CtrlMsg::ServerNewDays};
  Raise(CtrlMsg::DisposeDailyPerferences);
}

void PreferencesDataReadyCtrl::OnGameStart() {
  for (const CtrlMsg event : std::exchange(pendingEvents_, {})) Raise(event);
}

}  // namespace velomir
