#include <gtest/gtest.h>

#include <filesystem>

#include "app/boot/events.h"
#include "app/game/table_player.h"
#include "engine/files/files.h"

namespace velomir {
namespace {

// Plays to the end of a round or 500 steps, and takes some of them back on the way.
void PlayRound(std::uint32_t seed) {
  TablePlayer player(seed);
  SCOPED_TRACE("seed " + std::to_string(seed));
  const SaveSystem& saves = *player.world->saveSystem;
  const auto undoAndCompare = [&](const SaveStepModel& before) {
    Raise(GamePlayMsg_Logic::GamePlayUIEvent_PlayUndo);
    ASSERT_TRUE(player.Wait()) << player.record;
    ASSERT_EQ(player.FindFault(), "") << player.record;
    ASSERT_TRUE(saves.TakeModel() == before) << player.record;
  };
  for (int step = 0; step < 500 && !player.IsOver(); ++step) {
    ASSERT_TRUE(player.Wait()) << "the table is stuck\n" << player.record;
    if (player.IsOver()) break;
    ASSERT_EQ(player.FindFault(), "") << player.record;
    const SaveStepModel before = saves.TakeModel();
    const int steps = saves.GetStepCount();
    player.PlayOn();
    if (step % 10 != 0) continue;
    ASSERT_TRUE(player.Wait()) << player.record;
    if (!player.IsOver() && saves.GetStepCount() > steps) undoAndCompare(before);
  }
}

TEST(RoundTest, AThousandRoundsStayLegalAndCanBeTakenBack) {
  for (std::uint32_t seed = 1; seed <= 1000 && !HasFatalFailure(); ++seed) PlayRound(seed);
}

// Rounds that once went wrong, as the log of a development build has them.
TEST(RoundTest, RecordedRoundsCanBePlayedAgain) {
  for (const auto& file : std::filesystem::directory_iterator(VELOMIR_SOURCE "/tests/app/game/rounds")) {
    TablePlayer player;
    ASSERT_TRUE(player.Wait());
    EXPECT_TRUE(player.Replay(ReadFile(file.path().string()).value())) << file.path() << player.record;
    EXPECT_EQ(player.FindFault(), "") << file.path();
  }
}

}  // namespace
}  // namespace velomir
