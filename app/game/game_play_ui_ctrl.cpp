#include "app/game/game_play_ui_ctrl.h"

#include "app/boot/events.h"
#include "app/game/game_play_ui_model.h"
#include "app/game/game_play_world.h"
#include "app/session/player_game_data.h"
#include "framework/core/module_mgr.h"

namespace velomir {
namespace {

constexpr int kRetrySnooze = 120;  // seconds of play without an offer to retry

}  // namespace

void GamePlayUICtrl::OnInit() {
  model_ = Find<GamePlayUIModel>();
}

void GamePlayUICtrl::AddListener() {
  Listen(CtrlMsg::Game_Start, &GamePlayUICtrl::OnGameStart);
  Listen(UICtrlMsg_Logic::Ctrl_PlayUIOpen, &GamePlayUICtrl::OpenUI);
  Listen(UICtrlMsg_Logic::Ctrl_PlayUIClose, &GamePlayUICtrl::CloseUI);
  Listen(UICtrlMsg_Logic::UIEvent_UpdateScore, &GamePlayUICtrl::OnUpdateScore);
  Listen(UICtrlMsg_Logic::UIEvent_UpdateMove, &GamePlayUICtrl::OnUpdateMove);
  Listen(UICtrlMsg_Logic::UIEvent_UndoUpdateSet, &GamePlayUICtrl::OnUndoUpdateSet);
  Listen(UICtrlMsg_Logic::UIEvent_GameSuceess, &GamePlayUICtrl::OnGameSuccess);
  Listen(UICtrlMsg_Logic::UIEvent_GameOver, &GamePlayUICtrl::OnGameOver);
}

void GamePlayUICtrl::OpenUI(const Payload& args) {
  if (!IsOpen()) ScreenCtrl::OpenUI(args);
}

void GamePlayUICtrl::OnGameStart() {
  PlayerGameData::Instance()->gameMode = GameMode::Common;
  StartNewGame();
}

void GamePlayUICtrl::StartNewGame() {
  GamePlayWorld::Create();
  OpenUI({});
  Raise(GamePlayUIModelMsg::UIEvent_Play_Mode);
}

// --- During a round

void GamePlayUICtrl::OnUpdateScore(const ScoreStep& step) {
  model_->Score(step);
}
void GamePlayUICtrl::OnUpdateMove(int count) {
  model_->AddMoves(count);
}
void GamePlayUICtrl::OnUndoUpdateSet() {
  model_->PublishScore();
  model_->AddMoves(0);
}
void GamePlayUICtrl::DisplayCombo(int count) {
  if (IsOpen()) ui->DisplayCombo(count);
}

// --- Its end

void GamePlayUICtrl::OnGameSuccess() {
  if (IsOpen()) ui->StopClock();
  const bool isNewBest = model_->IsNewBestScore();
  model_->RecordRound(true);
  Raise(UICtrlMsg_Logic::Ctrl_ScoreOpen);
  if (isNewBest) Raise(UICtrlMsg_Logic::Ctrl_NewScoreOpen);
  PlayerGameData::Instance()->ResetRound();
}

void GamePlayUICtrl::OnGameOver() {
  const int snoozed = PlayerGameData::Instance()->roundCounter;
  if (snoozed == 0 || snoozed > kRetrySnooze) Raise(UICtrlMsg_Logic::Ctrl_FailOpen);
}

}  // namespace velomir
