#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "app/game/table/hint_system.h"
#include "app/game/table/table_player.h"
#include "app/session/player_game_data.h"
#include "app/support/load_tables.h"
#include "engine/files/files.h"
#include "engine/frame/engine.h"
#include "places/places.h"

namespace velomir {
namespace {

struct RoundTest : testing::Test {
  RoundTest() { LoadTables(); }
};

TEST_F(RoundTest, AThousandRoundsStayLegalAndCanBeTakenBack) {
  TablePlayer player;
  for (std::uint32_t seed = 1; seed <= 1000; ++seed) {
    player.Deal(seed);
    ASSERT_EQ(player.PlayRound(), "") << "seed " << seed << "\n" << player.record;
  }
}

TEST_F(RoundTest, EveryTapCountsAtFourASecond) {
  TablePlayer player;
  const GamePlayWorld& world = *player.world;
  for (std::uint32_t seed = 1; seed <= 50; ++seed) {
    player.Deal(seed);
    ASSERT_TRUE(player.Wait());
    Ref<CardEntity> last;
    for (int taps = 1; taps <= 200; ++taps) {
      const auto moves = world.hintSystem->BuildHints(HintType::hint);
      const auto next = std::ranges::find_if(moves, [&](const auto& move) { return move.card != last; });
      last = next == moves.end() ? nullptr : next->card;
      if (!last && world.stock->IsEmpty() && world.stockWaster->IsEmpty()) break;
      last ? player.Tap(*last) : player.TapStock();
      for (int frame = 0; frame < 15; ++frame) Engine::Get().Step(1 / 60.f);
      if (player.IsOver() || world.GetRoundType() == RoundType::Complete) break;
      ASSERT_EQ(world.saveSystem->GetStepCount(), taps) << "seed " << seed << "\n" << player.record;
    }
  }
}

TEST_F(RoundTest, HintsLeadToTheEndAndALossIsToldAtOnce) {
  TablePlayer player;
  for (const GameMode mode : {GameMode::Common, GameMode::ThirCards}) {
    PlayerGameData::Instance()->gameMode = mode;
    for (std::uint32_t seed = 1; seed <= 100; ++seed) {
      player.Deal(seed);
      const auto seconds = player.FollowHints();
      ASSERT_TRUE(seconds) << "seed " << seed << "\n" << player.record;
      if (player.isLost) {
        ASSERT_LT(*seconds, 10) << "seed " << seed << "\n" << player.record;
      }
    }
  }
}

// Rounds that once went wrong, as the log of a development build has them. Some must end as lost.
TEST_F(RoundTest, RecordedRoundsCanBePlayedAgain) {
  for (const auto& file : std::filesystem::directory_iterator(InSource("tests/app/game/table/rounds"))) {
    TablePlayer player;
    ASSERT_TRUE(player.Wait());
    EXPECT_TRUE(player.Replay(ReadFile(file.path().string()).value())) << file.path() << player.record;
    for (int i = 0; i < 100; ++i) Engine::Get().Step(0.016f);  // the search takes its time
    EXPECT_EQ(player.FindFault(), "") << file.path();
    EXPECT_EQ(player.isLost, file.path().stem().string().starts_with("lost")) << file.path();
  }
}

}  // namespace
}  // namespace velomir
