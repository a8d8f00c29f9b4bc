#include <gtest/gtest.h>

#include "test_game.h"

namespace velomir::server {
namespace {

// The sentences that come with heartbeats over some seconds.
std::vector<std::string> Listen(TestPlayer& player, TestGame& test, int seconds) {
  std::vector<std::string> heard;
  for (; seconds > 0; seconds -= 6) {
    for (const Json& answer : player.Send("C2S_heartbeat"))
      if (answer["type"] == "S2C_broadcast") heard.push_back(answer["data"]["msg"]["def"]);
    test.game.clock.shift += 6;
  }
  return heard;
}

TEST(News, TellsOthersWhoHasCheckedIn) {
  TestGame test;
  TestPlayer ann(test), ben(test), stranger(test);
  ann.WatchVideos(1);
  ann.Send("C2S_set_personal", {{"nick", "Ann<b>\n"}});
  ann.Send("C2S_daily_check_in");
  ann.Send("C2S_daily_check_in");
  stranger.Send("C2S_set_personal", {{"nick", "CALL 555 0100"}});
  stranger.Send("C2S_daily_check_in");
  EXPECT_EQ(Listen(ben, test, 60), std::vector<std::string>{"Check In/Annb"});
  EXPECT_EQ(Listen(ann, test, 60), std::vector<std::string>());
  TestPlayer late(test);
  EXPECT_EQ(Listen(late, test, 60), std::vector<std::string>()) << "no news any more";
}

TEST(News, ComesAFewTimesAMinuteHoweverMuchHappens) {
  TestGame test;
  TestPlayer ann(test);
  size_t heard = 0;
  for (int second = 0; second < 60; second += 6) {
    for (int i = 0; i < 20; ++i) {
      TestPlayer player(test);
      player.WatchVideos(1);
      player.Send("C2S_daily_check_in");
    }
    heard += Listen(ann, test, 6).size();
  }
  EXPECT_EQ(heard, 3u);
}

}  // namespace
}  // namespace velomir::server
