#include <gmock/gmock.h>

#include <algorithm>

#include "app/game/table/game_play_world.h"
#include "app/session/player_game_data.h"
#include "app/support/played_game.h"
#include "engine/time/time.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

// No faster than the server can answer.
void Wait(PlayedGame& game, float seconds) {
  const auto end = Time::Get().now + seconds;
  game.PlayUntil([=] { return Time::Get().now >= end; });
}

// Starts the game and sends away whatever comes, until the cards are the player's.
std::vector<std::string> Start(PlayedGame& game) {
  game.Start();
  EXPECT_TRUE(game.PlayUntilStarted());
  std::vector<std::string> greetings;
  for (float quiet = 0; quiet < 5; quiet += 0.5f) {
    Wait(game, 0.5f);
    if (!GamePlayWorld::Get()->IsIdle()) quiet = 0;
    const BaseUI* front = UIMgr::Instance()->GetFrontDialog();
    if (!front) continue;
    quiet = 0;
    if (!front->GetCloseButton()) continue;                        // diamonds that fly
    if (front->GetOpenedInFrame() == Time::Get().frame) continue;  // nobody has seen it yet
    greetings.push_back(front->uiName);
    if (greetings.size() > 10) break;
    Raise(AppMsg::KeyCode_Escape);
  }
  EXPECT_FALSE(GamePlayWorld::IsCovered());
  EXPECT_EQ(PlayerGameData::Instance()->GetRoundState(), RoundState::Dealt);
  PreferencesMgr::Instance()->ImmediatelySendSave();  // the player puts the phone away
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

// Whatever waits, the cards are two taps away. What was decided meanwhile is told once.
TEST(FirstMinutes, ADayBeginsWithTwoPopUpsAtMost) {
  PlayedServer server;
  PlayedGame game(server.Url());
  Start(game);
  ASSERT_TRUE(game.TellAge());
  server.Do([](server::Game& game) {
    game.database.Run(
        "INSERT INTO orders (player, time, day, kind, price, amount, currency, country, email) "
        "VALUES (1, 1, 1, 'cash', 10000, 1, 'USD', 'US', 'ann@example.com')");
    game.database.Run("UPDATE orders SET status = -2, reason = 'PayPal knows no such account.'");
    game.database.Run(
        "INSERT INTO prizes (draw, player, place, type, value, tickets, time) VALUES (1, 1, 3, 2, 300, 1, "
        "1)");
    game.clock.shift += 2 * 86'400;
  });
  std::vector<std::string> told;
  for (int start = 0; start < 3; ++start) {
    game.Kill();
    const auto greetings = Start(game);
    EXPECT_LE(greetings.size(), 2u) << start;
    told.insert(told.end(), greetings.begin(), greetings.end());
  }
  for (const char* once : {"AffirmUI", "RaffleRewardPopUI"}) {
    EXPECT_EQ(std::ranges::count(told, once), 1) << once;
  }
  EXPECT_THAT(told, Contains("SignInUI"));
}

}  // namespace
}  // namespace velomir
