#include <gtest/gtest.h>

#include "test_game.h"

namespace velomir::server {
namespace {

TEST(Login, KnowsAPlayerByTheirSecret) {
  TestGame test;
  TestPlayer player(test);
  player.Send("C2S_preferences", {{"level", 3}, {"daily", {{"a", 1}}}});
  Json again = player.LogIn()["data"];
  EXPECT_EQ(again["uid"], player.uid);
  EXPECT_FALSE(again.contains("secret"));
  EXPECT_EQ(again["login_cnt"], 2);
  EXPECT_EQ(again["preferences"]["level"], 3);
  EXPECT_EQ(again["preferences"]["daily"], Json({{"a", 1}}));

  TestPlayer thief(test);
  std::string own = std::exchange(thief.uid, player.uid);
  Json refused = thief.LogIn();
  EXPECT_EQ(refused["err"], "This login does not belong to this device.");
  EXPECT_EQ(refused["data"], nullptr);
  thief.secret = "";
  EXPECT_NE(thief.LogIn()["err"], nullptr);
  EXPECT_EQ(thief.Ask("C2S_get_preference")["err"], nullptr) << "the connection stays that of its own player";
  EXPECT_EQ(thief.Ask("C2S_get_preference", {{"uid", own}})["err"], nullptr);
  EXPECT_NE(thief.Ask("C2S_get_preference", {{"uid", player.uid}})["err"], nullptr);
}

TEST(Login, GoesOnWithADeviceAfterTheDatabaseWasRemoved) {
  TestGame before, after;
  TestPlayer player(before), sameDevice(after);
  sameDevice.uid = player.uid;
  sameDevice.secret = player.secret;
  for (int count : {1, 2}) {
    Json login = sameDevice.LogIn()["data"];
    EXPECT_EQ(login["uid"], player.uid);
    EXPECT_EQ(login["login_cnt"], count);
  }
}

TEST(Login, CountsDaysAndTellsTheConfigurationWhenItChanged) {
  TestGame test;
  TestPlayer player(test);
  player.LogIn();
  test.PassDays(3);
  Json login = player.LogIn()["data"];
  EXPECT_EQ(login["login_cnt"], 3);
  EXPECT_EQ(login["login_days"], 2);
  EXPECT_EQ(login["conf"]["invite"]["credit"], 500) << "as the tables have it";
  Json data = {{"crypt_info", {{"uid", player.uid}, {"secret", player.secret}}},
               {"conf_hash", login["conf_hash"]}};
  EXPECT_EQ(player.Ask("C2S_reg_login", data)["data"]["conf"], nullptr);
}

}  // namespace
}  // namespace velomir::server
