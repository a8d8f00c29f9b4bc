#include "app/game/round/game_play_ui.h"

#include "app/base/events/challenge.h"
#include "app/base/events/round.h"
#include "app/base/events/start.h"
#include "app/cashout/cash/gp_card_ctrl.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/config/written.h"
#include "app/game/challenge/daily_challenge_model.h"
#include "app/game/props/diamond_reward_ui.h"
#include "app/game/props/game_magic_ui.h"
#include "app/game/props/game_rocket_ui.h"
#include "app/game/round/game_control_ui.h"
#include "app/game/round/game_play_ui_ctrl.h"
#include "app/game/round/game_play_ui_model.h"
#include "app/game/round/game_record_ui.h"
#include "app/game/round/game_retry_ui.h"
#include "app/game/round/game_settle_ui.h"
#include "app/game/round/game_undo_ui.h"
#include "app/game/round/long_term_progress.h"
#include "app/game/table/round_offers.h"
#include "app/game/table/table_player.h"
#include "app/lobby/dialogs/affirm_ui.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/lobby/dialogs/reward_transition_ui.h"
#include "app/lobby/top_bar/basic_info_ui.h"
#include "app/session/credit_service.h"
#include "app/session/outbox.h"
#include "app/support/screen_test.h"
#include "engine/frame/engine.h"
#include "engine/host/desktop_host.h"
#include "engine/input/pointer_system.h"
#include "engine/scene/effects.h"
#include "framework/core/app.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/platform/channel.h"
#include "framework/ui/camera_mgr.h"

namespace velomir {
namespace {

// The screens around the card table, with its tables but without a server.
struct GamePlayUITest : ScreenTest {
  GamePlayUITest() {
    Add<DailyChallengeModel>();
    Add<GamePlayUIModel>();
    Add<GamePlayUICtrl>();
    Add<RewardTransitionUICtrl>();
    Add<GameSettleUICtrl>();
    Add<GameRecordUICtrl>();
    Add<GameRetryUICtrl>();
    Add<GameUndoUICtrl>();
    Add<GameControlUICtrl>();
    Add<AffirmUICtrl>();
    App::UserInfo() = UserInfo{"1"};
  }
  static GamePlayUIModel& Model() { return *Find<GamePlayUIModel>(); }
  static PlayerGameData& Data() { return *PlayerGameData::Instance(); }
  PlayInterfaceCom& Table() { return Shown<PlayInterfaceCom>("GamePlayUI"); }

  static int PointsFor(StepType step) {
    const int before = Data().roundScore;
    Raise(UICtrlMsg_Logic::UIEvent_UpdateScore, ScoreStep{.id = step});
    return Data().roundScore - before;
  }

  // The other cards then go to the foundations by themselves.
  static void TurnUpLastCard(TablePlayer& player) {
    player.Lay(
        "foundation0: ac 2c 3c 4c 5c 6c 7c 8c 9c tc jc qc kc;"
        "foundation1: ad 2d 3d 4d 5d 6d 7d 8d 9d td jd qd kd; display0: -kh ks");
    player.Tap(player.Card("ks"));
  }
};

TEST_F(GamePlayUITest, PlaysFromTheStartToAWinAndOn) {
  TablePlayer player;
  Receive<S2C_update_credit>(R"({"credit": 60000})");
  Raise(CtrlMsg::Game_Start);
  Receive<S2C_update_credit>(R"({"credit": 0})");  // for a theme
  int credit = CreditService::Instance()->GetCredit();
  int lost = 0;
  for (int step = 0; step < 5000 && !player.isWon; ++step) {
    ASSERT_TRUE(player.Wait());
    if (std::exchange(player.isLost, false)) {
      ++lost;
      Click(*Shown<GameRetryComponent>("GameRetryUI").btn_newTurn);
      credit = CreditService::Instance()->GetCredit();
    } else if (!player.isWon) {
      player.PlayOn();
    }
  }
  ASSERT_TRUE(player.isWon);
  EXPECT_EQ(Data().prefs->statistic.playedCount, lost + 1);
  EXPECT_EQ(Data().prefs->max_score, Data().roundScore) << "whatever happens before the results";
  Pass(2);

  SettlementBinding& results = Shown<SettlementBinding>("GameSettleUI");
  EXPECT_NE(results.text_score->GetText(), "0");
  EXPECT_EQ(results.text_score->GetText(), Table().text_score->GetText());
  EXPECT_EQ(results.text_best->GetText(), GetText("Round_Record", results.text_score->GetText()));
  EXPECT_EQ(results.text_moves->value->GetText(), Table().text_move->GetText());
  EXPECT_EQ(results.text_time->value->GetText(), Table().text_time->GetText());
  const int earned = CreditService::Instance()->GetCredit() - credit;
  EXPECT_GT(earned, 0);
  EXPECT_EQ(results.text_coin->value->GetText(), WriteNumber(earned));
  EXPECT_FALSE(results.IsShown()) << "the record comes first";
  EXPECT_EQ(results.text_rank->value->GetText(), "–");
  Receive<S2C_ranking_v2>(R"({"cur_season": {"personal_ranking": {"num": 12}}})");
  Click(*Shown<NewRecordBinding>("GameRecordUI").btn_confirm);
  Pass(0.1f);
  EXPECT_FALSE(results.IsShown()) << "it is still on its way out";
  while (UIMgr::Instance()->IsAnyLeaving()) Pass(0.01f);
  EXPECT_TRUE(results.IsShown()) << "in the same frame";
  EXPECT_EQ(results.text_rank->value->GetText(), "12");

  Click(*results.btn_close);
  player.isWon = false;
  ASSERT_TRUE(player.Wait());
  EXPECT_FALSE(IsOpen("GameSettleUI"));
  EXPECT_EQ(player.world->stock->GetCount(), 24);
  EXPECT_EQ(Table().text_score->GetText(), "0");
}

TEST_F(GamePlayUITest, ScoresMovesWithTheirBonuses) {
  const int points = BaseVOModel<ScoreSettleVO>::Instance()->GetVO(1)->score;
  EXPECT_EQ(PointsFor(StepType::Waste2Foundation), points);
  Data().prefs->rocketDuration = 60;
  EXPECT_EQ(PointsFor(StepType::Waste2Foundation), points * 3);
  Find<InfoModel>()->GetBasic().IAP_items = {{.id = "vip", .expire_time = 2000000000}};
  EXPECT_EQ(PointsFor(StepType::Waste2Foundation), points + points * 5 / 2);
  Data().prefs->rocketDuration = 0;
  Data().gameMode = GameMode::ThirCards;
  const int threeCards = BaseVOModel<ScoreSettleVO>::Instance()->GetVO(1)->exScore;
  EXPECT_EQ(PointsFor(StepType::Waste2Foundation), threeCards + threeCards / 2);

  EXPECT_EQ(PointsFor(StepType::WasteOpen), 0);
  Data().roundScore = 5;
  EXPECT_EQ(PointsFor(StepType::Foundation2Display), -5);
}

TEST_F(GamePlayUITest, PaysDiamondsUpToTheDaysLimitAndSaysSo) {
  const EverydayDiamondNewVO& today = *BaseVOModel<EverydayDiamondNewVO>::Instance()->GetVO(1);
  int tips = 0;
  AppDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(AppMsg::UI_ShowTipsUI),
                                         {this, [&](const Payload&) { ++tips; }});
  const auto earn = [](int paidBefore) {
    Data().prefs->outputDiamondToday = paidBefore;
    const int before = CreditService::Instance()->GetCredit();
    PointsFor(StepType::Waste2Foundation);
    Find<GamePlayUIModel>()->TickSecond();
    return CreditService::Instance()->GetCredit() - before;
  };
  EXPECT_EQ(earn(0), today.showCoverReward);
  EXPECT_EQ(tips, 0);
  EXPECT_EQ(earn(today.everydayLimit - 1), today.showCoverReward);
  EXPECT_EQ(tips, 1);
  EXPECT_EQ(earn(today.everydayLimit), 0);
  EXPECT_EQ(tips, 1) << "once is enough";
}

TEST_F(GamePlayUITest, DiamondsOfOnePlaceFlyTogetherAndCountWhenTheyArrive) {
  Add<BasicInfoUICtrl>();
  TablePlayer player;
  Raise(CtrlMsg::Game_StartBefore);
  Raise(CtrlMsg::Game_Start);
  ASSERT_TRUE(player.Wait());
  player.Lay("foundation0: ac; display0: -5c 3c; display1: -6c 2c");
  player.Tap(player.Card("2c"));
  Pass(0.4f);
  player.Tap(player.Card("3c"));
  const auto getShown = [] {
    return Shown<BasicInfoBinding>("BasicInfoUI").com_Info->text_diamond->GetText();
  };
  std::vector<std::string> shown{getShown()};
  for (int frame = 0; frame < 200; ++frame) {
    Pass(0.02f);
    if (shown.back() != getShown()) shown.push_back(getShown());
  }
  const std::string earned = WriteNumber(CreditService::Instance()->GetCredit());
  EXPECT_EQ(shown, (std::vector<std::string>{"0", earned}));
}

TEST_F(GamePlayUITest, TakesBackWhatTheRocketBrought) {
  const auto goUpAndDown = [](bool isRocketOnUp, bool isRocketOnDown) {
    Data().roundScore = 1000;
    Data().prefs->rocketDuration = isRocketOnUp ? 60 : 0;
    PointsFor(StepType::Display2Foundation);
    Data().prefs->rocketDuration = isRocketOnDown ? 60 : 0;
    PointsFor(StepType::Foundation2Display);
    return Data().roundScore;
  };
  EXPECT_EQ(goUpAndDown(true, false), 1000);
  EXPECT_EQ(goUpAndDown(false, true), 1000);
}

// Up and down, with undos, with the rocket and without, at any score: the same cards are never worth more
// than they were before.
TEST_F(GamePlayUITest, NoDetourOfACardRaisesTheScore) {
  TablePlayer player;
  std::mt19937 dice(1);
  int detours = 0;
  for (int round = 0; round < 200; ++round) {
    Data().gameMode = static_cast<GameMode>(1 + round % 4);
    const bool isVip = round % 8 < 4;
    Find<InfoModel>()->GetBasic().IAP_items = {{.id = "vip", .expire_time = isVip ? 2'000'000'000 : 0}};
    player.Deal(round);
    ASSERT_TRUE(player.Wait());
    player.Lay(
        "foundation0: ac 2c; foundation1: ad 2d; display0: -5c 9s; display1: -6c 4h 3s; display2: -7c 4s;"
        "display3: -8c 3c; display4: -9c 3h; stockWaster0: 3d");
    Data().roundScore = dice() % 200;
    std::vector<SaveStepModel> way{player.world->saveSystem->TakeModel()};
    for (int i = 0; i < 12; ++i) {
      Data().prefs->rocketDuration = dice() % 2 ? 60 : 0;
      CardEntity& card = player.Card(std::array{"2c", "3c", "2d", "3d"}[dice() % 4]);
      const bool isUp = card.GetMapEntity().mapType == MapType::foundation;
      if (dice() % 4 == 0) {
        Raise(GamePlayMsg_Logic::GamePlayUIEvent_PlayUndo);
      } else {
        isUp ? player.Drag(card, *player.world->displays[dice() % 5]) : player.Tap(card);
      }
      ASSERT_TRUE(player.Wait());
      const SaveStepModel now = player.world->saveSystem->TakeModel();
      way.resize(player.world->saveSystem->GetStepCount());
      for (const SaveStepModel& before : way) {
        if (before.cards != now.cards) continue;
        ++detours;
        ASSERT_LE(now.score, before.score) << "round " << round << "\n" << player.record;
      }
      way.push_back(now);
    }
  }
  EXPECT_GT(detours, 100);
}

// As tests of the table do it, but each move scores: an undo has to bring the points back too.
TEST_F(GamePlayUITest, UndosTakeThePointsBack) {
  TablePlayer player;
  Data().gameMode = GameMode::Multi;  // time costs nothing
  for (std::uint32_t seed = 1; seed <= 20; ++seed) {
    player.Deal(seed);
    ASSERT_EQ(player.PlayRound(), "") << "seed " << seed << "\n" << player.record;
    Pass(2);
    Raise(UICtrlMsg_Logic::Ctrl_ScoreClose);
    Raise(UICtrlMsg_Logic::Ctrl_NewScoreClose);
    Raise(UICtrlMsg_Logic::Ctrl_FailClose);
    Pass(1);
  }
  EXPECT_GT(Data().prefs->max_score, 0);
}

TEST_F(GamePlayUITest, AChallengeIsPlayedUntilItIsWonOrGivenUp) {
  App::UserInfo() = UserInfo{"1"};
  TablePlayer player;
  Raise(CtrlMsg::Game_Start);
  Raise(CtrlMsg::DailyChallengeStart);
  ASSERT_EQ(Data().gameMode, GameMode::Daily);
  Raise(UICtrlMsg_Logic::UIEvent_GameOver);
  Raise(CtrlMsg::DailyChallengeStart);
  EXPECT_FALSE(IsOpen("GameRetryUI")) << "the new round isn't lost";
  Pass(1);
  Raise(UICtrlMsg_Logic::UIEvent_GameOver);
  Click(*Shown<GameRetryComponent>("GameRetryUI").btn_newTurn);
  EXPECT_EQ(Data().gameMode, GameMode::Daily) << "lost, and tried again";
  Raise(UICtrlMsg_Logic::Ctrl_GameModeOpen);
  Click(*Shown<NewGameComponent>("GameControlUI").btn_playAgain);
  EXPECT_EQ(Data().gameMode, GameMode::Daily) << "given up, and begun again";

  int closed = 0;
  GamePlayDispatcher::Instance()->AddListener(
      static_cast<std::uint32_t>(GamePlayMsg_Logic::GameControlUIEvent_GameClose),
      {this, [&](const Payload&) { ++closed; }});
  Raise(CtrlMsg::DailyChallengeStart);
  PlayerGameData::Instance()->WinRound();
  Raise(UICtrlMsg_Logic::UIEvent_GameSuceess);
  Pass(2);
  EXPECT_EQ(closed, 1);
  Click(*Shown<SettlementBinding>("GameSettleUI").btn_close);
  EXPECT_EQ(Data().gameMode, GameMode::Daily) << "won";
}

TEST_F(GamePlayUITest, AnotherRoundMayBeginInTheFrameInWhichTheTableIsMade) {
  CameraMgr::Instance()->Init();
  Raise(CtrlMsg::Game_Start);
  Raise(CtrlMsg::DailyChallengeStart);
  Pass(6);
  ASSERT_TRUE(GamePlayWorld::Get()->IsIdle());
  EXPECT_EQ(GamePlayWorld::Get()->stock->GetCount(), 24);
}

TEST_F(GamePlayUITest, ShowsWhichKindOfGameBegins) {
  TablePlayer player;
  Raise(CtrlMsg::Game_Start);
  using State = PlayInterfaceCom::GameState;
  EXPECT_EQ(Table().cont_gameState->GetPage(), State::alone);
  Data().gameMode = GameMode::Multi;
  Table().text_move->SetText("7");
  Raise(GamePlayUIModelMsg::UIEvent_Game_Close);
  EXPECT_EQ(Table().cont_gameState->GetPage(), State::versus);
  EXPECT_EQ(Table().text_move->GetText(), "0");
}

TEST_F(GamePlayUITest, NewPlayersBeginWithThePreparedDeals) {
  TablePlayer player;
  Raise(CtrlMsg::Game_Start);
  for (const int deal : {1, 2}) {
    ASSERT_TRUE(player.Wait());
    const std::vector<int>& cards = BaseVOModel<FixedPartyVO>::Instance()->GetVO(deal)->cards;
    EXPECT_EQ(player.world->stock->TopCard()->cardID, cards.front() - 1) << deal;
    EXPECT_EQ(player.world->displays[0]->TopCard()->cardID, cards.back() - 1) << deal;
    Raise(GamePlayMsg_Logic::GameControlUIEvent_Start);
  }
}

TEST_F(GamePlayUITest, RefusesTheWandWhileTheCardsAreDealtOrItWorks) {
  Add<GameMagicUICtrl>();
  TablePlayer player;
  Raise(CtrlMsg::Game_Start);
  Data().prefs->magicCount = 1;
  Click(*Table().com_magic);
  ASSERT_TRUE(player.Wait());
  Pass(3);
  EXPECT_EQ(Data().prefs->magicCount, 1);
  ClickTwice(*Table().com_magic);
  Pass(3);
  EXPECT_EQ(Data().prefs->magicCount, 0);
  EXPECT_FALSE(IsOpen("GameMagicUI"));
}

TEST_F(GamePlayUITest, ForgetsAWishWhenThePlayerGoesOnToAnotherScreen) {
  Add<GameRocketUICtrl>();
  TablePlayer player;
  Raise(CtrlMsg::Game_Start);
  Click(*Table().com_rocket);
  Raise(UICtrlMsg_Logic::Ctrl_GameModeOpen);
  Pass(5);
  EXPECT_FALSE(IsOpen("GameRocketUI"));
  Click(*Shown<NewGameComponent>("GameControlUI").btn_close);
  Pass(1);
  EXPECT_FALSE(IsOpen("GameRocketUI"));
  Click(*Table().com_rocket);
  EXPECT_TRUE(IsOpen("GameRocketUI"));
}

TEST_F(GamePlayUITest, AsksBeforeARoundIsGivenUp) {
  TablePlayer player;
  Raise(CtrlMsg::Game_Start);
  ASSERT_TRUE(player.Wait());
  player.TapStock();
  ASSERT_TRUE(player.Wait());
  Raise(UICtrlMsg_Logic::Ctrl_GameModeOpen);
  Click(*Shown<NewGameComponent>("GameControlUI").btn_playAgain);
  EXPECT_EQ(Data().roundMoves, 1);
  SayYes();
  EXPECT_EQ(Data().roundMoves, 0);
  Pass(1);
  EXPECT_FALSE(IsOpen("GameControlUI"));
}

TEST_F(GamePlayUITest, TheEndOfARoundWaitsUntilTheTableIsSeen) {
  TablePlayer player;
  Raise(CtrlMsg::Game_Start);
  ASSERT_TRUE(player.Wait());
  Data().roundMoves = 1;
  player.world->saveSystem->CollectAndWin();
  Raise(UICtrlMsg_Logic::Ctrl_GameModeOpen);
  Pass(10);
  EXPECT_FALSE(IsOpen("GameSettleUI"));
  Raise(CtrlMsg::DailyChallengeStart);
  Click(*Shown<NewGameComponent>("GameControlUI").btn_playAgain);
  Pass(0.1f);
  EXPECT_FALSE(IsOpen("GameSettleUI")) << "the menu is still on its way out";
  Pass(1);
  EXPECT_TRUE(IsOpen("GameSettleUI")) << "it isn't lost to a new deal";
  Raise(CtrlMsg::DailyChallengeStart);
  Pass(1);
  EXPECT_FALSE(IsOpen("GameSettleUI")) << "a round that begins elsewhere leaves them behind";
}

TEST_F(GamePlayUITest, WhoLeavesWhileTheLastCardsComeInHasWonWithThem) {
  TablePlayer player;
  Raise(CtrlMsg::Game_Start);
  ASSERT_TRUE(player.Wait());
  TurnUpLastCard(player);
  Pass(1);
  const int before = Data().roundScore;
  Raise(AppMsg::App_Pause_True, true);
  EXPECT_TRUE(player.isWon);
  for (const auto& foundation : player.world->foundations) EXPECT_EQ(foundation->GetCount(), 13);
  EXPECT_EQ(player.FindFault(), "") << "they lie there";
  EXPECT_GT(Data().roundScore, before);
  EXPECT_EQ(Data().prefs->max_score, Data().roundScore);
  EXPECT_GT(Data().prefs->statistic.fewestMoves, 0);
}

TEST_F(GamePlayUITest, WhoLeavesWhileTheWinningCardFliesHasWonBeforeTheirRecordIsStored) {
  int won = 0;
  const auto store = [&] { won = Data().prefs->statistic.wonCount; };
  AppDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(AppMsg::App_Pause_True), {this, store});
  TablePlayer player;
  Raise(CtrlMsg::Game_Start);
  ASSERT_TRUE(player.Wait());
  TurnUpLastCard(player);
  Raise(AppMsg::App_Pause_True, true);
  EXPECT_TRUE(player.isWon);
  EXPECT_EQ(won, 1);
  EXPECT_EQ(player.FindFault(), "");
}

TEST_F(GamePlayUITest, AWonRoundCountsFromItsLastCardOnWhateverIsChosenMeanwhile) {
  TablePlayer player;
  Raise(CtrlMsg::Game_Start);
  ASSERT_TRUE(player.Wait());
  DailyChallengeModel& challenges = *Find<DailyChallengeModel>();
  auto& records = Data().prefs->daily_challenge;
  records["20260304"] = records["20260305"] = {.challengeId = 1, .param = 2, .coefficientId = 1};
  challenges.Play("20260304");
  Raise(CtrlMsg::DailyChallengeStart);
  ASSERT_TRUE(player.Wait());
  Data().roundMoves = 1;
  EXPECT_EQ(Data().GetRoundState(), RoundState::Played);
  player.world->saveSystem->CollectAndWin();
  Pass(0.5f);
  EXPECT_EQ(Data().GetRoundState(), RoundState::Won);
  EXPECT_EQ(Data().prefs->statistic.wonCount, 1);
  EXPECT_EQ(challenges.GetMissingWins("20260304"), 1);
  // The calendar's and then the home screen's "Play".
  challenges.Play("20260305");
  Raise(CtrlMsg::DailyChallengeStart);
  EXPECT_EQ(challenges.GetMissingWins("20260305"), 2);
  Data().StartRound(GameMode::ThirCards);
  Pass(10);
  ASSERT_TRUE(player.isWon);
  EXPECT_EQ(Data().GetRoundState(), RoundState::Over);
  EXPECT_EQ(Data().prefs->statistic.wonCount, 1);
  Click(*Shown<SettlementBinding>("GameSettleUI").btn_close);
  EXPECT_EQ(Data().gameMode, GameMode::ThirCards) << "what was chosen follows the results";
  EXPECT_EQ(Data().GetRoundState(), RoundState::Dealt);
}

TEST_F(GamePlayUITest, TheLastCardsComeInOnceTheTableIsSeen) {
  TablePlayer player;
  Raise(CtrlMsg::Game_Start);
  ASSERT_TRUE(player.Wait());
  TurnUpLastCard(player);
  Raise(UICtrlMsg_Logic::Ctrl_GameModeOpen);
  Pass(5);
  EXPECT_EQ(player.world->stock->GetCount(), 24);
  Click(*Shown<NewGameComponent>("GameControlUI").btn_close);
  Pass(10);
  EXPECT_TRUE(player.isWon);
}

TEST_F(GamePlayUITest, ALostRoundIsToldWhenNothingElseIsOpen) {
  TablePlayer player;
  Raise(CtrlMsg::Game_Start);
  ASSERT_TRUE(player.Wait());
  const auto lay = [&] {
    player.Lay(
        "display0: -ac -4d 2c; display1: -ad -4h 2d; display2: -ah -4c 2h; display3: -as -4s 2s;"
        "display4: 5c; display5: 5s; display6: 5d");
    player.world->saveSystem->deadEnd.Forget();
    player.isLost = false;
  };
  const auto turn = [&] {
    player.TapStock();
    while (player.world->GetRoundType() != RoundType::Peace) Engine::Get().Step(0.016f);
  };
  int turns = 0;
  for (lay(); !player.isLost; ++turns) {
    turn();
    Pass(1);
  }
  Click(*Shown<GameRetryComponent>("GameRetryUI").btn_back);
  Pass(1);

  lay();
  for (int i = 0; i < turns; ++i) turn();
  for (int dialog = 0; dialog < 2; ++dialog) {
    Raise(UICtrlMsg_Logic::Ctrl_GameModeOpen);
    Pass(5);
    Click(*Shown<NewGameComponent>("GameControlUI").btn_close);
    Pass(0.3f);
    EXPECT_FALSE(player.isLost) << "the next dialog may follow at once";
  }
  Pass(1);
  EXPECT_TRUE(player.isLost);
}

TEST_F(GamePlayUITest, TakesPointsForTimeOnceTheFirstMoveIsMade) {
  Data().roundScore = 25;
  const auto pass = [](int seconds) {
    for (int i = 0; i < seconds; ++i) Model().TickSecond();
    return Data().roundScore;
  };
  EXPECT_EQ(pass(10), 25);
  Model().AddMoves(1);
  EXPECT_EQ(pass(4), 25);
  EXPECT_EQ(pass(1), 15);
  EXPECT_EQ(pass(10), 0);
  EXPECT_EQ(Data().roundTime, 15);
}

TEST_F(GamePlayUITest, StopsTheClockAndTheRainWhileAnotherScreenLiesOverTheTable) {
  TablePlayer player;
  Data().prefs->rocketDuration = 600;
  const auto rains = [&] {
    const SceneObject* rain = player.world->GetObject().Find("coinRain");
    return rain && !rain->Get<ParticleRenderer>()->isPaused;
  };
  Raise(CtrlMsg::Game_Start);
  Model().AddMoves(1);
  Pass(3);
  EXPECT_NEAR(Data().roundTime, 3, 1);
  EXPECT_TRUE(rains());
  Raise(UICtrlMsg_Logic::UIEvent_GameOver);
  const int before = Data().roundTime;
  Pass(10);
  EXPECT_EQ(Data().roundTime, before);
  EXPECT_FALSE(rains());
  Click(*Shown<GameRetryComponent>("GameRetryUI").btn_back);
  Pass(3);
  EXPECT_GT(Data().roundTime, before);
  EXPECT_TRUE(rains());
  Celebrations::Fly(RewardAniType::diamond, 5);
  Pass(0.3f);
  EXPECT_TRUE(IsOpen("RewardTransitionUI"));
  EXPECT_TRUE(rains()) << "the table is in full sight";
  Pass(3);
  Data().prefs->rocketDuration = 0;
  Pass(1);
  EXPECT_TRUE(rains()) << "the last coins fall on";
  Pass(6);
  EXPECT_FALSE(rains());
}

TEST_F(GamePlayUITest, RewardsEveryFourthMoveOfACombo) {
  TablePlayer player;
  Raise(CtrlMsg::Game_Start);
  const auto move = [](int times) {
    while (times-- > 0) PointsFor(StepType::Waste2Display);
  };
  move(4);
  EXPECT_EQ(Table().text_number2->GetText(), "×4");
  EXPECT_EQ(Data().prefs->life["All_Time_N_COMBO"], 3);
  EXPECT_EQ(Data().prefs->comboDiamondLimit, 0);  // nobody pays yet

  Add<DiamondRewardUICtrl>();
  const auto isRewarded = [] { return RoundOffers::Has(RoundOffer::combo); };
  Pass(CommonVOStatic::Get().comboCoolTime + 1);
  move(3);
  Pass(11);
  EXPECT_FALSE(Table().gp_combo->IsVisible());
  move(3);
  EXPECT_FALSE(isRewarded());
  move(5);
  EXPECT_TRUE(isRewarded());
  EXPECT_EQ(Data().prefs->comboDiamondLimit, 1);
}

TEST_F(GamePlayUITest, CountsUndosOnlyWhenTheyTakeSomethingBack) {
  auto& host = dynamic_cast<DesktopHost&>(Host::Current());
  TablePlayer player;
  Raise(CtrlMsg::Game_Start);
  ASSERT_TRUE(player.Wait());
  // Pressed while the card still moves, the button does its work when it lies.
  const auto undo = [&] {
    Click(*Table().btn_undo);
    Pass(0.5f);
    ASSERT_TRUE(player.Wait());
  };
  undo();
  EXPECT_EQ(Data().prefs->undoCount, 0);
  player.TapStock();
  undo();  // the free one
  EXPECT_EQ(player.world->stock->GetCount(), 24);
  EXPECT_EQ(Data().prefs->undoCount, 1);
  player.TapStock();
  ASSERT_TRUE(player.Wait());
  Find<GameUndoUICtrl>()->MakeUndo();  // for a video that is proved when the player has gone on
  Pass(1);
  EXPECT_EQ(player.world->stock->GetCount(), 23);
  undo();
  EXPECT_EQ(player.world->stock->GetCount(), 24) << "free, for that video";

  for (int i = 1; i < CommonVOStatic::Get().undoCountLimit; ++i) {
    player.TapStock();
    undo();
    host.Play("video=closed");
    Click(*Shown<GameUndoComponent>("GameUndoUI").btn_free);
    Pass(1);
    EXPECT_EQ(player.world->stock->GetCount(), 23);
    host.Play("video=watched");
    Click(*Shown<GameUndoComponent>("GameUndoUI").btn_free);
    Pass(1);
    EXPECT_EQ(player.world->stock->GetCount(), 24) << "paid undo " << i;
  }
  player.TapStock();
  undo();
  const GameUndoComponent& dialog = Shown<GameUndoComponent>("GameUndoUI");
  EXPECT_FALSE(dialog.btn_free->IsShown());
  EXPECT_TRUE(dialog.text_cd->IsShown());
  DateTimeMgr::SetServerCurrTimestamp(Data().prefs->undoDuration + 1);
  Data().Init();
  Pass(1.1f);
  host.Play("video=closed");
  Click(*dialog.btn_free);
  Pass(1);
  EXPECT_EQ(player.world->stock->GetCount(), 24) << "free again, without a video";
}

TEST_F(GamePlayUITest, APalmBesideADraggedCardPressesNothing) {
  TablePlayer player;
  Raise(CtrlMsg::Game_Start);
  ASSERT_TRUE(player.Wait());
  player.Lay("display0: -5c th; display1: -6c 9s; display2: td");
  PointerSystem& pointers = PointerSystem::Get();
  const UiObject& button = *Table().btn_games;
  const Vec2 palm = button.ToDisplay(button.GetSize() * 0.5f);
  const auto where = [&](const char* name) {
    return CameraMgr::Instance()->mainCamera->WorldToDisplay(player.Card(name).GetObject().GetPosition());
  };
  const auto drag = [&](const char* to, bool isPalmFirst) {
    if (isPalmFirst) pointers.Press(1, palm);
    pointers.Press(0, where("9s"));
    pointers.Move(0, where(to));
    if (!isPalmFirst) pointers.Press(1, palm);
    pointers.Release(0, where(to));
    pointers.Release(1, palm);
    Pass(1);
    EXPECT_EQ(&player.Card("9s").GetMapEntity(), &player.Card(to).GetMapEntity());
    EXPECT_FALSE(IsOpen("GameControlUI"));
  };
  drag("th", true);
  drag("td", false);
  pointers.Press(1, palm);
  pointers.Release(1, palm);
  EXPECT_TRUE(IsOpen("GameControlUI"));
}

TEST_F(GamePlayUITest, OffersAnotherTryUnlessItWasPutOff) {
  TablePlayer player;
  Raise(CtrlMsg::Game_Start);
  Model().AddMoves(1);
  const auto lose = [] {
    Raise(UICtrlMsg_Logic::UIEvent_GameOver);
    return IsOpen("GameRetryUI");
  };
  ASSERT_TRUE(lose());
  Pass(0.1f);
  const GameRetryComponent& offer = Shown<GameRetryComponent>("GameRetryUI");
  const Vec2 place = offer.btn_newTurn->ToDisplay(offer.btn_newTurn->GetSize() * 0.5f);
  PointerSystem::Get().Press(0, place);
  PointerSystem::Get().Release(0, place);
  ASSERT_TRUE(IsOpen("GameRetryUI")) << "the tap was meant for a card";
  Raise(AppMsg::KeyCode_Escape);
  for (int i = 0; i < 119; ++i) Model().TickSecond();
  EXPECT_FALSE(lose());
  Model().TickSecond();
  EXPECT_TRUE(lose());
}

TEST_F(GamePlayUITest, EveryMilestoneEndsAQuarterOfTheBar) {
  EXPECT_EQ(LongTermProgress::GetShare(), 0);
  for (const LongTermRewardVO& step : BaseVOModel<LongTermRewardVO>::Instance()->GetList()) {
    Data().prefs->winTime = step.winTimes;
    EXPECT_FLOAT_EQ(LongTermProgress::GetShare(), static_cast<float>(step.index % 4 + 1) / 4);
    EXPECT_EQ(LongTermProgress::GetWinCounts()[step.index % 4], step.winTimes);
    ASSERT_TRUE(LongTermProgress::IsLongTermStepReached());
    LongTermProgress::ClaimLongTermStep();
    EXPECT_FALSE(LongTermProgress::IsLongTermStepReached());
  }
  EXPECT_EQ(LongTermProgress::CurrentLongTermStep(), nullptr);
  // Paid in any order, they take nothing from others.
  std::ranges::reverse(Data().prefs->promises);
  while (!Data().prefs->promises.empty()) {
    Promises::Pay(Data().prefs->promises.front(),
                  {this, [](const RewardOffer& offer) { GpCardCtrl::FetchReward(offer, {}); }});
  }
  EXPECT_EQ(Outbox::Instance()->GetWaiting("C2S_update_spec_coin").size(),
            BaseVOModel<LongTermRewardVO>::Instance()->GetList().size());
}

}  // namespace
}  // namespace velomir
