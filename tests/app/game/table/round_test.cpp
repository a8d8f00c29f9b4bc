#include <gtest/gtest.h>

#include <filesystem>

#include "app/game/table/table_player.h"
#include "engine/files/files.h"

namespace velomir {
namespace {

TEST(RoundTest, AThousandRoundsStayLegalAndCanBeTakenBack) {
  TablePlayer player;
  for (std::uint32_t seed = 1; seed <= 1000; ++seed) {
    player.Deal(seed);
    ASSERT_EQ(player.PlayRound(), "") << "seed " << seed << "\n" << player.record;
  }
}

// Rounds that once went wrong, as the log of a development build has them.
TEST(RoundTest, RecordedRoundsCanBePlayedAgain) {
  for (const auto& file : std::filesystem::directory_iterator(VELOMIR_SOURCE "/tests/app/game/table/rounds")) {
    TablePlayer player;
    ASSERT_TRUE(player.Wait());
    EXPECT_TRUE(player.Replay(ReadFile(file.path().string()).value())) << file.path() << player.record;
    EXPECT_EQ(player.FindFault(), "") << file.path();
  }
}

}  // namespace
}  // namespace velomir
