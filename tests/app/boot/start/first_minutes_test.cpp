#include <gmock/gmock.h>

#include "app/game/table/game_play_world.h"
#include "app/session/player_game_data.h"
#include "app/support/played_game.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

// Starts the game and sends away whatever comes, until the cards are the player's.
std::vector<std::string> Start(PlayedGame& game) {
  game.Start();
  EXPECT_TRUE(game.PlayUntilStarted());
  std::vector<std::string> greetings;
  for (float quiet = 0; quiet < 5; quiet += 0.5f) {
    game.Play(0.5f);
    if (!GamePlayWorld::Get()->IsIdle()) quiet = 0;
    const BaseUI* front = UIMgr::Instance()->GetFrontDialog();
    if (!front) continue;
    quiet = 0;
    greetings.push_back(front->uiName);
    if (greetings.size() > 10) break;
    Raise(AppMsg::KeyCode_Escape);
  }
  EXPECT_FALSE(GamePlayWorld::IsCovered());
  EXPECT_EQ(PlayerGameData::Instance()->GetRoundState(), RoundState::Dealt);
  PreferencesMgr::Instance()->Flush();  // the player puts the phone away
  return greetings;
}

TEST(FirstMinutes, ANewPlayerIsAskedAboutPrivacyAndToldTheRules) {
  PlayedServer server;
  PlayedGame game(server.Url());
  EXPECT_THAT(Start(game), ElementsAre("PrivacyNoticePrefab", "RulesUI"));
  for (const int days : {1, 7}) {
    server.Do([=](server::Game& game) { game.clock.shift += days * 86'400; });
    game.Kill();
    EXPECT_THAT(Start(game), Not(Contains("PrivacyNoticePrefab"))) << days;
  }
}

}  // namespace
}  // namespace velomir
