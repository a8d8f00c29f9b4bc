#include "server/check_in.h"

#include <gtest/gtest.h>

#include "test_game.h"

namespace velomir::server {
namespace {

TEST(CheckIn, PaysOnceADayAndCountsFromTheNext) {
  TestGame test;
  TestPlayer player(test);
  EXPECT_EQ(player.Basic()["daily_check_in"], Json({{"day", 0}, {"next_time", 0}}));

  std::vector<Json> answers = player.Send("C2S_daily_check_in", Json::object());
  ASSERT_EQ(answers.size(), 2u);
  EXPECT_EQ(answers[0]["err"], nullptr);
  EXPECT_EQ(answers[1]["type"], "S2C_info") << "the client reads the new state from there";
  Json state = answers[1]["data"]["basic"]["daily_check_in"];
  EXPECT_EQ(state["day"], 0);
  EXPECT_EQ(state["next_time"], (test.game.clock.Day() + 1) * daySeconds);

  // The client reports the reward after it has shown it.
  EXPECT_EQ(player.Claim(OneRow("CheckIn", 0, "reward"), 40)["data"]["credit"], 40);
  EXPECT_EQ(player.Ask("C2S_daily_check_in")["err"], "You have checked in today. Come back tomorrow!");
  EXPECT_EQ(player.Credit(), 40);

  test.PassDays(1);
  EXPECT_EQ(player.Basic()["daily_check_in"], Json({{"day", 1}, {"next_time", 0}}));
  EXPECT_EQ(player.Ask("C2S_daily_check_in")["data"]["credit"], 50);
  test.PassDays(1);
  EXPECT_NE(player.Ask("C2S_daily_check_in")["err"], nullptr) << "the calendar has two days";
  EXPECT_EQ(player.Credit(), 90);
}

TEST(CheckIn, IsToldToEverybodyElseOnceInTheServersWords) {
  TestGame test;
  TestPlayer player(test);
  player.Send("C2S_set_personal", {{"nick", "Ann<b>\n"}});
  Json news = {{"msg", {{"def", "You have won! Visit …"}}}};
  EXPECT_NE(player.Ask("C2S_broadcast", news)["err"], nullptr);
  player.Send("C2S_daily_check_in");
  EXPECT_EQ(player.Ask("C2S_broadcast", news)["data"]["msg"]["def"],
            "Congratulations to Annb on 40 diamonds for today's check-in!");
  EXPECT_NE(player.Ask("C2S_broadcast", news)["err"], nullptr);
  std::vector<Letter> letters = test.game.TakeLetters();
  ASSERT_EQ(letters.size(), 1u);
  EXPECT_EQ(letters[0].player, 0);
}

}  // namespace
}  // namespace velomir::server
