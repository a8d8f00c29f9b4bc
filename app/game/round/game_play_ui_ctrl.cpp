#include "app/game/round/game_play_ui_ctrl.h"

#include <algorithm>

#include "app/base/common_const.h"
#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/base/events/challenge.h"
#include "app/base/events/login.h"
#include "app/base/events/round.h"
#include "app/base/events/start.h"
#include "app/cashout/cards/pp_card_ctrl.h"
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
#include "app/session/credit_service.h"
#include "app/session/player_game_data.h"
#include "app/session/statistic_const.h"
#include "app/session/statistic_ctrl.h"
#include "app/session/task_progress_data.h"
#include "framework/core/module_mgr.h"
#include "framework/core/prefs_util.h"
#include "framework/media/audio_mgr.h"
#include "framework/net/ws_net_mgr.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

constexpr int kRetrySnooze = 120;           // seconds of play without an offer to retry
constexpr float kFinishedTableTime = 1.6f;  // in which the last diamonds reach their balance
constexpr const char* kRatingDueKey = "GamePlayUI_isRatingDue";

PlayerGameData& Data() {
  return *PlayerGameData::Instance();
}

// One of a kind waits at a time, also when the game has ended before the player took it.
void OfferOnce(RoundOffer kind) {
  if (!RoundOffers::Has(kind)) RoundOffers::Add(kind);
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
  ListenPreference("gpCardTodayRewardCount", &GamePlayUICtrl::OnCashCounted);
  Listen(UICtrlMsg_Logic::UIEvent_GameOver, &GamePlayUICtrl::OnGameOver);

  Listen(CtrlMsg::Info_Updated, &GamePlayUICtrl::OnInfoUpdated);
  Listen(CtrlMsg::Login_ReloginSucceed, &GamePlayUICtrl::OnRelogin);
  Listen(UICtrlMsg::UpdateUI_PpCardRedeemHistory, &GamePlayUICtrl::ShowCashLayer);
  Listen(CtrlMsg::Module_GiftSwitchChange, &GamePlayUICtrl::OnGiftSwitchChange);
}

void GamePlayUICtrl::OpenUI(const Payload& args) {
  if (IsOpen()) return;
  CommonConst::SetOpenBroadcastFunc(false);
  ScreenCtrl::OpenUI(args);
  ChannelMgr::Instance()->PreloadInterstitial();
  ShowCashLayer();
  if (CommonDataHelper::Instance()->IsGiftsSwitchOn())
    StatisticCtrl::LogPayPalEvent(StatisticConst::Paypal_homepage);
}

void GamePlayUICtrl::CloseUI(const Payload& args) {
  if (!IsOpen()) return;
  Raise(UICtrlMsg::OpenReconnectFunc);
  CommonConst::SetOpenBroadcastFunc(true);
  ScreenCtrl::CloseUI(args);
}

// --- Its beginning

void GamePlayUICtrl::OnGameStart() {
  Data().gameMode = GameMode::Common;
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
  isFirstRound_ = Data().prefs->statistic.playedCount == 0;
  creditSnapshot = CreditService::Instance()->GetIncome();
  // Another screen may have dealt it.
  Raise(UICtrlMsg_Logic::Ctrl_ScoreClose);
  Raise(UICtrlMsg_Logic::Ctrl_FailClose);
}

// --- Its moves

void GamePlayUICtrl::OnUpdateScore(const ScoreStep& step) {
  model_->Score(step);
  // Each score above the best one offers cash, though never in the very first round.
  if (!isFirstRound_ && model_->IsNewBestScore()) OfferOnce(RoundOffer::cash);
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

// Recorded and stored at once: who leaves now has won all the same.
void GamePlayUICtrl::OnGameSuccess() {
  const bool isNewBest = model_->IsNewBestScore();
  RoundResults::RecordFigures(true);
  PreferencesMgr::Instance()->ImmediatelySendSave();
  Routine::Start(this, ShowResults(isNewBest));
}

// The player sees the finished table before anything lies over it. The screens that this opens show the
// round's figures, which are cleared at the end.
Routine GamePlayUICtrl::ShowResults(bool isNewBest) {
  co_await Seconds(kFinishedTableTime);
  const std::function<bool()> isTableSeen = [] {
    return !GamePlayWorld::IsCovered() && !UIMgr::Instance()->IsAnyLeaving();
  };
  co_await Until(isTableSeen);
  AudioMgr::Instance()->PlayDynamicEffect(FightAudioConst::GameSettleAudio);
  AddWinsOffers();
  Raise(UICtrlMsg_Logic::Ctrl_ScoreOpen, isNewBest);
  WSNetMgr::Instance()->Send(C2S_ranking_v2());
  if (isNewBest) Raise(UICtrlMsg_Logic::Ctrl_NewScoreOpen);
  if (Data().gameMode == GameMode::Daily) {
    Raise(GamePlayMsg_Logic::GameControlUIEvent_GameClose);
    StatisticCtrl::ReportGame();  // the next one follows by itself
  }
  Data().EndRound();
  ShowCashLayer();
}

// One milestone a round; without one there may be other cash.
void GamePlayUICtrl::AddWinsOffers() {
  if (PPCardCtrl::IsCashUseful() && LongTermProgress::IsLongTermStepReached()) {
    LongTermProgress::ClaimLongTermStep();
  } else if (GpCardCtrl::TryTriggerReward()) {
    RoundOffers::Add(RoundOffer::cash);
  }
  if (Data().gameMode == GameMode::Daily && !Find<DailyChallengeModel>()->FindWaiting().empty()) {
    OfferOnce(RoundOffer::challenge);
  }
  if (HasListener(UICtrlMsg_Logic::PPCardUI_Open) && CommonDataHelper::Instance()->IsAgeWanted()) {
    OfferOnce(RoundOffer::age);
  }
  if (!PrefsUtil::HasKey(kRatingDueKey)) return;
  PrefsUtil::DeleteKey(kRatingDueKey);
  OfferOnce(RoundOffer::rating);
}

// Players who have just had a day's third cash, or its last, are asked how they like the game once they win,
// until they have told the store.
void GamePlayUICtrl::OnCashCounted(const ChangeValue<int>& today) {
  const int rewards = std::min(3, QMGpCardConstVOStatic::Get().dayLimitRewardCount);
  const bool isTime = today.newValue == rewards && !Data().prefs->hasRateUs;
  if (isTime && QmUIToolCtrl::Instance()->HasPage(QmPrefabPathConst::QmPrefabRateUsRateUsPrefab)) {
    PrefsUtil::WriteBool(kRatingDueKey, true);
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
  // It may have been told on another phone.
  if (!CommonDataHelper::Instance()->IsAgeWanted()) RoundOffers::Take(RoundOffer::age);
  if (IsOpen()) ui->RefreshView();
}

// Open results still lack the player's place when there was no connection.
void GamePlayUICtrl::OnRelogin() {
  if (Data().GetRoundState() == RoundState::Over) WSNetMgr::Instance()->Send(C2S_ranking_v2());
}

void GamePlayUICtrl::OnGiftSwitchChange() {
  StatisticCtrl::LogPayPalEvent(StatisticConst::Paypal_homepage);
  ShowCashLayer();
}

void GamePlayUICtrl::ShowCashLayer() {
  if (!IsOpen()) return;
  // Nothing is promised that nobody could pay; the wins count all the same.
  const bool isPaid = HasListener(UICtrlMsg_Logic::PPCardUI_Open) &&
                      CommonDataHelper::Instance()->IsCashShown() && PPCardCtrl::IsCashUseful();
  ui->ShowMilestones(isPaid && LongTermProgress::CurrentLongTermStep());
  ui->ShowProgress(LongTermProgress::GetWinCounts(), LongTermProgress::GetShare());
}

}  // namespace velomir
