#include <gtest/gtest.h>

#include "test_game.h"

namespace velomir::server {
namespace {

const Json skin = OneRow("ThemeConfig", 1, "themePrice");

struct Accounts : testing::Test {
  TestGame test;
  TestPlayer phone{test}, newPhone{test};

  static Json Enter(TestPlayer& player, const std::string& type, const std::string& id, bool join = true) {
    return player.Ask(
        "C2S_sign_in",
        {{"type", type}, {"join", join}, {"id", id}, {"token", Sign("key", type + ":" + id)}})["data"];
  }
  static Json SignIn(TestPlayer& player, const std::string& id, const std::string& key = "key") {
    return player.Ask("C2S_sign_in",
                      {{"type", "google"}, {"join", true}, {"id", id}, {"token", Sign(key, "google:" + id)}});
  }
};

TEST_F(Accounts, AreOnlyForThoseWhoProveThem) {
  EXPECT_NE(SignIn(phone, "ann", "another key")["err"], nullptr);
  EXPECT_NE(SignIn(phone, "ann", "")["err"], nullptr);
  EXPECT_NE(phone.Ask("C2S_sign_in", {{"type", "google"}, {"join", true}, {"id", "ann"}})["err"], nullptr);
  EXPECT_EQ(phone.LogIn()["data"]["personal"]["signed_in"], 0);
  test.game.signInKey = "";
  EXPECT_NE(SignIn(phone, "ann", "")["err"], nullptr) << "a server without a key believes nobody";
  test.game.signInKey = "key";
  for (int i = 0; i < 2; ++i) EXPECT_EQ(SignIn(phone, "ann")["data"]["uid"], phone.uid);
  EXPECT_EQ(phone.LogIn()["data"]["personal"]["signed_in"], 1);
}

// The wrong button on the new phone makes a second account, which has a phone of its own by then.
TEST_F(Accounts, HaveSeveralDoors) {
  TestPlayer tablet(test), borrowed(test);
  Enter(phone, "google", "ann");
  EXPECT_EQ(Enter(newPhone, "facebook", "ann")["signed_in"], 1);
  Enter(tablet, "facebook", "ann");
  phone.Claim(task, 505);
  for (TestPlayer* player : {&phone, &newPhone}) player->WatchVideos(1);
  phone.Claim(task, 505);
  newPhone.Claim(task, 505);

  EXPECT_EQ(Enter(newPhone, "google", "ann", false), Json({{"asks", true}}));
  EXPECT_EQ(newPhone.Credit(), 505) << "nothing has happened yet";
  EXPECT_EQ(Enter(newPhone, "google", "ann")["uid"], phone.uid);
  for (TestPlayer* player : {&phone, &newPhone, &tablet}) {
    const Json login = player->LogIn()["data"];
    EXPECT_EQ(login["uid"], phone.uid);
    EXPECT_EQ(login["basic"]["credit"], 505 + 505);
    EXPECT_EQ(login["personal"]["signed_in"], 2);
  }
  EXPECT_EQ(Enter(borrowed, "facebook", "ann")["uid"], phone.uid);
}

TEST_F(Accounts, KeepAPushTokenUntilItIsTakenBack) {
  const auto set = [this](Json data) {
    return phone.Ask("C2S_set_personal", std::move(data))["data"]["firebase_token"];
  };
  EXPECT_EQ(set({{"firebase_token", "push"}}), "push");
  EXPECT_EQ(set({{"nick", "Ann"}, {"firebase_token", nullptr}}), "push");
  EXPECT_EQ(set({{"firebase_token", ""}}), "");
  EXPECT_EQ(phone.LogIn()["data"]["personal"]["nick"], "Ann") << "the token came alone";
}

TEST_F(Accounts, TakeInWhatAGuestHasEarnedOnce) {
  for (TestPlayer* player : {&phone, &newPhone}) player->WatchVideos(2);
  phone.Claim(task, 505);
  phone.ClaimCash(OneRow("QMTask", 1, "rewardPapal"), 3);
  phone.Send("C2S_preferences", {{"level", 9}});
  SignIn(phone, "ann");
  newPhone.Claim(task, 505);
  newPhone.Claim(skin, -50, "buy");
  newPhone.Send("C2S_preferences", {{"level", 2}});

  EXPECT_EQ(SignIn(newPhone, "ann")["data"]["uid"], phone.uid);
  EXPECT_EQ(newPhone.Send("C2S_heartbeat")[0]["type"], "S2C_unlogined") << "nothing of the guest goes on";
  Json login = newPhone.LogIn()["data"];
  EXPECT_EQ(login["uid"], phone.uid);
  EXPECT_FALSE(login.contains("secret"));
  EXPECT_EQ(login["basic"]["credit"], 505 + 505 - 50);
  EXPECT_EQ(login["basic"]["SPEC_COIN"]["PP"], 3);
  EXPECT_EQ(login["preferences"]["level"], 9);
  EXPECT_EQ(login["preferences"]["skinPurchasedList"], Json({10002}));
  EXPECT_EQ(newPhone.Claim(skin, -50, "buy")["err"], nullptr) << "sent again after a lost answer";
  EXPECT_EQ(SignIn(newPhone, "ann")["err"], nullptr);
  EXPECT_EQ(phone.Credit(), 505 + 505 - 50);
}

TEST_F(Accounts, TakeInADaysNumberOfGuests) {
  SignIn(phone, "ann");
  const auto signInAnother = [this] {
    TestPlayer guest(test);
    return SignIn(guest, "ann")["err"];
  };
  for (int i = 0; i < 3; ++i) EXPECT_EQ(signInAnother(), nullptr);
  EXPECT_NE(signInAnother(), nullptr);
  test.PassDays(1);
  EXPECT_EQ(signInAnother(), nullptr);
}

TEST_F(Accounts, KeepTheRecordOfWhoHasPlayedLonger) {
  SignIn(newPhone, "ann");
  newPhone.Send("C2S_preferences", {{"level", 2}});
  test.PassDays(1);
  phone.LogIn();
  phone.Send("C2S_preferences", {{"level", 9}});
  SignIn(phone, "ann");
  Json login = phone.LogIn()["data"];
  EXPECT_EQ(login["preferences"]["level"], 9);
  EXPECT_EQ(login["login_days"], 3) << "the days add up, and signing in begins no new one";
  EXPECT_EQ(newPhone.LogIn()["data"]["preferences"]["level"], 9);
}

TEST_F(Accounts, TellEachPhoneWhatHappenedOnTheOther) {
  SignIn(phone, "ann");
  SignIn(newPhone, "ann");
  const auto isPlayedElsewhere = [](TestPlayer& player) {
    return player.LogIn()["data"]["played_elsewhere"].get<bool>();
  };
  EXPECT_FALSE(isPlayedElsewhere(phone));
  phone.Send("C2S_preferences", {{"level", 2}});
  EXPECT_FALSE(isPlayedElsewhere(phone));
  EXPECT_TRUE(isPlayedElsewhere(newPhone));
  newPhone.Send("C2S_preferences", {{"level", 3}});
  EXPECT_EQ(phone.Send("C2S_preferences", {{"level", 2}})[0]["type"], "S2C_unlogined");
  EXPECT_TRUE(isPlayedElsewhere(phone));
  phone.Ask("C2S_join_preferences", {{"uid", phone.uid}, {"preferences", {{"level", 2}}}});
  EXPECT_TRUE(isPlayedElsewhere(phone)) << "that answer may have been lost";
  EXPECT_EQ(phone.LogIn()["data"]["preferences"]["level"], 3);
  EXPECT_TRUE(phone.Send("C2S_preferences", {{"level", 4}}).empty());
  // Also the one that nobody touches, whose balances are old.
  newPhone.LogIn();
  newPhone.Send("C2S_preferences", {{"level", 5}});
  EXPECT_EQ(phone.Send("C2S_heartbeat").back()["type"], "S2C_unlogined");
  EXPECT_EQ(newPhone.Send("C2S_heartbeat").back()["type"], "S2C_heartbeat");
  TestPlayer guest(test);
  guest.Send("C2S_preferences", {{"level", 2}});
  SignIn(guest, "ann");
  EXPECT_TRUE(isPlayedElsewhere(newPhone)) << "there is more now";
  EXPECT_FALSE(isPlayedElsewhere(guest));
}

// It was played on without a connection, and so was the other one meanwhile.
TEST_F(Accounts, TakeWhatAPhoneBringsBackOnce) {
  SignIn(phone, "ann");
  SignIn(newPhone, "ann");
  const auto promise = [](const char* name) { return Json{{"name", name}}; };
  const auto challenge = [](int state) { return Json{{"20270101", {{"state", state}}}}; };
  phone.LogIn();
  phone.Send("C2S_preferences", {{"date", "20270102"},
                                 {"daily_challenge", challenge(1)},
                                 {"daily_challenge_cups", 3},
                                 {"promises", Json::array({promise("turned down")})}});
  newPhone.LogIn();
  newPhone.Send("C2S_preferences",
                {{"winTime", 7}, {"level", 2}, {"magicCount", 1}, {"promises", Json::array()}});
  phone.LogIn();
  const Json brought = {{"winTime", 9},
                        {"level", 3},
                        {"magicCount", 2},
                        {"daily", {{"Watch_N_videos", 2}}},
                        {"outputDiamondToday", 500},
                        {"max_score", 900},
                        {"daily_challenge", challenge(2)},
                        {"promises", {promise("turned down"), promise("late")}}};
  for (int answer = 0; answer < 2; ++answer)  // the first was lost
    phone.Ask("C2S_join_preferences",
              {{"uid", phone.uid}, {"date", "20270102"}, {"lastLoginDays", 8}, {"preferences", brought}});
  EXPECT_EQ(newPhone.LogIn()["data"]["played_elsewhere"], true) << "it would store what it has instead";
  const Json record = phone.LogIn()["data"]["preferences"];
  const std::pair<const char*, Json> expected[] = {{"winTime", 9},
                                                   {"level", 2},
                                                   {"magicCount", 2},
                                                   {"daily", brought["daily"]},
                                                   {"max_score", 900},
                                                   {"daily_challenge", challenge(2)},
                                                   {"daily_challenge_cups", 4},
                                                   {"promises", Json::array({promise("late")})}};
  for (const auto& [name, value] : expected) EXPECT_EQ(record[name], value) << name;
  EXPECT_FALSE(record.contains("outputDiamondToday")) << "the server has a new day since";
}

TEST_F(Accounts, TellPhonesApartThatABackupHasMadeOne) {
  newPhone.uid = phone.uid;
  newPhone.secret = phone.secret;
  phone.device = "a";
  newPhone.device = "b";
  for (TestPlayer* player : {&phone, &newPhone}) player->LogIn();
  phone.Send("C2S_preferences", {{"level", 2}});
  EXPECT_EQ(newPhone.Send("C2S_preferences", {{"level", 1}})[0]["type"], "S2C_unlogined");
  const Json login = newPhone.LogIn()["data"];
  EXPECT_EQ(login["played_elsewhere"], true);
  EXPECT_EQ(login["preferences"]["level"], 2);
}

// Strangers and friends read it in lists and news.
TEST_F(Accounts, TellOthersNoMoreOfANameThanTheyNeed) {
  newPhone.Send("C2S_invited", {{"code", phone.code}});
  newPhone.Befriend();
  newPhone.Score(700);
  const auto askRanking = [&] { return phone.Ask("C2S_ranking_v2")["data"]["cur_season"]["ranking"][0]; };
  const auto askFriend = [&] {
    return phone.Ask("C2S_info", {{"fields", {"rank_commision"}}})["data"]["rank_commision"][0];
  };
  const Json portrait = "https://example.com/bob.jpg";
  newPhone.Send("C2S_set_personal", {{"nick", "Bob Miller"}, {"icon", portrait}});
  EXPECT_EQ(askRanking()["name"], "Bob");
  EXPECT_EQ(askFriend()["nick"], "Bob Miller");
  for (const Json& one : {askRanking(), askFriend()}) EXPECT_EQ(one["icon"], portrait);
  newPhone.Send("C2S_set_personal", {{"birth", "2020-05"}});
  EXPECT_TRUE(askRanking()["name"].get<std::string>().starts_with("Player "));
  EXPECT_EQ(askFriend()["nick"], askRanking()["name"]);
  for (const Json& one : {askRanking(), askFriend()}) EXPECT_EQ(one["icon"], "");
}

}  // namespace
}  // namespace velomir::server
