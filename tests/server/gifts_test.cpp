#include "server/gifts.h"

#include <gtest/gtest.h>

#include <ctime>

#include "test_game.h"

namespace velomir::server {
namespace {

// The month that lies so many years and months back.
std::string Born(const TestGame& test, int years, int months = 0) {
  std::time_t now = test.game.clock.Now();
  std::tm date = *std::gmtime(&now);
  int count = (date.tm_year + 1900 - years) * 12 + date.tm_mon - months;
  char text[16];
  std::snprintf(text, sizeof text, "%04d-%02d", count / 12, count % 12 + 1);
  return text;
}

Json State(TestPlayer& player, const std::string& month) {
  return player.Ask("C2S_set_personal", {{"birth", month}})["err"];
}

TEST(Gifts, AreForPlayersWhoStatedToBeOldEnoughForTheirRegion) {
  TestGame here, elsewhere("SE");
  TestPlayer player(here), young(here), foreigner(elsewhere);
  EXPECT_EQ(foreigner.Basic()["gifts_age"], 0) << "nothing to ask where there are no gifts";
  State(foreigner, Born(elsewhere, 40));
  EXPECT_EQ(foreigner.Basic()["gifts_switch"], false);

  EXPECT_EQ(player.Basic()["gifts_switch"], false);
  EXPECT_EQ(player.Basic()["gifts_age"], 18);
  std::vector<Json> answers = player.Send("C2S_set_personal", {{"birth", Born(here, 18, 1)}});
  EXPECT_EQ(answers.front()["data"]["basic"], Json({{"gifts_switch", true}, {"gifts_age", 0}}));
  EXPECT_EQ(player.Basic()["gifts_switch"], true);

  State(young, Born(here, 18));
  EXPECT_EQ(young.Basic()["gifts_switch"], false) << "the birthday may still come this month";
  EXPECT_EQ(young.Basic()["gifts_age"], 0) << "asked once";
  here.PassDays(31);
  EXPECT_EQ(young.Basic()["gifts_switch"], true);
}

TEST(Gifts, GoByTheFirstStatement) {
  TestGame test;
  TestPlayer player(test);
  State(player, Born(test, 12));
  player.Send("C2S_set_personal", {{"nick", "Ann"}, {"birth", nullptr}});
  EXPECT_EQ(State(player, Born(test, 30)), nullptr);
  TestPlayer phone(test);
  State(phone, Born(test, 30));
  for (TestPlayer* one : {&player, &phone}) {
    one->Ask("C2S_sign_in",
             {{"type", "google"}, {"join", true}, {"id", "ann"}, {"token", Sign("key", "google:ann")}});
    one->LogIn();
  }
  EXPECT_EQ(player.Basic()["gifts_switch"], false);
  EXPECT_EQ(player.Basic()["gifts_age"], 0);
}

TEST(Gifts, RefuseImpossibleMonths) {
  TestGame test;
  TestPlayer player(test);
  for (const std::string& month :
       {std::string("1990-13"), std::string("1990-00"), std::string("90-05"), std::string("1990-05-01"),
        std::string("1990"), Born(test, 0, -1), Born(test, 121)})
    EXPECT_NE(State(player, month), nullptr) << month;
  EXPECT_EQ(player.Basic()["gifts_age"], 18);
}

}  // namespace
}  // namespace velomir::server
