#include "server/check_in.h"

#include <gtest/gtest.h>

#include "places/places.h"
#include "test_game.h"

namespace velomir::server {
namespace {

TEST(CheckIn, PaysOnceADayAndCountsFromTheNext) {
  TestGame test;
  TestPlayer player(test);
  EXPECT_EQ(player.Basic()["daily_check_in"], Json({{"day", 0}, {"next_time", 0}}));

  std::vector<Json> answers = player.Send("C2S_daily_check_in", Json::object());
  ASSERT_EQ(answers.size(), 3u);
  EXPECT_EQ(answers[0]["err"], nullptr);
  EXPECT_EQ(answers[1]["data"]["credit"], 40) << "the balance follows";
  EXPECT_EQ(answers[2]["type"], "S2C_info") << "the client reads the new state from there";
  Json state = answers[2]["data"]["basic"]["daily_check_in"];
  EXPECT_EQ(state["day"], 0);
  EXPECT_EQ(state["next_time"], (test.game.clock.Day() + 1) * kDaySeconds);

  EXPECT_EQ(player.Ask("C2S_daily_check_in")["err"], "CheckIn_Taken");
  EXPECT_EQ(player.Credit(), 40);

  test.PassDays(1);
  EXPECT_EQ(player.Basic()["daily_check_in"], Json({{"day", 1}, {"next_time", 0}}));
  EXPECT_EQ(player.Ask("C2S_daily_check_in")["data"]["credit"], 50);
  test.PassDays(1);
  EXPECT_NE(player.Ask("C2S_daily_check_in")["err"], nullptr) << "the calendar has two days";
  EXPECT_EQ(player.Credit(), 90);
}

TEST(CheckIn, TakesTheVideoThatItsDayAsksFor) {
  Json tables = ReadJsonFile(InSource("tests/server/tables.json"));
  tables["CheckIn"][0]["video"] = 1;
  TestGame test;
  test.tables = Tables(tables);
  TestPlayer player(test);
  const auto checkIn = [&] { return player.Ask("C2S_daily_check_in", nullptr, "today's"); };
  EXPECT_EQ(checkIn()["err"], "Video_Missing");
  player.WatchVideos(1);
  for (const char* phone : {"one", "another"}) EXPECT_EQ(checkIn()["data"]["credit"], 40) << phone;
  EXPECT_EQ(player.Credit(), 40);
}

// Another phone was first today.
TEST(CheckIn, CountsAKeptOneForItsDay) {
  TestGame test;
  TestPlayer player(test);
  const int64_t yesterday = test.game.clock.Now();
  test.PassDays(1);
  player.LogIn();
  EXPECT_EQ(player.Ask("C2S_daily_check_in")["err"], nullptr);
  player.madeAt = yesterday;
  EXPECT_EQ(player.Ask("C2S_daily_check_in")["err"], nullptr);
  EXPECT_NE(player.Ask("C2S_daily_check_in")["err"], nullptr);
}

TEST(SignIn, PaysItsDaysInTurnAndOnceEach) {
  TestGame test;
  TestPlayer player(test);
  player.StateAge();
  const auto claim = [&] { return player.Ask("C2S_daily_sign_in"); };
  EXPECT_EQ(player.LogIn()["data"]["daily_sign_in"]["credits"], Json({11, 1}));
  EXPECT_EQ(claim()["data"]["credit"], 11);
  EXPECT_EQ(claim()["err"], "Daily_Taken");
  EXPECT_EQ(player.LogIn()["data"]["daily_sign_in"], nullptr) << "today's is taken";
  test.PassDays(3);
  EXPECT_EQ(player.LogIn()["data"]["daily_sign_in"]["days"], 1) << "no day is lost by staying away";
  EXPECT_EQ(claim()["data"]["credit"], 0) << "this one pays a dollar";
  EXPECT_EQ(player.Basic()["SPEC_COIN"]["PP"], 1);
  test.PassDays(1);
  EXPECT_EQ(player.LogIn()["data"]["daily_sign_in"]["days"], 0);
  EXPECT_EQ(claim()["data"]["credit"], 11);
  EXPECT_EQ(player.Credit(), 22);
}

TEST(SignIn, PaysTwiceForAVideoOnSomeDays) {
  TestGame test;
  TestPlayer player(test);
  const auto state = [&] { return player.LogIn()["data"]["daily_sign_in"]; };
  const auto twice = [&] { return player.Ask("C2S_daily_sign_in", {{"extra", true}})["err"]; };
  EXPECT_EQ(state()["extra_days"], Json({1}));
  const Json refused = player.Ask("C2S_daily_sign_in", {{"extra", true}});
  EXPECT_EQ(refused["err"], "Video_Missing");
  EXPECT_EQ(refused["data"]["daily_sign_in"]["days"], 0) << "it is still to be had";
  player.WatchVideos(3);
  EXPECT_EQ(player.Ask("C2S_daily_sign_in")["data"]["credit"], 11) << "on another phone";
  for (const char* video : {"told late", "shown again"})
    EXPECT_EQ(player.Ask("C2S_daily_sign_in", {{"extra", true}})["data"]["credit"], 11) << video;
  EXPECT_EQ(twice(), "Daily_Doubled");
  test.PassDays(1);
  EXPECT_EQ(state()["extra_gots"], Json({1, 0}));
  EXPECT_EQ(player.Ask("C2S_daily_sign_in", {{"extra", true}})["data"]["extra"], false)
      << "this day has none, and another phone had shown the last one";
  test.PassDays(1);
  EXPECT_EQ(state()["extra_gots"], Json({0, 0})) << "it begins anew";
  EXPECT_EQ(player.Ask("C2S_daily_sign_in", {{"extra", true}})["data"]["credit"], 22);
}

}  // namespace
}  // namespace velomir::server
