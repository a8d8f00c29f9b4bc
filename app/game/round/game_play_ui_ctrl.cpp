#include "app/game/round/game_play_ui_ctrl.h"

#include <algorithm>

#include "app/base/common_const.h"
#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/base/events/challenge.h"
#include "app/base/events/login.h"
#include "app/base/events/round.h"
#include "app/base/events/start.h"
#include "app/cashout/cash/gp_card_ctrl.h"
#include "app/config/constant_tables.h"
#include "app/game/challenge/daily_challenge_model.h"
#include "app/game/round/game_play_ui_model.h"
#include "app/game/round/long_term_progress.h"
#include "app/game/round/round_results.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/round_offers.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/protocol/activity.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/player_game_data.h"
#include "app/session/statistic_const.h"
#include "app/session/statistic_ctrl.h"
#include "app/session/task_progress_data.h"
#include "framework/core/module_mgr.h"
#include "framework/media/audio_mgr.h"
#include "framework/net/ws_net_mgr.h"

namespace velomir {
namespace {

constexpr int kRetrySnooze = 120;  // seconds of play without an offer to retry

PlayerGameData& Data() {
  return *PlayerGameData::Instance();
}

}  // namespace

void GamePlayUICtrl::OnInit() {
  model_ = Find<GamePlayUIModel>();
}

void GamePlayUICtrl::AddListener() {
  Listen(CtrlMsg::Game_Start, &GamePlayUICtrl::OnGameStart);
  Listen(UICtrlMsg_Logic::Ctrl_PlayUIOpen, &GamePlayUICtrl::OpenUI);
  Listen(UICtrlMsg_Logic::Ctrl_PlayUIClose, &GamePlayUICtrl::CloseUI);
  Listen(GamePlayUIModelMsg::UIEvent_Play_Mode, &GamePlayUICtrl::OnPlayMode);
  Listen(GamePlayUIModelMsg::UIEvent_Game_Close, &GamePlayUICtrl::StartNewGame);
  Listen(CtrlMsg::DailyChallengeStart, &GamePlayUICtrl::OnDailyChallengeStart);

  Listen(UICtrlMsg_Logic::UIEvent_UpdateScore, &GamePlayUICtrl::OnUpdateScore);
  Listen(UICtrlMsg_Logic::UIEvent_UpdateMove, &GamePlayUICtrl::OnUpdateMove);
  Listen(UICtrlMsg_Logic::UIEvent_UndoUpdateSet, &GamePlayUICtrl::OnUndoUpdateSet);
  Listen(UICtrlMsg_Logic::UIEvent_UseMagic, &GamePlayUICtrl::OnUseMagic);
  Listen(UICtrlMsg_Logic::UIEvent_RoundWon, &GamePlayUICtrl::OnRoundWon);
  Listen(UICtrlMsg_Logic::UIEvent_GameSuceess, &GamePlayUICtrl::OnGameSuccess);
  Listen(UICtrlMsg::UpdateUI_GiftCardFetchSuccessSource, &GamePlayUICtrl::OnLongTermStepPaid);
  ListenPreference("gpCardTodayRewardCount", &GamePlayUICtrl::OnCashCounted);
  Listen(UICtrlMsg_Logic::UIEvent_GameOver, &GamePlayUICtrl::OnGameOver);

  Listen(CtrlMsg::Info_Updated, &GamePlayUICtrl::OnInfoUpdated);
  Listen(CtrlMsg::Module_GiftSwitchChange, &GamePlayUICtrl::OnGiftsSwitchChange);
}

void GamePlayUICtrl::OpenUI(const Payload& args) {
  if (IsOpen()) return;
  CommonConst::SetOpenBroadcastFunc(false);
  ScreenCtrl::OpenUI(args);
  ChannelMgr::Instance()->PreloadInterstitial();
  OnGiftsSwitchChange();
}

void GamePlayUICtrl::CloseUI(const Payload& args) {
  if (!IsOpen()) return;
  Raise(UICtrlMsg::OpenReconnectFunc);
  CommonConst::SetOpenBroadcastFunc(true);
  ScreenCtrl::CloseUI(args);
}

// --- Its beginning

void GamePlayUICtrl::OnGameStart() {
  Data().gameMode = Find<DailyChallengeModel>()->IsOnTable() ? GameMode::Daily : GameMode::Common;
  StartNewGame();
}

void GamePlayUICtrl::StartNewGame() {
  GamePlayWorld::Create();
  OpenUI({});
  Raise(GamePlayUIModelMsg::UIEvent_Play_Mode);
  StatisticCtrl::ReportGame();
}

void GamePlayUICtrl::OnDailyChallengeStart() {
  if (!IsOpen()) return;
  Data().StartRound(GameMode::Daily);
  ChannelMgr::Instance()->SendEvent(StatisticConst::mission_ui_daily_mission_get);
}

void GamePlayUICtrl::OnPlayMode() {
  hasBeatenBest_ = Data().prefs->statistic.playedCount == 0;
  Find<DailyChallengeModel>()->SetOnTable(Data().gameMode == GameMode::Daily);
}

// --- Its moves

void GamePlayUICtrl::OnUpdateScore(const ScoreStep& step) {
  model_->Score(step);
  // Cash is offered once a round for beating the best score, though never in the very first one.
  if (!hasBeatenBest_ && model_->IsNewBestScore()) {
    hasBeatenBest_ = true;
    RoundOffers::Instance()->Add(RoundOffer::cash);
  }
}

void GamePlayUICtrl::OnUpdateMove(int count) {
  model_->AddMoves(count);
}

void GamePlayUICtrl::OnUndoUpdateSet() {
  model_->PublishScore();
  model_->AddMoves(0);
}

void GamePlayUICtrl::OnUseMagic() {
  Data().UseMagic();
}

void GamePlayUICtrl::DisplayCombo(int count) {
  if (IsOpen()) ui->DisplayCombo(count);
}

// --- Its end

void GamePlayUICtrl::OnRoundWon() {
  if (IsOpen()) ui->StopClock();
  RoundResults::CountRound(true);
  if (CommonDataHelper::Instance()->IsCashShown()) ++Data().prefs->winTime;
  if (Data().gameMode != GameMode::Daily) return;
  Data().nextMode = GameMode::Daily;  // it may want more wins
  Find<DailyChallengeModel>()->CountWin();
  Raise(CtrlMsg::DailyChallengeFinish);
}

// The screens that this opens show the round's figures, which are cleared at the end.
void GamePlayUICtrl::OnGameSuccess() {
  AudioMgr::Instance()->PlayDynamicEffect(FightAudioConst::GameSettleAudio);
  const bool isNewBest = model_->IsNewBestScore();
  RoundResults::RecordFigures(true);
  if (isNewBest) TaskProgressData::Instance()->SetCounter("Top_Score_Reaches_N", Data().roundScore);
  AddWinsOffers();
  Raise(UICtrlMsg_Logic::Ctrl_ScoreOpen, isNewBest);
  AskForRank();
  if (isNewBest) Raise(UICtrlMsg_Logic::Ctrl_NewScoreOpen);
  if (Data().gameMode == GameMode::Daily) Raise(GamePlayMsg_Logic::GameControlUIEvent_GameClose);
  Data().EndRound();
  ShowCashLayer();
}

// The server knows the score by then.
void GamePlayUICtrl::AskForRank() {
  PreferencesMgr::Instance()->Flush();
  WSNetMgr::Instance()->Send(C2S_ranking_v2());
}

// One milestone a round, offered until the player has collected it; without one there may be other cash.
void GamePlayUICtrl::AddWinsOffers() {
  RoundOffers& offers = *RoundOffers::Instance();
  if (LongTermProgress::IsStepReached()) {
    offers.Add(RoundOffer::milestone);
  } else if (GpCardCtrl::IsRewardDrawn()) {
    offers.Add(RoundOffer::cash);
  }
  if (Data().gameMode == GameMode::Daily && !Find<DailyChallengeModel>()->FindWaiting().empty()) {
    offers.Add(RoundOffer::challenge);
  }
  if (HasListener(UICtrlMsg_Logic::PPCardUI_Open) && CommonDataHelper::Instance()->IsAgeWanted()) {
    offers.Add(RoundOffer::age);
  }
  if (std::exchange(isRatingDue_, false)) offers.Add(RoundOffer::rating);
}

void GamePlayUICtrl::OnLongTermStepPaid() {
  LongTermProgress::ClaimStep();
  ShowCashLayer();
}

// Players who have just had a day's third cash, or its last, are asked how they like the game, until they
// have told the store.
void GamePlayUICtrl::OnCashCounted(const ChangeValue<int>& today) {
  const int rewards = std::min(3, QMGpCardConstVOStatic::Get().dayLimitRewardCount);
  const bool isTime = today.newValue == rewards && !Data().prefs->hasRateUs;
  if (isTime && QmUIToolCtrl::Instance()->HasPage(QmPrefabPathConst::QmPrefabRateUsRateUsPrefab)) {
    isRatingDue_ = true;
  }
}

void GamePlayUICtrl::OnGameOver() {
  const int snoozed = Data().roundCounter;
  if (snoozed > 0 && snoozed <= kRetrySnooze) return;
  AudioMgr::Instance()->PlayDynamicEffect(FightAudioConst::GameSettleAudio);
  Raise(UICtrlMsg_Logic::Ctrl_FailOpen);
}

// --- News for the screen

void GamePlayUICtrl::OnInfoUpdated() {
  if (IsOpen()) ui->ShowProps();
}

void GamePlayUICtrl::OnGiftsSwitchChange() {
  ShowCashLayer();
  if (IsOpen() && CommonDataHelper::Instance()->IsGiftsSwitchOn()) {
    StatisticCtrl::LogPayPalEvent(StatisticConst::Paypal_homepage);
  }
}

void GamePlayUICtrl::ShowCashLayer() {
  if (!IsOpen()) return;
  // Nothing is promised that nobody could pay; the wins count all the same.
  const bool isPaid =
      HasListener(UICtrlMsg_Logic::PPCardUI_Open) && CommonDataHelper::Instance()->IsCashShown();
  ui->ShowMilestones(isPaid && LongTermProgress::GetStep());
  ui->ShowProgress(LongTermProgress::GetWinCounts(), LongTermProgress::GetShare());
}

}  // namespace velomir
