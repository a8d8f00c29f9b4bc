#include "app/game/game_play_ui_model.h"

#include <algorithm>

#include "app/boot/events.h"
#include "app/config/round_tables.h"
#include "app/game/game_play_ui_ctrl.h"
#include "app/session/player_game_data.h"
#include "framework/core/config_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/core/timer_mgr.h"

namespace velomir {
namespace {

constexpr float kComboWindow = 10;  // seconds from its first move
constexpr int kPenaltyInterval = 5;
constexpr int kPenalty = 10;
constexpr float kRocketBonus = 2;

PlayerGameData& Data() {
  return *PlayerGameData::Instance();
}

}  // namespace

void GamePlayUIModel::AddListener() {
  Listen(CtrlMsg::ServerNewDays, &GamePlayUIModel::OnServerNewDays);
}

void GamePlayUIModel::OnServerNewDays() {
  Preferences& prefs = *Data().prefs;
  prefs.comboDiamondLimit = prefs.diamondCoverLimit = prefs.rocketDiamondLimit = 0;
}

// --- Moves

void GamePlayUIModel::Score(ScoreStep step) {
  step.hasStarDust = step.id == StepType::Display2Foundation;
  if (step.id == StepType::WasteOpen) {
    ++Data().prefs->outputWasteOpenCount;
  } else if (step.id == StepType::Foundation2Display) {
    AddScore(-GetPoints(StepType::Display2Foundation));
  } else {
    if (step.id == StepType::DisplayOpen || step.id == StepType::Waste2Display) CountCombo();
    const int points = GetPoints(step.id);
    const float bonus = Data().prefs->rocketDuration > 0 ? kRocketBonus : 0;
    AddScore(points + static_cast<int>(bonus * static_cast<float>(points)));
  }
  Raise(GamePlayMsg_Logic::GameControlUIEvent_RaiseUpScore, step);
}

int GamePlayUIModel::GetPoints(StepType kind) const {
  const ScoreSettleVO* row = VOModel<ScoreSettleVO>::Instance()->GetVO(static_cast<int>(kind));
  if (!row) return 0;
  return Data().gameMode == GameMode::ThirCards ? row->exScore : row->score;
}

void GamePlayUIModel::AddScore(int points) {
  Data().roundScore = std::max(0, Data().roundScore + points);
  PublishScore();
}

void GamePlayUIModel::PublishScore() {
  Raise(GamePlayUIModelMsg::UIEvent_Score, Data().roundScore);
}

void GamePlayUIModel::AddMoves(int count) {
  Data().roundMoves += count;
  Raise(GamePlayUIModelMsg::UIEvent_Move, Data().roundMoves);
}

// --- Combos

void GamePlayUIModel::CountCombo() {
  if (comboCount_++ == 0) {
    TimerUtil::GlobalSimpleTimer()->AddTimer(kComboWindow, {this, &GamePlayUIModel::OnComboWindowEnd});
    return;
  }
  if (auto* ctrl = Find<GamePlayUICtrl>()) ctrl->DisplayCombo(comboCount_);
}

// --- Time

void GamePlayUIModel::TickSecond() {
  PlayerGameData& data = Data();
  if (data.roundMoves < 1) return;
  Raise(GamePlayUIModelMsg::UIEvent_Time, ++data.roundTime);
  const bool isTimed = data.gameMode == GameMode::Common || data.gameMode == GameMode::ThirCards;
  if (isTimed && ++penaltyTicks_ >= kPenaltyInterval) {
    penaltyTicks_ = 0;
    AddScore(-kPenalty);
  }
  if (data.roundCounter > 0) ++data.roundCounter;
}

// --- The round

bool GamePlayUIModel::IsNewBestScore() const {
  return Data().roundScore > Data().prefs->max_score;
}

void GamePlayUIModel::RecordRound(bool) {
  Data().prefs->max_score = std::max<double>(Data().prefs->max_score, Data().roundScore);
}

void GamePlayUIModel::StartDailyChallenge() {
  Data().gameMode = GameMode::Daily;
  Raise(GamePlayMsg_Logic::GameControlUIEvent_Start);
  Raise(GamePlayUIModelMsg::UIEvent_Play_Mode);
}

}  // namespace velomir
