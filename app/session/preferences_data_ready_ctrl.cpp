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
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  const int days = Find<LoginModel>()->loginData->login_days;
  const bool isNewDay = std::exchange(prefs.lastLoginDays, days) != days;
  if (isNewDay) Raise(CtrlMsg::DisposeDailyPerferences);
  CheckNewDate();
  if (!isNewDay) return;
  CommonConst::RaffleRedPiont() = true;  // there are new tickets for videos
  Raise(CtrlMsg::ServerNewDays);
}

// Midnight where the player is, by the server's clock. A journey to the west brings no day again.
void PreferencesDataReadyCtrl::CheckNewDate() {
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  const std::string date = DateTimeMgr::DateTimeToYYYYMMDD(DateTimeMgr::GetServerCurrDateTime());
  if (date <= prefs.date) return;
  prefs.date = date;
  prefs.loginGameTodayTimes = 0;
  Raise(CtrlMsg::NewDays);
}

// The game may be open at midnight.
void PreferencesDataReadyCtrl::OnHeartbeat(const S2C_heartbeat&) {
  if (AppGlobal::Get().IsGameStart) CheckNewDate();
}

}  // namespace velomir
