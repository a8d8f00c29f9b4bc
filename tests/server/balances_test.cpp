#include "server/balances.h"

#include <gtest/gtest.h>

#include "test_game.h"

namespace velomir::server {
namespace {

const char* email = "ann@example.com";

// What moves money, in one order or another.
const std::pair<const char*, Json> messages[] = {
    {"C2S_update_credit", {{"change", 8}, {"conf_pos", OneRow("EverydayDiamondNew", 0, "diamondRange")}}},
    {"C2S_update_credit", {{"change", 505}, {"conf_pos", task}}},
    {"C2S_update_credit", {{"change", 707}, {"conf_pos", achievement}}},
    {"C2S_update_credit", {{"change", 400}, {"conf_pos", OneRow("SpinNew", 0, "range")}}},
    {"C2S_update_credit", {{"change", -50}, {"conf_pos", OneRow("ThemeConfig", 1, "themePrice")}}},
    {"C2S_update_spec_coin", {{"change", 3}, {"conf_pos", OneRow("QMTask", 1, "rewardPapal")}}},
    {"C2S_daily_check_in", {}},
    {"C2S_common_raffle_pool_free_ticket", {{"ad", false}}},
    {"C2S_common_raffle_pool_buy_ticket", {{"price_type", 0}}},
    {"C2S_get_common_raffle_reward", {}},
    {"C2S_invite_wakeup_collect", {}},
    {"C2S_credit2USD", {{"credit", 100}}},
    {"C2S_redeem", {{"id", 1}, {"redeem_email", email}}},
    {"C2S_redeem_cash", {{"amount", 5}, {"redeem_email", email}}},
    {"C2S_redeem_spec_coin", {{"item_id", 1}, {"amount", 1}, {"redeem_email", email}}},
};

// The balances whose changes don't add up to them.
Json FalseBalances(Database& database) {
  return database.Rows(
      "SELECT players.id, currency, credit, usd, pp, sum(change) AS booked FROM players "
      "JOIN bookings ON player = players.id GROUP BY players.id, currency "
      "HAVING booked != CASE currency WHEN 'credit' THEN credit WHEN 'usd' THEN usd ELSE pp END");
}

TEST(Balances, AreTheSumOfTheirChangesWhateverHappens) {
  Json operation = TestGame::Operation("US");
  operation["conf"]["redeem_cash"]["diamond_rate"] = 100;
  TestGame test(operation);
  std::mt19937 random(1);
  std::vector<TestPlayer> players;
  for (int day = 0; day < 60; ++day) {
    TestPlayer& newcomer = players.emplace_back(test);
    newcomer.StateAge();
    newcomer.Score(999);
    for (TestPlayer& player : players) player.WatchVideos(3);
    newcomer.Send("C2S_invited", {{"code", players[random() % players.size()].code}});
    for (int i = 0; i < 100; ++i) {
      const auto& [type, data] = messages[random() % std::size(messages)];
      players[random() % players.size()].Send(type, data, random() % 2 ? std::to_string(random() % 99) : "");
    }
    test.database.Run("UPDATE orders SET status = -2 WHERE id % 3 = 0 AND status = 0");
    newcomer.Send("C2S_sign_in",
                  {{"type", "google"}, {"join", true}, {"id", "1"}, {"token", Sign("key", "google:1")}});
    test.PassDays(1);
    for (TestPlayer& player : players) player.LogIn();
    ASSERT_EQ(FalseBalances(test.database), Json::array()) << "day " << day;
  }
  // All of it was possible.
  for (const char* kind : {"gift", "cash", "PP"})
    EXPECT_FALSE(test.database.Row("SELECT id FROM orders WHERE kind = ?", kind).is_null()) << kind;
}

TEST(Balances, KeepOneSumForEachPastDayAndOneForAllOfOldClaims) {
  TestGame test;
  TestPlayer player(test);
  for (int card = 0; card < 3; ++card) player.Claim(OneRow("EverydayDiamondNew", 0, "diamondRange"), 8);
  const Json laterCard = OneRow("EverydayDiamondNew", 1, "diamondRange");
  const auto playDays = [&](int days) {
    for (; days > 0; --days) {
      test.PassDays(1);
      player.LogIn();
      EXPECT_EQ(player.Claim(laterCard, 40)["err"], nullptr);
    }
  };
  const auto sums = [&] {
    return test.database.Row("SELECT json_group_array(change) AS sums FROM bookings")["sums"];
  };
  playDays(4);
  EXPECT_EQ(sums(), "[24,40,40,40,40]");
  constexpr int kDays = kClaimedDays + 30;
  playDays(kDays - 4);
  EXPECT_EQ(Json::parse(sums().get<std::string>()).size(), kClaimedDays + 2);
  EXPECT_EQ(player.Credit(), 24 + kDays * 40);
  for (int day = 0; day < kLongestAwayDays; ++day) {
    player.madeAt = test.game.clock.Now() - day * kDaySeconds;
    EXPECT_EQ(player.Claim(laterCard, 40)["err"], "Received_Already") << day << " days ago";
  }
}

}  // namespace
}  // namespace velomir::server
