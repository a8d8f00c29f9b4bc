#include <algorithm>

#include "app/base/events/check_in.h"
#include "app/base/events/invite.h"
#include "app/base/events/offline.h"
#include "app/base/events/settings.h"
#include "app/config/activity_tables.h"
#include "app/config/text.h"
#include "app/session/channel_mgr.h"
#include "app/session/info_model.h"
#include "app/session/player_game_data.h"
#include "app/session/qm_global_ctrl.h"
#include "app/session/statistic_const.h"
#include "app/session/task_progress_data.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/platform/consent.h"

// Rounds, their statistics, and the reminders for the time away.

namespace velomir {
namespace {

constexpr int kGoodScore = 2200;

void KeepLowest(int& best, int value) {
  if (best == 0 || best > value) best = value;
}

}  // namespace

RoundStatistics& PlayerGameData::GetStatistics() const {
  return gameMode == GameMode::ThirCards ? prefs->exStatistic : prefs->statistic;
}

void PlayerGameData::RecordRoundResult(bool isWon) {
  CountRound(isWon);
  RecordFigures(isWon);
}

void PlayerGameData::CountRound(bool isWon) {
  RoundStatistics& statistics = GetStatistics();
  ++(isWon ? statistics.wonCount : statistics.failedCount);
  ++statistics.playedCount;
  statistics.winRate = static_cast<float>(statistics.wonCount) / static_cast<float>(statistics.playedCount);
  const bool isCommon = gameMode == GameMode::Common || gameMode == GameMode::ThirCards;
  if (isWon && isCommon) AddTaskCount("Win_N_Times_in_Common_Mode", 1);
}

void PlayerGameData::RecordFigures(bool isWon) {
  if (isWon) {
    KeepLowest(GetStatistics().fastestTime, roundTime);
    KeepLowest(GetStatistics().fewestMoves, roundMoves);
  }
  prefs->max_score = std::max(prefs->max_score, double(roundScore));
  SetTaskValue("Reach_Top_Score_N", roundScore);
  if (roundScore > kGoodScore) AddTaskCount("Score_Reach_2200_Points_N_Times", 1);
  ReportPlayerLevel();
}

void PlayerGameData::SetTaskValue(const std::string& key, int value) {
  TaskProgressData::Instance()->RaiseCounter(key, value);
}

void PlayerGameData::AddTaskCount(const std::string& key, int count) {
  TaskProgressData::Instance()->AddCounter(key, count);
}

void PlayerGameData::TeachRules() {
  const bool hasWon = prefs->statistic.wonCount + prefs->exStatistic.wonCount > 0;
  if (hasWon || prefs->playTipShowToday || prefs->playTipCount > 2) return;
  prefs->playTipCount += 1;
  prefs->playTipShowToday = true;
  Raise(UICtrlMsg_Logic::Ctrl_RulesOpen);
}

void PlayerGameData::OnGameEntered() {
  ChannelMgr& channel = *ChannelMgr::Instance();
  // New players agree to be counted when their first cards lie already.
  if (Consent::IsGiven() && !std::exchange(firstGameReported_, true)) {
    channel.SendEvent(StatisticConst::user_first_card_game);
  }
  channel.SendEvent(StatisticConst::user_card_game_times);
}

// At noon, today or tomorrow. Nobody is called back for a screen that doesn't open yet.
void PlayerGameData::SchedulePushReminders() {
  const auto remind = [](const char* type, auto screen, int day, int hour, int minute) {
    if (!HasListener(screen)) return;
    ChannelMgr::Instance()->SendPush(type, GetText(std::string("Push_") + type), "Solitaire", day, hour,
                                     minute);
  };
  const int hour = DateTimeMgr::GetServerCurrDateTime().hour;
  const int noon = hour > 11 ? 1 : 0;
  const InfoModel& info = *Find<InfoModel>();
  const BasicDailyCheckIn checkIn = info.GetBasic().daily_check_in.value_or(BasicDailyCheckIn{});
  if (checkIn.day < VOModel<CheckInVO>::Instance()->GetCount()) {
    remind("checkIn_remind", UICtrlMsg::C_OpenCheckInUI, checkIn.next_time > 0 ? 1 : noon, 12, 5);
  }
  remind("offline_reward", UICtrlMsg_Logic::Ctrl_OfflineUI_Open, 0, hour + 1, 0);
  remind("invite_reward", UICtrlMsg::C_OpenInviteUI, noon, 12, 10);
  const auto& friends = info.Info.invite_wakeup;
  if (friends && friends->summary && friends->summary->pending > 0) {
    remind("wakeup_remind", UICtrlMsg::C_OpenWakeUpUI, noon, 12, 20);
  }
}

void PlayerGameData::ClearPushReminders() {
  ChannelMgr::Instance()->ClearPush({"checkIn_remind", "invite_reward", "wakeup_remind", "woken",
                                     "offline_reward", "daily_challenge", "task_reward"});
}

void PlayerGameData::ShareReferralCode() {
  const QmGlobalCtrl& global = *QmGlobalCtrl::Instance();
  ChannelMgr::Instance()->ShareReferralCode(global.GetInviteCode(), global.GetGiftsSwitch());
}

}  // namespace velomir
