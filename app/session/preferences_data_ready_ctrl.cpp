#include "app/session/preferences_data_ready_ctrl.h"

#include "app/base/common_const.h"
#include "app/base/events/days.h"
#include "app/base/events/login.h"
#include "app/base/events/start.h"
#include "app/session/login_model.h"
#include "app/session/preferences_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/net/app_global.h"

namespace velomir {

void PreferencesDataReadyCtrl::AddListener() {
  Listen(CtrlMsg::Preferences_Inited, &PreferencesDataReadyCtrl::OnPreferencesInited);
  ListenFirst(CtrlMsg::Game_StartBefore, &PreferencesDataReadyCtrl::OnStart);
  Listen(CtrlMsg::Login_ReloginSucceed, &PreferencesDataReadyCtrl::OnRelogin);
}

void PreferencesDataReadyCtrl::OnPreferencesInited() {
  PreferencesMgr::Instance()->gameStartCount += 1;
}

void PreferencesDataReadyCtrl::OnStart() {
  CheckNewDay();
  PreferencesMgr::Instance()->loginGameTodayTimes += 1;
}

// The game may stay open for days.
void PreferencesDataReadyCtrl::OnRelogin() {
  if (AppGlobal::Get().IsGameStart) CheckNewDay();
}

void PreferencesDataReadyCtrl::CheckNewDay() {
  const S2C_reg_login_data& login = *Find<LoginModel>()->loginData;
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  // The calendar's date. What is given daily goes by the server's days, which no journey changes.
  prefs.date = DateTimeMgr::DateTimeToYYYYMMDD(DateTimeMgr::GetDateTime(login.now));
  if (prefs.lastLoginDays == login.login_days) return;
  prefs.lastLoginDays = login.login_days;
  prefs.loginGameTodayTimes = 0;
  CommonConst::RaffleRedPiont() = true;
  Raise(CtrlMsg::DisposeDailyPerferences);
  Raise(CtrlMsg::NewDays);
  Raise(CtrlMsg::ServerNewDays);
}

}  // namespace velomir
