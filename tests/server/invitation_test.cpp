#include <gtest/gtest.h>

#include "test_game.h"

namespace velomir::server {
namespace {

Json Section(TestPlayer& player, const char* name) {
  return player.Ask("C2S_info", {{"fields", {name}}})["data"][name];
}
Json Summary(TestPlayer& player) {
  return Section(player, "invite_wakeup")["summary"];
}

TEST(Invitation, RewardsTheFriendAtOnceAndThePlayerForThreeDaysWithVideos) {
  TestGame test;
  TestPlayer ann(test), bob(test);
  std::string capitals = ann.code;
  for (char& sign : capitals) sign = static_cast<char>(std::toupper(sign));
  EXPECT_EQ(bob.Ask("C2S_invited", {{"code", bob.code}})["err"], "Code_Own");
  EXPECT_EQ(bob.Ask("C2S_invited", {{"code", "nobody"}})["err"], "Code_Unknown");
  EXPECT_EQ(bob.Ask("C2S_invited", {{"code", " " + capitals}})["data"],
            Json({{"invited", 1}, {"credit", 2000}}));
  EXPECT_EQ(bob.Ask("C2S_invited", {{"code", ann.code}})["err"], "Code_Entered");
  EXPECT_EQ(bob.Credit(), 2000);
  EXPECT_EQ(Section(ann, "invite")["count"], 1);

  for (int day : {1, 2}) {
    bob.WatchVideos(2);
    EXPECT_EQ(Section(ann, "rank_commision")[0]["days"], day);
    test.PassDays(1);
  }
  EXPECT_EQ(ann.Credit(), 0);
  EXPECT_EQ(Section(ann, "invite")["history"].size(), 0u);
  test.game.TakeLetters();
  ann.Play(6);
  bob.WatchVideos(2);
  EXPECT_EQ(ann.Credit(), 500) << "once";
  EXPECT_EQ(Section(ann, "invite")["credit"], 500);
  EXPECT_EQ(Section(ann, "invite")["history"][0]["uid"], bob.uid);
  std::vector<Letter> letters = test.game.TakeLetters();
  ASSERT_EQ(letters.size(), 2u);
  EXPECT_EQ(Json::parse(letters[0].text)["data"]["credit"], 500);
  EXPECT_EQ(Json::parse(letters[1].text)["data"]["invite"]["credit"], 500) << "for her open pages";
}

TEST(Invitation, CountsFriendsOnOneDeviceAsOne) {
  TestGame test;
  TestPlayer ann(test);
  const auto invite = [&](const char* device) {
    TestPlayer guest(test);
    guest.device = device;
    guest.LogIn();
    guest.Send("C2S_invited", {{"code", "https://game.example/i/" + ann.code + " "}});  // as it is copied
    guest.Befriend();
    return ann.Credit();
  };
  ann.device = "a";
  ann.LogIn();
  EXPECT_EQ(invite("a"), 0) << "the player's own";
  EXPECT_EQ(invite("b"), 500);
  EXPECT_EQ(invite("b"), 500);
  EXPECT_EQ(invite("c"), 1000);
  EXPECT_EQ(invite(""), 1500);
  EXPECT_EQ(invite(""), 2000) << "phones that tell nothing";
}

TEST(Invitation, IsUsedUpOnlyByFriendsWhoPlay) {
  TestGame test;
  TestPlayer ann(test);
  std::vector<TestPlayer> guests;
  const auto invite = [&] {
    guests.emplace_back(test);
    return guests.back().Ask("C2S_invited", {{"code", ann.code}})["err"];
  };
  TestPlayer bob(test);
  bob.Send("C2S_invited", {{"code", ann.code}});
  bob.WatchVideos(1);
  for (int i = 0; i < 100; ++i) EXPECT_EQ(invite(), nullptr);
  EXPECT_EQ(Section(ann, "invite")["count"], 21) << "Bob, and the last of those who may yet play";
  EXPECT_EQ(Section(ann, "invite")["friends"][0], bob.uid);
  for (int i = 0; i < 19; ++i) guests[i].WatchVideos(1);
  EXPECT_NE(invite(), nullptr);
  test.PassDays(1);
  EXPECT_EQ(invite(), nullptr);
}

TEST(Invitation, LeadsOneWay) {
  TestGame test;
  TestPlayer ann(test), bob(test), carl(test);
  EXPECT_EQ(bob.Ask("C2S_invited", {{"code", ann.code}})["err"], nullptr);
  EXPECT_EQ(carl.Ask("C2S_invited", {{"code", bob.code}})["err"], nullptr);
  for (TestPlayer* friendOfHers : {&bob, &carl})
    EXPECT_NE(ann.Ask("C2S_invited", {{"code", friendOfHers->code}})["err"], nullptr);
  EXPECT_EQ(ann.Credit(), 0);
}

TEST(Invitation, NeverShowsTheCodesOfOthers) {
  TestGame test;
  TestPlayer ann(test), bob(test);
  bob.Send("C2S_invited", {{"code", ann.code}});
  const std::string name = Section(bob, "personal")["name"];
  EXPECT_TRUE(name.starts_with("Player "));
  EXPECT_EQ(Section(ann, "rank_commision")[0]["nick"], name);
  bob.WatchVideos(1);
  bob.Score(900);
  EXPECT_EQ(ann.Ask("C2S_ranking_v2")["data"]["cur_season"]["ranking"][0]["name"], name);
  bob.Send("C2S_set_personal", {{"nick", "Bob"}});
  EXPECT_EQ(Section(bob, "personal")["name"], "Bob");
  EXPECT_EQ(Section(ann, "rank_commision")[0]["nick"], "Bob");
}

TEST(Invitation, GreetsFriendsWhoWereMissed) {
  TestGame test;
  TestPlayer ann(test), bob(test);
  ann.Send("C2S_set_personal", {{"nick", "Ann"}});
  bob.Send("C2S_invited", {{"code", ann.code}});
  TestPlayer carl(test);
  carl.Send("C2S_invited", {{"code", ann.code}});
  test.PassDays(4);
  carl.LogIn();
  EXPECT_EQ(ann.Ask("C2S_invite_wakeup")["err"], nullptr);
  EXPECT_EQ(carl.Send("C2S_heartbeat").size(), 1u) << "who plays isn't missed";
  bob.LogIn();
  EXPECT_EQ(bob.Send("C2S_heartbeat").back()["data"]["msg"]["def"], "Ann has missed you.");
  EXPECT_EQ(bob.Send("C2S_heartbeat").size(), 1u) << "once";
}

TEST(Invitation, PaysAShareOfWhatFriendsEarnWithVideos) {
  TestGame test;
  TestPlayer ann(test), bob(test);
  bob.Send("C2S_invited", {{"code", ann.code}});
  bob.Send("C2S_daily_check_in");
  EXPECT_NE(ann.Ask("C2S_invite_wakeup_collect")["err"], nullptr);
  bob.WatchVideos(1);
  bob.Claim(task, 505);
  EXPECT_EQ(Summary(ann)["pending"], 50);
  EXPECT_EQ(ann.Ask("C2S_invite_wakeup_collect")["err"], "Video_Missing");
  ann.WatchVideos(2);
  EXPECT_EQ(ann.Ask("C2S_invite_wakeup_collect")["err"], nullptr);
  EXPECT_NE(ann.Ask("C2S_invite_wakeup_collect")["err"], nullptr);
  EXPECT_EQ(ann.Credit(), 50);
  bob.WatchVideos(1);
  bob.Claim(achievement, 707);
  EXPECT_EQ(ann.Ask("C2S_invite_wakeup_collect")["err"], nullptr);
  EXPECT_NE(ann.Ask("C2S_invite_wakeup_collect")["err"], nullptr);
  EXPECT_EQ(ann.Credit(), 121);
  EXPECT_EQ(Summary(ann)["total"], 121);
  EXPECT_EQ(Summary(ann)["active"], 1);

  test.database.Run("UPDATE players SET earned = earned + 5100 WHERE uid = ?", bob.uid);
  ann.WatchVideos(1);
  EXPECT_EQ(ann.Ask("C2S_invite_wakeup_collect", {{"credit", 30}})["err"], nullptr);
  EXPECT_EQ(ann.Credit(), 151) << "what the button promised, not more";
  EXPECT_EQ(Summary(ann)["pending"], 21);

  test.PassDays(4);
  EXPECT_EQ(Summary(ann)["active"], 0);
  const Json news = ann.Send("C2S_invite_wakeup").back()["data"];
  EXPECT_EQ(news["invite_wakeup"]["summary"]["pending"], 21);
  EXPECT_EQ(news["rank_commision"][0]["pending_commission"]["credit"], 21) << "the sum and its parts";
  EXPECT_NE(ann.Ask("C2S_invite_wakeup")["err"], nullptr) << "once a day";
  EXPECT_EQ(test.database.Row("SELECT count(*) AS n FROM reminders WHERE type = 'woken'")["n"], 1);

  TestPlayer stranger(test);
  auto friends = [&] {
    return ann.Ask("C2S_friends_info", {{"uids", {bob.uid, stranger.uid}}})["data"]["result"];
  };
  EXPECT_EQ(friends().size(), 0u) << "Bob has watched videos on one day only";
  bob.Befriend();
  ASSERT_EQ(friends().size(), 1u);
  EXPECT_EQ(friends()[0]["uid"], bob.uid);
  EXPECT_EQ(friends()[0]["asleep"], true);
  bob.LogIn();
  EXPECT_EQ(friends()[0]["asleep"], false);
}

}  // namespace
}  // namespace velomir::server
