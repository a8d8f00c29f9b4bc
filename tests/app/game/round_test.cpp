#include <gtest/gtest.h>

#include "app/boot/events.h"
#include "app/game/table_player.h"
#include "app/game/undo_system.h"

namespace velomir {
namespace {

int won = 0, lost = 0;

// Plays to the end of a round or 500 steps, and undoes some on the way.
void PlayRound(std::uint32_t seed) {
  SCOPED_TRACE("seed " + std::to_string(seed));
  TablePlayer player(seed);
  for (int step = 0; step < 500 && !player.isWon && !player.isLost; ++step) {
    ASSERT_TRUE(player.Wait()) << "stuck before step " << step;
    if (player.isWon || player.isLost) break;
    ASSERT_EQ(player.FindFault(), "") << "before step " << step;
    const SaveSystem& saves = *player.world->saveSystem;
    const SaveStepModel before = saves.TakeModel();
    const int steps = saves.GetStepCount();
    player.PlayOn();
    if (step % 10 != 0) continue;
    ASSERT_TRUE(player.Wait());
    if (player.isWon || player.isLost || saves.GetStepCount() <= steps) continue;
    Raise(GamePlayMsg_Logic::GamePlayUIEvent_PlayUndo);
    ASSERT_TRUE(player.Wait());
    ASSERT_EQ(player.FindFault(), "") << "after taking back step " << step;
    ASSERT_TRUE(saves.TakeModel() == before) << "undo of step " << step;
  }
  won += player.isWon;
  lost += player.isLost;
}

TEST(RoundTest, RandomRoundsStayLegalAndCanBeTakenBack) {
  for (std::uint32_t seed = 1; seed <= 1000; ++seed) {
    PlayRound(seed);
    if (testing::Test::HasFatalFailure()) return;
  }
  std::printf("%d won, %d lost\n", won, lost);
}

}  // namespace
}  // namespace velomir
