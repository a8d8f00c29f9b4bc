#include <gtest/gtest.h>

#include "server/newcomers.h"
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
  EXPECT_EQ(refused["err"], "Login_Other_Phone");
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

TEST(Login, ForgetsOnlyGuestsWhoHaveLeftForGood) {
  TestGame test;
  TestPlayer guest(test), regular(test), watcher(test), buyer(test), inviter(test), invited(test),
      account(test), joined(test), lonely(test), idle(test);
  guest.Ask("C2S_daily_check_in", nullptr, "a");
  for (TestPlayer* player : {&watcher, &invited}) player->WatchVideos(1);
  buyer.Verify("1", test.game.clock.Now() + kDaySeconds);
  invited.Ask("C2S_invited", {{"code", inviter.code}});
  idle.Ask("C2S_invited", {{"code", lonely.code}});
  for (TestPlayer* player : {&account, &joined})
    player->Ask("C2S_sign_in",
                {{"type", "google"}, {"join", true}, {"id", "1"}, {"token", Sign("key", "google:1")}});
  TestPlayer other(test);
  const auto logIn = [&](int days) {
    test.PassDays(days);
    for (int i = 0; i < 9; ++i) other.LogIn();
    return test.database.Row("SELECT count(*) AS n FROM players")["n"];
  };
  EXPECT_EQ(logIn(kRememberedDays - 1), 11) << "holidays come once a year";
  regular.LogIn();
  EXPECT_EQ(logIn(2), 8) << "who has come back may do so again";
  for (TestPlayer* back : {&guest, &idle}) EXPECT_EQ(back->LogIn()["data"]["login_cnt"], 1);
  EXPECT_EQ(inviter.LogIn()["data"]["login_cnt"], 2);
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

TEST(Names, LeadNowhere) {
  const std::pair<const char*, const char*> names[] = {
      {"J. R. Smith", "J. R. Smith"},
      {"Zo\u00eb \U0001F600", "Zo\u00eb \U0001F600"},
      {"https://evil.example/win", "https evil example win"},
      {"evil\u3002com", "evil com"},
      {"e\u200bvil@a.b", "evil a b"},
      {"<b>[url]{0}\n", "burl0"},
      {"\u00e4\u00e4\u00e4\u00e4\u00e4\u00e4\u00e4\u00e4\u00e4\u00e4\u00e4\u00e4\u00e4",
       "\u00e4\u00e4\u00e4\u00e4\u00e4\u00e4\u00e4\u00e4\u00e4\u00e4\u00e4\u00e4"},
      {"@", "@"},
  };
  TestGame test;
  TestPlayer player(test);
  for (const auto& [typed, shown] : names)
    EXPECT_EQ(player.Ask("C2S_set_personal", {{"nick", typed}})["data"]["nick"], shown);
  std::string farAway = "Ann";
  for (int i = 0; i < 100; ++i) farAway = "\u200b" + farAway;
  EXPECT_EQ(player.Ask("C2S_set_personal", {{"nick", farAway}})["data"]["nick"], "@") << "nobody looks there";
}

TEST(Preferences, AreBoundedInNamesAndLength) {
  TestGame test;
  TestPlayer player(test);
  const auto store = [&](int names, int length) {
    Json preferences;
    for (int i = 0; i < names; ++i) preferences["p" + std::to_string(i)] = std::string(length, 'x');
    player.Send("C2S_preferences", preferences);
    return player.Ask("C2S_get_preference")["data"]["preferences"].size();
  };
  const size_t own = store(1, 1) - 1;
  EXPECT_EQ(store(200, 100), own + 200);
  EXPECT_EQ(store(600, 1), own + 200) << "too many";
  EXPECT_EQ(store(201, 1000), own + 200) << "too long";
}

}  // namespace
}  // namespace velomir::server
