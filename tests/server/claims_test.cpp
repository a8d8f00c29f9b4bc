#include <gtest/gtest.h>

#include "test_game.h"

namespace velomir::server {
namespace {

const Json round = OneRow("EverydayDiamondNew", 0, "diamondRange");
const Json cash = OneRow("GpCard", 0, "rewardRange");

TEST(Claims, PayWhatTheTablesSay) {
  struct {
    Json position;
    double change;
    const char* what;
  } const paid[] = {
      {round, 4, "a card from the waste"},
      {round, 6, "a card from a column, doubled"},
      {task, 505, "a task"},
      {offer, 65, "a gift box"},
      {offer, 20, "a combo"},
      {OneRow("SpinNew", 0, "range"), 400, "a spin with extras"},
      {OneRow("DiamondOutput", 0, "spreeReward"), 300, "big diamonds"},
      {OneRow("DailyChallengeCoefficient", 0, "reward"), 300, "a challenge"},
      {OneRow("ThemeConfig", 1, "themePrice"), -50, "a skin"},
  };
  TestGame test;
  TestPlayer player(test);
  player.WatchVideos(20);
  player.Play(30);
  int64_t balance = 0;
  for (const auto& claim : paid) {
    Json answer = player.Claim(claim.position, claim.change);
    balance += static_cast<int64_t>(claim.change);
    EXPECT_EQ(answer["err"], nullptr) << claim.what;
    EXPECT_EQ(answer["data"]["credit"], balance) << claim.what;
  }
  for (double change : {0.3, 0.03, 0.5}) EXPECT_EQ(player.ClaimCash(cash, change)["err"], nullptr) << change;
  EXPECT_EQ(player.ClaimCash(OneRow("LongTermReward", 0, "reward"), 0.7)["err"], nullptr);
  EXPECT_EQ(player.ClaimCash(OneRow("QMTask", 1, "rewardPapal"), 3)["data"]["spec_coin"], 4.53);
}

TEST(Claims, RefuseLies) {
  struct {
    Json position;
    double change;
    const char* what;
  } const lies[] = {
      {nullptr, 100, "no reason"},
      {round, 5, "a wrong amount"},
      {round, -3, "a wrong sign"},
      {round, 1.5, "half a credit"},
      {OneRow("EverydayDiamondNew", 1, "diamondRange"), 40, "the row of a later day"},
      {OneRow("EverydayDiamondNew", 0, "everydayLimit"), 20, "a cell that pays nothing"},
      {OneRow("EverydayDiamondNew", 7, "diamondRange"), 4, "a row that isn't there"},
      {offer, 11, "a sign-in, which pays by itself"},
      {offer, 6, "the gift box of a richer player"},
      {OneRow("DiamondOutput", 1, "spreeReward"), 25, "the same in big"},
      {OneRow("SpinNew", 1, "range"), 2, "a spin that pays wands"},
      {OneRow("Common", 5, "value"), 1500, "a chest without challenges"},
      {OneRow("Common", 0, "value"), 1, "a constant"},
      {OneRow("CheckIn", 0, "reward"), 40, "a check-in, which does so too"},
      {OneRow("OfflineIncome", 0, "fixedIncome"), 100, "an absence that wasn't"},
      {OneRow("ThemeConfig", 1, "themePrice"), 50, "a price that pays"},
      {OneRow("ThemeConfig", 1, "themePrice"), -1, "another price"},
      {OneRow("ThemeConfig", 1, "themePrice"), -50, "more than there is"},
  };
  TestGame test;
  TestPlayer player(test);
  player.WatchVideos(9);
  player.Claim(round, 4);
  for (const auto& lie : lies) EXPECT_NE(player.Claim(lie.position, lie.change)["err"], nullptr) << lie.what;
  EXPECT_EQ(player.Credit(), 4);

  for (double change : {0.31, 5.0, -0.1, 0.5, 0.9, 1.0})
    EXPECT_NE(player.ClaimCash(cash, change)["err"], nullptr) << change;
  Json dollars = {{"change", 1}, {"conf_pos", OneRow("QMTask", 0, "rewardPapal")}};
  EXPECT_NE(player.Ask("C2S_update_usd", dollars)["err"], nullptr);
  EXPECT_EQ(player.Basic()["SPEC_COIN"]["PP"], 0);
}

TEST(Claims, EndAtTheDaysLimit) {
  TestGame test;
  TestPlayer player(test);
  auto playOn = [&](const Json& position, int change) {
    int paid = 0;
    while (paid < 100 && player.Claim(position, change)["err"].is_null()) ++paid;
    return paid;
  };
  const Json laterRound = OneRow("EverydayDiamondNew", 1, "diamondRange");
  EXPECT_EQ(playOn(round, 8), 3) << "the last one may end above the limit";
  test.PassDays(1);
  EXPECT_EQ(playOn(round, 8), 0) << "the game's day lasts until the next login";
  player.LogIn();
  EXPECT_EQ(playOn(laterRound, 40), 1);
  for (int day = 0; day < 2; ++day) {
    test.PassDays(1);
    player.LogIn();
  }
  EXPECT_EQ(playOn(laterRound, 40), 2) << "what arrives late still counts for the day before";
  EXPECT_EQ(playOn(round, 8), 0) << "the first day is over";

  TestPlayer other(test);
  other.WatchVideos(7);
  for (int i = 0; i < 6; ++i)
    EXPECT_EQ(other.Claim(offer, 21)["err"], nullptr)
        << "one may have come for each whose video was told late";
  EXPECT_NE(other.Claim(offer, 21)["err"], nullptr);
}

TEST(Claims, LeaveLateOnesTheirPlace) {
  TestGame test;
  TestPlayer player(test);
  player.WatchVideos(12);
  for (int change : {21, 21, 21, 35, 35}) EXPECT_EQ(player.Claim(offer, change)["err"], nullptr);
  const int64_t firstDay = test.game.clock.Now();
  for (int day = 0; day < 4; ++day) {
    test.PassDays(1);
    player.LogIn();
    EXPECT_EQ(player.Claim(offer, 21)["err"], nullptr);
  }
  player.madeAt = firstDay;
  EXPECT_EQ(player.Claim(offer, 65)["err"], nullptr);
  EXPECT_EQ(player.Claim(offer, 21)["err"], "Received_Already");
}

// An offer of long ago makes the player too rich for one that still waits.
TEST(Claims, PayWhatHeldAtTheBalanceOfThen) {
  TestGame test;
  TestPlayer player(test);
  player.WatchVideos(9);
  const int64_t firstDay = test.game.clock.Now();
  player.Claim(task, 505);
  player.Claim(OneRow("SpinNew", 0, "range"), 400);
  test.PassDays(5);
  player.LogIn();
  const int64_t offered = test.game.clock.Now();
  player.madeAt = firstDay;
  EXPECT_EQ(player.Claim(OneRow("SpinNew", 0, "range"), 400)["data"]["credit"], 1305);
  player.madeAt = offered;
  EXPECT_EQ(player.Claim(offer, 65)["err"], nullptr);
  test.PassDays(2);
  player.LogIn();
  player.madeAt = 0;
  EXPECT_EQ(player.Claim(offer, 65)["err"], "Claim_Wrong");
}

// The day's cards go on after midnight until the server is there again. Since then, they pay less.
TEST(Claims, LeaveTheNewDayWholeWhenTheOldOneWentOnAfterMidnight) {
  TestGame test;
  TestPlayer player(test);
  Json document = Json::parse(test.tables.Document());
  const Json card = OneRow("EverydayDiamondNew", 1, "diamondRange");
  const auto play = [&](int limit, int cards) {
    document["EverydayDiamondNew"][1]["everydayLimit"] = limit;
    test.tables = Tables(document);
    for (; cards > 0; --cards) EXPECT_EQ(player.Claim(card, 40)["err"], nullptr) << limit;
  };
  const auto logIn = [&] {
    test.PassDays(1);
    player.LogIn();
  };
  logIn();
  play(200, 2);
  logIn();
  play(200, 3);
  play(80, 2);
  EXPECT_EQ(player.Claim(card, 40)["err"], "Received_Already");
}

TEST(Claims, BelieveInLuckUpToAPoint) {
  TestGame test;
  TestPlayer player(test);
  const int64_t firstDay = test.game.clock.Now();
  const auto isWon = [&](int prize, int change) {
    player.WatchVideos(1);
    return player.Claim(OneRow("SpinNew", prize, "range"), change)["err"].is_null();
  };
  EXPECT_TRUE(isWon(2, 5000)) << "one in ten thousand";
  for (int day = 0; day < 2; ++day) {
    test.PassDays(1);
    player.LogIn();
    EXPECT_FALSE(isWon(2, 5000));
    player.madeAt = firstDay;
    EXPECT_FALSE(isWon(2, 5000)) << "whatever day they say";
    player.madeAt = 0;
    EXPECT_TRUE(isWon(0, 400));
  }

  // Cash cards bring a tenth of a dollar on average, and three tenths at most.
  const auto isPaid = [&](double amount) {
    test.PassDays(1);
    player.LogIn();
    player.WatchVideos(1);
    return player.ClaimCash(cash, amount)["err"].is_null();
  };
  for (int card = 0; card < 14; ++card) EXPECT_TRUE(isPaid(0.3)) << card;
  EXPECT_FALSE(isPaid(0.3));
  EXPECT_TRUE(isPaid(0.1));
}

TEST(Claims, PayEachTaskOnce) {
  TestGame test;
  TestPlayer player(test);
  player.WatchVideos(9);
  for (const auto& [position, change] : {std::pair(task, 505), {achievement, 707}}) {
    EXPECT_EQ(player.Claim(position, change)["err"], nullptr);
    EXPECT_EQ(player.Claim(position, change)["err"], "Received_Already");
  }
  EXPECT_NE(player.ClaimCash(OneRow("QMTask", 0, "rewardPapal"), 2)["err"], nullptr)
      << "nor in the other currency";
  test.PassDays(1);
  player.LogIn();
  EXPECT_EQ(player.Claim(task, 505)["err"], nullptr) << "a daily task";
  EXPECT_NE(player.Claim(achievement, 707)["err"], nullptr) << "an achievement";
}

TEST(Claims, PayNoTaskThatCanNotBeDoneYet) {
  TestGame test;
  TestPlayer player(test), bob(test);
  const auto isPaid = [&](int row) {
    return player.Claim(OneRow("QMTask", row, "reward"), 799 + row)["err"].is_null();
  };
  player.WatchVideos(3);
  EXPECT_FALSE(isPaid(2)) << "four videos";
  player.WatchVideos(1);
  EXPECT_TRUE(isPaid(2));
  player.Play(54);
  EXPECT_FALSE(isPaid(3)) << "two won rounds";
  EXPECT_TRUE(isPaid(5)) << "a good one";
  player.Play(6);
  EXPECT_TRUE(isPaid(3));
  bob.Send("C2S_invited", {{"code", player.code}});
  EXPECT_FALSE(isPaid(4)) << "a friend";
  bob.Befriend();
  EXPECT_TRUE(isPaid(4));
}

TEST(Claims, PayAChallengeForEachDateSinceThePlayerCame) {
  const Json onTime = OneRow("DailyChallengeCoefficient", 0, "reward");
  const Json late = OneRow("DailyChallengeCoefficient", 0, "agoReward");
  const Json chest = OneRow("Common", 5, "value");
  TestGame test;
  test.game.clock.shift += 8 * 3600;
  TestPlayer player(test);
  const auto isPaid = [&](const Json& position, int amount) {
    return player.Claim(position, amount)["err"].is_null();
  };
  EXPECT_FALSE(isPaid(late, 150)) << "nobody has missed a day before they came";
  EXPECT_TRUE(isPaid(onTime, 300));
  EXPECT_FALSE(isPaid(onTime, 300)) << "twice a day";
  EXPECT_FALSE(isPaid(chest, 1500));
  // Two hours before midnight in Greenwich it is tomorrow in Berlin.
  test.game.clock.shift += 2 * 3600;
  player.Ask("C2S_reg_login",
             {{"info", {{"tz", 2}}}, {"crypt_info", {{"uid", player.uid}, {"secret", player.secret}}}});
  EXPECT_TRUE(isPaid(late, 150));
  EXPECT_FALSE(isPaid(onTime, 300)) << "both dates are paid";
  EXPECT_TRUE(isPaid(chest, 1500)) << "for two challenges";
  EXPECT_FALSE(isPaid(chest, 1500));
}

TEST(Claims, PayForTheTimeAway) {
  TestGame test;
  TestPlayer player(test);
  player.WatchVideos(9);
  const Json away = OneRow("OfflineIncome", 0, "fixedIncome");
  test.game.clock.shift += 3600;
  EXPECT_EQ(player.Claim(away, 36)["err"], nullptr);
  EXPECT_NE(player.Claim(away, 36)["err"], nullptr);
  test.PassDays(2);
  EXPECT_NE(player.Claim(away, 1000)["err"], nullptr);
  EXPECT_EQ(player.Claim(away, 288)["err"], nullptr) << "eight hours at most";
  for (int i = 0; i < 6; ++i)
    EXPECT_EQ(player.Claim(away, 288)["err"], nullptr) << "earlier offers, whose videos were told late";
  EXPECT_EQ(player.Claim(away, 288)["err"], "Received_Already") << "nobody was away for longer";
}

// The operator asks for more, or pays less, from one day to the next.
TEST(Claims, AreNeverJudgedByTablesThatCameLater) {
  TestGame test;
  TestPlayer player(test);
  player.WatchVideos(9);
  const Json chest = OneRow("Common", 5, "value"), away = OneRow("OfflineIncome", 0, "fixedIncome");
  const auto winChallenges = [&](int count) {
    for (; count > 0; --count) {
      test.PassDays(1);
      player.LogIn();
      EXPECT_EQ(player.Claim(OneRow("DailyChallengeCoefficient", 0, "reward"), 300)["err"], nullptr);
    }
  };
  winChallenges(4);
  for (int i = 0; i < 2; ++i) EXPECT_EQ(player.Claim(chest, 1500)["err"], nullptr);
  EXPECT_EQ(player.Claim(away, 345)["err"], nullptr);
  EXPECT_EQ(player.Claim(task, 505)["err"], nullptr);
  EXPECT_EQ(player.Claim(achievement, 707)["err"], nullptr);

  Json document = Json::parse(test.tables.Document());
  document["Common"][4]["value"] = 3;                    // challenges that open the chest
  document["OfflineIncome"][0]["fixedIncome"] = 0.0001;  // diamonds a second
  document["QMTask"][1]["value"] = 9;
  test.tables = Tables(document);
  winChallenges(3);
  EXPECT_EQ(player.Claim(chest, 1500)["err"], nullptr);
  EXPECT_NE(player.Claim(chest, 1500)["err"], nullptr);
  EXPECT_EQ(player.Claim(away, 3)["err"], nullptr);
  EXPECT_EQ(player.Claim(achievement, 707)["err"], nullptr) << "another target is another task";
}

TEST(Claims, TakeAVideoForEachRewardThatAVideoPays) {
  TestGame test;
  TestPlayer player(test);
  player.WatchVideos(2);
  EXPECT_EQ(player.Claim(task, 505)["err"], nullptr);
  test.PassDays(6);
  player.LogIn();
  EXPECT_EQ(player.ClaimCash(cash, 0.1)["err"], nullptr) << "the first in cash take none";
  EXPECT_EQ(player.Claim(offer, 65)["err"], nullptr) << "the claim was lost for days";
  EXPECT_EQ(player.Claim(offer, 65)["err"], "Video_Missing");
  EXPECT_EQ(player.Claim(round, 4)["err"], nullptr) << "cards need none";
  for (int i = 0; i < 2; ++i) EXPECT_EQ(player.ClaimCash(cash, 0.1)["err"], nullptr);
  EXPECT_NE(player.ClaimCash(cash, 0.1)["err"], nullptr);
  player.WatchVideos(1);
  test.PassDays(1);
  player.LogIn();
  EXPECT_EQ(player.ClaimCash(cash, 0.1)["err"], nullptr);
  EXPECT_EQ(player.ClaimCash(cash, 0.1)["err"], nullptr) << "one may be free after a paid one";
  test.PassDays(1);
  player.LogIn();
  EXPECT_EQ(player.ClaimCash(cash, 0.1)["err"], "Video_Missing");
}

}  // namespace
}  // namespace velomir::server
