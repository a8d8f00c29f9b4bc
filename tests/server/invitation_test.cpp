#include <gtest/gtest.h>

#include "test_game.h"

namespace velomir::server {
namespace {

Json Summary(TestPlayer& player) {
  return player.Ask("C2S_info", {{"fields", {"invite_wakeup"}}})["data"]["invite_wakeup"]["summary"];
}

TEST(Invitation, RewardsBothOnce) {
  TestGame test;
  TestPlayer ann(test), bob(test);
  EXPECT_EQ(bob.Ask("C2S_invited", {{"code", bob.code}})["err"], "This is your own code.");
  EXPECT_EQ(bob.Ask("C2S_invited", {{"code", "nobody"}})["err"], "No player has this code.");
  EXPECT_EQ(bob.Ask("C2S_invited", {{"code", " " + ann.code}})["data"],
            Json({{"invited", 1}, {"credit", 2000}}));
  EXPECT_EQ(bob.Ask("C2S_invited", {{"code", ann.code}})["err"], "You have entered a code before.");
  EXPECT_EQ(bob.Credit(), 2000);
  EXPECT_EQ(ann.Credit(), 500);
  Json invite = ann.Ask("C2S_info", {{"fields", {"invite", "personal"}}})["data"]["invite"];
  EXPECT_EQ(invite["count"], 1);
  EXPECT_EQ(invite["credit"], 500);
}

TEST(Invitation, EndsWithADaysNumberOfFriends) {
  TestGame test;
  TestPlayer ann(test);
  auto invite = [&] { return TestPlayer(test).Ask("C2S_invited", {{"code", ann.code}})["err"]; };
  for (int i = 0; i < 20; ++i) EXPECT_EQ(invite(), nullptr);
  EXPECT_NE(invite(), nullptr);
  test.PassDays(1);
  EXPECT_EQ(invite(), nullptr);
}

TEST(Invitation, PaysAShareOfWhatFriendsEarn) {
  TestGame test;
  TestPlayer ann(test), bob(test);
  bob.Send("C2S_invited", {{"code", ann.code}});
  EXPECT_NE(ann.Ask("C2S_invite_wakeup_collect")["err"], nullptr);
  bob.Claim(OneRow("AppCommon", 1, "staticValue"), 505);
  EXPECT_EQ(Summary(ann)["pending"], 50);
  EXPECT_EQ(ann.Ask("C2S_invite_wakeup_collect")["err"], nullptr);
  EXPECT_NE(ann.Ask("C2S_invite_wakeup_collect")["err"], nullptr);
  EXPECT_EQ(ann.Credit(), 550);
  EXPECT_EQ(Summary(ann)["total"], 50);
  EXPECT_EQ(Summary(ann)["active"], 1);
  test.PassDays(4);
  EXPECT_EQ(Summary(ann)["active"], 0);

  TestPlayer stranger(test);
  Json friends = ann.Ask("C2S_friends_info", {{"uids", {bob.uid, stranger.uid}}})["data"]["result"];
  ASSERT_EQ(friends.size(), 1u);
  EXPECT_EQ(friends[0]["uid"], bob.uid);
}

}  // namespace
}  // namespace velomir::server
