#include "app/game/round/game_play_ui_model.h"

#include <algorithm>

#include "app/base/events/balances.h"
#include "app/base/events/days.h"
#include "app/base/events/props.h"
#include "app/base/events/round.h"
#include "app/cashout/cash/gp_card_ctrl.h"
#include "app/config/constant_tables.h"
#include "app/config/round_tables.h"
#include "app/config/text.h"
#include "app/game/round/game_play_ui_ctrl.h"
#include "app/game/table/round_offers.h"
#include "app/session/common_data_helper.h"
#include "app/session/player_game_data.h"
#include "app/session/task_progress_data.h"
#include "engine/base/random.h"
#include "framework/core/app.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"

namespace velomir {
namespace {

constexpr float kComboWindow = 10;  // seconds from its first move
constexpr int kMovesOfComboReward = 4;
constexpr int kPenaltyInterval = 5;
constexpr int kPenalty = 10;
constexpr float kVipBonus = 0.5f;

PlayerGameData& Round() {
  return *PlayerGameData::Instance();
}

float GetBonus() {
  const float bonus = Round().IsRocketActive() ? PlayerGameData::kRocketFactor - 1 : 0;
  return CommonDataHelper::Instance()->IsVipActive() ? bonus + kVipBonus : bonus;
}

// The server's next day may begin on the player's own.
void TellLimit() {
  constexpr std::int64_t kMinute = 60;
  const auto pause = DateTimeMgr::GetServerCurrTimeInterval(DateTimeMgr::GetServerNextDay());
  App::ShowTipsUI(GetText("Table_Diamonds_Again", WriteDuration(std::max(pause, kMinute))));
}

}  // namespace

void GamePlayUIModel::AddListener() {
  Listen(CtrlMsg::ServerNewDays, &GamePlayUIModel::OnServerNewDays);
}

void GamePlayUIModel::OnServerNewDays() {
  Preferences& prefs = *Round().prefs;
  prefs.comboDiamondLimit = prefs.diamondCoverLimit = prefs.rocketDiamondLimit = 0;
  isLimitNews_ = false;
}

// --- Moves

void GamePlayUIModel::Score(ScoreStep step) {
  if (step.id == StepType::WasteOpen) {
    ++Round().prefs->outputWasteOpenCount;
    return;
  }
  if (step.id == StepType::DisplayOpen || step.id == StepType::Waste2Display) CountCombo();
  AddScore(TakePoints(step));
  step.hasStarDust = step.id == StepType::Display2Foundation;
  step.diamonds = PayDiamonds(step);
  Raise(GamePlayMsg_Logic::GameControlUIEvent_RaiseUpScore, step);
  if (step.diamonds > 0) Raise(ModelMsg::Database_UpdateCredit);
}

int GamePlayUIModel::TakePoints(const ScoreStep& step) {
  auto& stakes = Round().roundStakes;
  if (step.id == StepType::Waste2Foundation) {
    stakes[step.cardID] = GetPoints(StepType::Display2Foundation);
  } else if (step.id == StepType::Display2Foundation) {
    return stakes.try_emplace(step.cardID, GetPoints(step.id)).first->second;
  } else if (step.id == StepType::Foundation2Display) {
    int& stake = stakes[step.cardID];
    stake = std::min(stake, Round().roundScore);
    return -stake;
  }
  return GetPoints(step.id);
}

int GamePlayUIModel::GetPoints(StepType kind) const {
  const ScoreSettleVO* row = BaseVOModel<ScoreSettleVO>::Instance()->GetVO(static_cast<int>(kind));
  if (!row) return 0;
  const int points = Round().gameMode == GameMode::ThirCards ? row->exScore : row->score;
  return points + static_cast<int>(GetBonus() * static_cast<float>(points));
}

void GamePlayUIModel::AddScore(int points) {
  Round().roundScore = std::max(0, Round().roundScore + points);
  PublishScore();
}

void GamePlayUIModel::PublishScore() {
  Raise(GamePlayUIModelMsg::UIEvent_Score, Round().roundScore);
}

void GamePlayUIModel::AddMoves(int count) {
  Round().roundMoves += count;
  Raise(GamePlayUIModelMsg::UIEvent_Move, Round().roundMoves);
}

// Cards that come to the foundations or leave them pay, until the day's limit is reached.
int GamePlayUIModel::PayDiamonds(const ScoreStep& step) {
  const auto& days = *BaseVOModel<EverydayDiamondNewVO>::Instance();
  const int day = std::min(Round().prefs->gamesTotalDays, days.GetCount());
  const EverydayDiamondNewVO* today = days.GetVO(std::max(day, 1));
  int& paidToday = Round().prefs->outputDiamondToday;
  if (!today || paidToday >= today->everydayLimit) return 0;
  int diamonds = 0;
  if (step.id == StepType::Waste2Foundation) diamonds = today->showCoverReward;
  if (step.id == StepType::Display2Foundation || step.id == StepType::Foundation2Display) {
    diamonds = today->pushCoverReward;
  }
  if (step.isDouble) diamonds *= 2;
  if (diamonds == 0) return 0;
  CreditService::Instance()->Grant(diamonds, {*today, "diamondRange"});
  paidToday += diamonds;
  isLimitNews_ = paidToday >= today->everydayLimit;
  return diamonds;
}

// --- Combos

void GamePlayUIModel::CountCombo() {
  if (++comboCount_ == 1) {
    TimerUtil::GlobalSimpleTimer()->AddTimer(kComboWindow, {this, &GamePlayUIModel::OnComboWindowEnd});
    return;
  }
  TaskProgressData::Instance()->AddCounterAndNotify("All_Time_N_COMBO", 1);
  if (const auto ctrl = Find<GamePlayUICtrl>()) ctrl->DisplayCombo(comboCount_);
  if (comboCount_ % kMovesOfComboReward == 0 && isComboRewardReady_) GiveComboReward();
}

// Cash or diamonds. Nothing is counted for a reward that nobody would pay.
void GamePlayUIModel::GiveComboReward() {
  const CommonVOStatic& common = CommonVOStatic::Get();
  isComboRewardReady_ = false;
  TimerUtil::GlobalSimpleTimer()->AddTimer(common.comboCoolTime,
                                           {this, &GamePlayUIModel::OnComboCoolDownEnd});
  if (GpCardCtrl::CanReward() && Random::Range(0.f, 1.f) < common.comboPaypalRate) {
    return RoundOffers::Add(RoundOffer::cash);
  }
  int& paidToday = Round().prefs->comboDiamondLimit;
  if (!HasListener(UICtrlMsg_Logic::Ctrl_RewardOpen) || paidToday >= common.comboDiamondMax) return;
  ++paidToday;
  RoundOffers::Add(RoundOffer::combo);
}

// --- Time

void GamePlayUIModel::TickSecond() {
  // After a won round with the next deal: it would lie over the results.
  if (std::exchange(isLimitNews_, false)) TellLimit();
  PlayerGameData& data = Round();
  if (data.roundMoves < 1) return;
  Raise(GamePlayUIModelMsg::UIEvent_Time, ++data.roundTime);
  const bool costsPoints = data.gameMode == GameMode::Common || data.gameMode == GameMode::ThirCards;
  if (costsPoints && ++penaltyTicks_ >= kPenaltyInterval) {
    penaltyTicks_ = 0;
    AddScore(-kPenalty);
  }
  if (data.roundCounter > 0) ++data.roundCounter;
}

// --- The round

bool GamePlayUIModel::IsNewBestScore() const {
  return Round().roundScore > Round().prefs->max_score;
}

}  // namespace velomir
