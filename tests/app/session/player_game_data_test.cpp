#include "app/session/player_game_data.h"

#include <gtest/gtest.h>

#include "app/base/events/settings.h"
#include "app/config/constant_tables.h"
#include "app/support/played_game.h"
#include "framework/core/module_mgr.h"

namespace velomir {
namespace {

struct PlayerGameDataTest : testing::Test {
  PlayedServer server;
  PlayedGame game{server.Url()};

  void SetUp() override {
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
  }
  static void EndRound(GameMode mode, bool isWon, int score, int time, int moves) {
    PlayerGameData& data = *PlayerGameData::Instance();
    data.gameMode = mode;
    data.roundScore = score;
    data.roundTime = time;
    data.roundMoves = moves;
    data.RecordRoundResult(isWon);
  }
};

TEST_F(PlayerGameDataTest, KeepsStatisticsOfEachModeAndTheBestRounds) {
  EndRound(GameMode::Common, false, 500, 20, 10);
  EndRound(GameMode::Common, true, 2300, 200, 120);
  EndRound(GameMode::Daily, true, 1000, 240, 100);
  EndRound(GameMode::ThirCards, true, 2200, 300, 150);
  const Preferences& prefs = *PreferencesMgr::Instance();
  EXPECT_EQ(prefs.statistic, (RoundStatistics{2, 1, 3, 2.f / 3, 200, 100}));
  EXPECT_EQ(prefs.exStatistic, (RoundStatistics{1, 0, 1, 1, 300, 150}));
  EXPECT_EQ(prefs.max_score, 2300);
  using Counters = std::map<std::string, int>;
  const Counters expected{
      {"Reach_Top_Score_N", 2300}, {"Score_Reach_2200_Points_N_Times", 1}, {"Win_N_Times_in_Common_Mode", 2}};
  EXPECT_EQ(prefs.life, expected);
  EXPECT_EQ(prefs.daily, expected);
}

TEST_F(PlayerGameDataTest, LimitsUndosSpinsAndTheRocket) {
  PlayerGameData& data = *PlayerGameData::Instance();
  const CommonVOStatic& common = CommonVOStatic::Get();
  for (int i = 1; i < common.undoCountLimit; ++i) data.CountUndo();
  EXPECT_EQ(data.prefs->undoDuration, 0);
  data.CountUndo();
  EXPECT_GT(data.prefs->undoDuration, 0);
  EXPECT_EQ(data.prefs->undoCount, 0);

  for (int i = 1; i < common.spinCountLimit; ++i) data.CountSpin();
  EXPECT_EQ(data.prefs->spinColdStamp, 0);
  data.CountSpin();
  EXPECT_GT(data.prefs->spinColdStamp, 0);

  data.AddRocketTime(0);
  EXPECT_EQ(data.prefs->rocketDuration, common.rocketTime);
  for (int i = 0; i < 1000; ++i) data.AddRocketTime(0);
  EXPECT_EQ(data.prefs->rocketDuration, common.rocketTimeLimit * 60);
  // It burns only while nothing lies over the table.
  const auto burn = [&] {
    data.prefs->rocketDuration = common.rocketTimeLimit * 60;
    game.Play(3.1f);
    return common.rocketTimeLimit * 60 - data.prefs->rocketDuration;
  };
  game.Play(5);
  EXPECT_EQ(burn(), 0) << "behind the rules";
  Raise(UICtrlMsg_Logic::Ctrl_RulesClose);
  game.CloseGreetings();
  EXPECT_EQ(burn(), 3);
}

}  // namespace
}  // namespace velomir
