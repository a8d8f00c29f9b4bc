#include "server/videos.h"

#include <gtest/gtest.h>

#include "test_game.h"

namespace velomir::server {
namespace {

TEST(Videos, CountOnceAndOnlyWithTheirProof) {
  TestGame test;
  TestPlayer ann(test), bob(test);
  EXPECT_EQ(ann.WatchVideo("1", "another key")["err"], "Video_Unproved");
  EXPECT_NE(ann.WatchVideo("")["err"], nullptr);
  for (int i = 0; i < 2; ++i) EXPECT_EQ(ann.WatchVideo("1")["data"]["allVideo"], 1);
  EXPECT_EQ(bob.WatchVideo("1")["data"]["allVideo"], 0);
  test.game.signInKey = "";
  EXPECT_NE(ann.WatchVideo("2", "")["err"], nullptr) << "a server without a key believes nobody";
}

// Whoever reads a receipt on its way, or in a file, gets nothing for it.
TEST(Videos, CountForThePlayerWhoWatchedThem) {
  TestGame test;
  TestPlayer ann(test), bob(test), account(test);
  const auto tell = [](TestPlayer& teller, const std::string& id, const TestPlayer& watcher) {
    return teller.Ask("C2S_video_watched",
                      {{"id", id}, {"proof", Sign("key", "video:" + watcher.uid + ":" + id)}})["err"];
  };
  EXPECT_NE(tell(bob, "1", ann), nullptr);
  EXPECT_EQ(tell(ann, "1", ann), nullptr);

  const auto signIn = [](TestPlayer& player) {
    player.Ask("C2S_sign_in",
               {{"type", "google"}, {"join", true}, {"id", "ann"}, {"token", Sign("key", "google:ann")}});
    player.LogIn();
  };
  signIn(account);
  signIn(ann);
  EXPECT_EQ(tell(ann, "2", ann), nullptr) << "watched as a guest";
  EXPECT_EQ(tell(ann, "3", account), nullptr) << "and since";
  EXPECT_NE(tell(account, "4", ann), nullptr) << "another phone's guest";
  EXPECT_EQ(ann.LogIn()["data"]["preferences"]["allVideo"], 3);
}

TEST(Videos, MakeActiveDays) {
  TestGame test;
  TestPlayer player(test);
  const auto counts = [&](int all, int today, int days) {
    return Json{{"allVideo", all}, {"todayVideo", today}, {"allActiveDays", days}, {"propUseCount1", all}};
  };
  player.WatchVideos(2);
  EXPECT_EQ(player.WatchVideo("a")["data"], counts(3, 3, 1));
  EXPECT_EQ(player.WatchVideo("b")["data"], counts(4, 4, 1));
  test.PassDays(1);
  player.Send("C2S_preferences",
              {{"allVideo", 99}, {"todayVideo", 99}, {"allActiveDays", 99}, {"propUseCount1", 99}});
  EXPECT_EQ(player.LogIn()["data"]["preferences"], counts(4, 0, 1)) << "whatever the device says";
  player.WatchVideos(2);
  EXPECT_EQ(player.WatchVideo("c")["data"], counts(7, 3, 2));
}

// The connection was poor until after midnight.
TEST(Videos, CountForTheDayOnWhichTheyWereWatched) {
  TestGame test;
  test.game.clock.shift += kDaySeconds / 2 - 600;
  TestPlayer player(test);
  player.madeAt = test.game.clock.Now();
  test.game.clock.shift += 1200;
  player.WatchVideos(2);
  const Json counts = player.WatchVideo("a")["data"];
  EXPECT_EQ(counts["allActiveDays"], 1);
  EXPECT_EQ(counts["todayVideo"], 0);

  for (int day = 0; day < 9; ++day) {
    test.PassDays(1);
    player.LogIn();
  }
  for (int day = 0; day < 9; ++day) {
    player.madeAt = test.game.clock.Now() - day * kDaySeconds;
    player.WatchVideos(3);
  }
  EXPECT_EQ(player.LogIn()["data"]["preferences"]["allActiveDays"], 4)
      << "with today, yesterday, and a day of which only this phone knew";
}

// In New York midnight of UTC is at seven.
TEST(Videos, OfOneEveningMakeOneActiveDay) {
  Json operation = TestGame::Operation("US");
  operation["conf"]["day_begins"] = 8;
  TestGame test(operation);
  test.game.clock.shift += kDaySeconds / 2 - 600;
  TestPlayer player(test);
  player.WatchVideos(2);
  test.game.clock.shift += 1200;
  EXPECT_EQ(player.WatchVideo("a")["data"]["allActiveDays"], 1);
  test.game.clock.shift += 8 * 3600;
  EXPECT_EQ(player.LogIn()["data"]["preferences"]["todayVideo"], 0);
}

// Whoever has had something today, by days that have begun at midnight, waits no longer than they were told.
TEST(Days, ComeNoLaterWhenTheyBeginAtAnotherHour) {
  Json operation = TestGame::Operation("US");
  for (int hour = 0; hour < 24; ++hour) {
    operation["conf"]["day_begins"] = hour;
    const TestGame test(operation);
    const int64_t next = Clock().Day() + 1;
    EXPECT_LE(test.game.clock.StartOf(next), Clock().StartOf(next));
    EXPECT_EQ(test.game.clock.StartOf(next) % kDaySeconds, hour * 3600);
  }
}

TEST(Videos, KeepADayActiveWhenTheTablesAskForMore) {
  TestGame test;
  TestPlayer player(test);
  const auto activeDays = [&](int videos) {
    test.PassDays(1);
    player.LogIn();
    player.WatchVideos(videos);
    return player.LogIn()["data"]["preferences"]["allActiveDays"];
  };
  EXPECT_EQ(activeDays(3), 1);
  Json tables = ReadJsonFile(InSource("tests/server/tables.json"));
  for (Json& constant : tables["Common"])
    if (constant["key"] == "videosOfActiveDay") constant["value"] = 5;
  test.tables = Tables(tables);
  EXPECT_EQ(activeDays(4), 1);
  EXPECT_EQ(activeDays(5), 2);
}

}  // namespace
}  // namespace velomir::server
