#include "app/game/round/round_results.h"

#include "app/session/player_game_data.h"
#include "app/support/screen_test.h"

namespace velomir {
namespace {

struct RoundResultsTest : ScreenTest {
  static void EndRound(GameMode mode, bool isWon, int score, int time, int moves) {
    PlayerGameData& data = *PlayerGameData::Instance();
    data.gameMode = mode;
    data.roundScore = score;
    data.roundTime = time;
    data.roundMoves = moves;
    RoundResults::RecordRoundResult(isWon);
  }
};

TEST_F(RoundResultsTest, KeepsStatisticsOfEachModeAndTheBestRounds) {
  EndRound(GameMode::Common, false, 500, 20, 10);
  EndRound(GameMode::Common, true, 2300, 200, 120);
  EndRound(GameMode::Daily, true, 1000, 240, 100);
  EndRound(GameMode::ThirCards, true, 2200, 300, 150);
  EXPECT_EQ(prefs.statistic, (RoundStatistics{2, 1, 3, 2.f / 3, 200, 100}));
  EXPECT_EQ(prefs.exStatistic, (RoundStatistics{1, 0, 1, 1, 300, 150}));
  EXPECT_EQ(prefs.max_score, 2300);
  using Counters = std::map<std::string, int>;
  const Counters expected{{"Reach_Top_Score_N", 2300},
                          {"Score_Reach_2200_Points_N_Times", 1},
                          {"Top_Score_Reaches_N", 2300},
                          {"Win_N_Times_in_Common_Mode", 2}};
  EXPECT_EQ(prefs.life, expected);
  EXPECT_EQ(prefs.daily, expected);
}

}  // namespace
}  // namespace velomir
