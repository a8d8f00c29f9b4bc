#include "app/lobby/home/main_ui_ctrl.h"

#include "app/base/events/challenge.h"
#include "app/base/events/days.h"
#include "app/base/events/home.h"
#include "app/base/events/login.h"
#include "app/base/events/offline.h"
#include "app/base/events/start.h"
#include "app/lobby/home/reminders.h"
#include "app/session/channel_mgr.h"
#include "app/session/player_game_data.h"
#include "app/session/statistic_const.h"
#include "app/session/statistic_ctrl.h"
#include "framework/core/app.h"
#include "framework/core/t_application.h"
#include "framework/net/app_global.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {

void MainUICtrl::AddListener() {
  Listen(UICtrlMsg_Logic::Ctrl_MainUI_Open, &MainUICtrl::OpenUI);
  Listen(UICtrlMsg_Logic::Ctrl_MainUI_Close, &MainUICtrl::CloseUI);
  Doors::Add(UICtrlMsg_Logic::Ctrl_MainUI_Open, {.findGain = &MainUI::FindGain});
  Listen(CtrlMsg::DailyChallengeStart, &MainUICtrl::OnDailyChallengeStart);
  // First, while what this very press closes is still there.
  ListenFirst(AppMsg::KeyCode_Escape, &MainUICtrl::OnBackKey);
  Listen(CtrlMsg::DailyChallengeWin, &MainUICtrl::OnDailyChallengeWin);
  Listen(CtrlMsg::DisposeDailyPerferences, &MainUICtrl::OnDisposeDailyPreferences);
  Listen(CtrlMsg::Game_Start, &MainUICtrl::OnBack);
  Listen(CtrlMsg::Login_ReloginSucceed, &MainUICtrl::OnBack);
  Listen(MainThreadMsg::App_Focus_True, &MainUICtrl::OnAppFocusTrue);
  Listen(AppMsg::App_Focus_False, &MainUICtrl::OnAppFocusFalse);
}

// A second press, while a dialog leaves, isn't meant for what lies beneath it: results may come there.
void MainUICtrl::OnBackKey() {
  const UIMgr& screens = *UIMgr::Instance();
  if (!AppGlobal::Get().IsGameStart || screens.GetFrontDialog() || screens.IsAnyLeaving()) return;
  IsOpen() ? CloseUI({}) : Raise(UICtrlMsg_Logic::Ctrl_MainUI_Open);
}

// It counts as coming to the table.
void MainUICtrl::OnDailyChallengeStart() {
  if (!IsOpen()) return;
  CloseUI({});
  StatisticCtrl::ReportGame();
}

void MainUICtrl::OnDailyChallengeWin() {
  ChannelMgr::Instance()->SendEvent(StatisticConst::mission_ui_daily_mission_finish);
}

void MainUICtrl::OnDisposeDailyPreferences() {
  PlayerGameData::Instance()->ResetDailyCounters();
}

// The server hears of it with the next login when there is no connection now.
void MainUICtrl::OnBack() {
  const TApplication* application = App::CurrApplication();
  if (AppGlobal::Get().IsGameStart && (!application || application->IsAppFocus))
    Reminders::ClearPushReminders();
}

void MainUICtrl::OnAppFocusTrue() {
  if (!AppGlobal::Get().IsGameStart) return;
  OnBack();
  Raise(UICtrlMsg_Logic::Ctrl_OfflineUI_Open);
}

void MainUICtrl::OnAppFocusFalse() {
  if (!AppGlobal::Get().IsGameStart) return;
  Reminders::SchedulePushReminders();
}

}  // namespace velomir
