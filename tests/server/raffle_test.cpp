#include <gtest/gtest.h>

#include "test_game.h"

namespace velomir::server {
namespace {

Json State(TestPlayer& player) {
  return player.Ask("C2S_common_raffle_extra_info")["data"];
}

Json Buy(TestPlayer& player, int offer) {
  return player.Ask("C2S_common_raffle_pool_buy_ticket", {{"price_type", offer}});
}
Json Take(TestPlayer& player, bool advert) {
  return player.Ask("C2S_common_raffle_pool_free_ticket", {{"ad", advert}});
}

void Fund(TestGame& test, const TestPlayer& player, int64_t credit) {
  test.database.Run("UPDATE players SET credit = ? WHERE uid = ?", credit, player.uid);
}

TEST(Raffle, SellsTicketsUntilThePoolIsFull) {
  TestGame test;
  TestPlayer player(test), other(test);
  EXPECT_EQ(Take(player, false)["err"], "Raffle_Age");
  for (TestPlayer* one : {&player, &other}) {
    one->StateAge();
    one->WatchVideos(1);
  }
  EXPECT_EQ(Buy(player, 0)["err"], "Balance_Short");
  Fund(test, player, 10000);
  for (int offer : {-1, 3}) EXPECT_NE(Buy(player, offer)["err"], nullptr);
  EXPECT_EQ(State(player)["is_free"], 1);
  EXPECT_EQ(Take(player, false)["err"], nullptr);
  EXPECT_NE(Take(player, false)["err"], nullptr) << "one a day";
  EXPECT_EQ(Take(player, true)["err"], nullptr);
  EXPECT_EQ(Take(player, true)["err"], "Video_Missing");
  EXPECT_EQ(Buy(player, 1)["err"], nullptr);

  Json state = State(player);
  EXPECT_EQ(state["ticket"], 7);
  EXPECT_EQ(state["progress"], 0.7);
  EXPECT_EQ(state["reveal_time"], 0);
  EXPECT_EQ(state["cur_buy_cnt1"], 1);
  EXPECT_EQ(state["ad_lefts"], 2);
  EXPECT_EQ(player.Credit(), 6400);

  EXPECT_EQ(Buy(player, 2)["err"], nullptr);
  EXPECT_GT(State(other)["reveal_time"], test.game.clock.Now());
  EXPECT_NE(Buy(other, 0)["err"], nullptr) << "the sale has ended";
  for (const bool advert : {false, true})
    EXPECT_EQ(Take(other, advert)["err"], nullptr) << "but not for what was given before";
  test.PassDays(1);
  EXPECT_EQ(State(player)["ticket"], 0) << "a new draw";
  const Json late = {{"price_type", 1}, {"price", 3420}};
  EXPECT_EQ(player.Ask("C2S_common_raffle_pool_buy_ticket", late)["err"], "Price_Changed");
}

// Two phones may each have shown all that a day offers.
TEST(Raffle, GivesATicketForEachVideoThatWasOffered) {
  TestGame test;
  TestPlayer player(test);
  player.StateAge();
  player.WatchVideos(7);
  for (int video = 0; video < 6; ++video) EXPECT_EQ(Take(player, true)["err"], nullptr) << video;
  EXPECT_EQ(Take(player, true)["err"], "Raffle_Videos_Taken");
  EXPECT_EQ(State(player)["ticket"], 6);
  EXPECT_EQ(State(player)["ad_lefts"], 0);
}

// What players are told about their chances is what happens, and each prize is paid once.
TEST(Raffle, DrawsWithTheChancesThatItTells) {
  TestGame test;
  TestPlayer player(test);
  player.StateAge();
  test.SetDice(7);
  std::map<int, int> won;
  int64_t credit = 0, dollars = 0;
  Json chances;
  constexpr int kDraws = 3000;
  for (int i = 0; i < kDraws; ++i) {
    Fund(test, player, 6400);
    Buy(player, 2);
    chances = State(player)["probability"];
    test.game.clock.shift += 61;
    Json state = State(player);
    ++won[state["rank"]];
    if (state["last_reward"] == 0) continue;
    ASSERT_EQ(player.Ask("C2S_get_common_raffle_reward")["err"], nullptr);
    credit += state["credit"].get<int64_t>();
    dollars += state["USDs"].get<int64_t>();
    EXPECT_EQ(player.Credit(), state["credit"]);
  }
  for (int place : {1, 2, 3}) {
    double told = chances["reward" + std::to_string(place)].get<double>() * 2;  // as the client shows it
    EXPECT_NEAR(static_cast<double>(won[place]) / kDraws, told, 0.03) << place;
  }
  EXPECT_EQ(dollars, won[1]);
  EXPECT_EQ(player.Basic()["USD"], dollars);
  EXPECT_EQ(credit, won[2] * 1000 + won[3] * 300);
  EXPECT_NE(player.Ask("C2S_get_common_raffle_reward")["err"], nullptr);

  Json history = player.Ask("C2S_common_raffle_history")["data"]["history"];
  ASSERT_EQ(history.size(), 50u);
  EXPECT_LT(history[0]["NO"], history[49]["NO"]);
  EXPECT_TRUE(history[49]["type"] == 2 || history[49]["type"] == 3);
  player.Send("C2S_set_personal", {{"nick", "CALL 555 0100"}});
  const auto nameOfWinner = [&] {
    return player.Ask("C2S_common_raffle_history")["data"]["history"][0]["name"].get<std::string>();
  };
  EXPECT_TRUE(nameOfWinner().starts_with("Player ")) << "a stranger's text isn't shown to everybody";
  player.WatchVideos(1);
  EXPECT_EQ(nameOfWinner(), "CALL") << "strangers read the first name";
}

TEST(Raffle, DrawsThePrizesThatThereAre) {
  Json operation = TestGame::Operation("US");
  operation["conf"]["reward"] = {{{"type", 2}, {"value", 50}, {"probability", 1}}};
  TestGame test(operation);
  TestPlayer player(test);
  player.StateAge();
  Fund(test, player, 6400);
  ASSERT_EQ(Buy(player, 2)["err"], nullptr);
  EXPECT_EQ(State(player)["probability"], Json({{"reward1", 0.}, {"reward2", 0.5}, {"reward3", 0.}}));
  test.game.clock.shift += 61;
  EXPECT_EQ(State(player)["credit"], 50);
}

TEST(Raffle, PaysThePrizeThatAPhoneHasShown) {
  TestGame test;
  TestPlayer ann(test), other = ann;
  test.database.Run("INSERT INTO draws (id) VALUES (1)");
  for (const int value : {300, 1000})
    test.database.Run(
        "INSERT INTO prizes (draw, player, place, type, value, tickets, time) VALUES (1, 1, 1, 2, ?, 1, 1)",
        value);
  const auto collect = [](TestPlayer& phone) { return phone.Ask("C2S_get_common_raffle_reward")["err"]; };
  ann.madeAt = test.game.clock.Now();
  test.PassDays(1);
  other.LogIn();
  EXPECT_EQ(collect(other), nullptr);
  EXPECT_EQ(collect(ann), "Raffle_No_Prize") << "it was kept, and the other phone was faster";
  EXPECT_EQ(ann.Credit(), 300);
  EXPECT_EQ(collect(other), nullptr);
  EXPECT_EQ(ann.Credit(), 1300);
}

// Players take as many tickets as they like: all win as often as they were told, and the books balance.
TEST(Raffle, KeepsItsBooksOverAHundredDraws) {
  TestGame test;
  test.SetDice(11);
  std::vector<TestPlayer> players;
  for (int i = 0; i < 6; ++i) {
    players.emplace_back(test).StateAge();
    Fund(test, players.back(), 1000000);
  }
  double told = 0;
  int won = 0, bought = 0;
  int64_t credit = 6000000, dollars = 0;
  for (int draw = 0; draw < 100; ++draw) {
    for (int turn = draw; State(players[0])["reveal_time"] == 0; ++turn) {
      const int offer = turn % 5 == 0 ? 1 : 0;
      ASSERT_EQ(Buy(players[turn % 6], offer)["err"], nullptr);
      bought += offer == 1 ? 5 : 1;
      credit -= offer == 1 ? 3600 : 800;
    }
    for (TestPlayer& player : players) {
      const Json chances = State(player)["probability"];
      for (const Json& chance : chances) told += 2 * chance.get<double>();
    }
    test.game.clock.shift += 61;
    for (TestPlayer& player : players) {
      if (draw % 4 != 3) break;  // several wait
      for (Json state = State(player); state["last_reward"] == 1; state = State(player)) {
        ++won;
        credit += state["credit"].get<int64_t>();
        dollars += state["USDs"].get<int64_t>();
        ASSERT_EQ(player.Ask("C2S_get_common_raffle_reward")["err"], nullptr);
      }
    }
  }
  EXPECT_NEAR(won, told, 0.1 * told);
  const Json books = test.database.Row(
      "SELECT (SELECT sum(tickets) FROM tickets) AS tickets, (SELECT count(*) FROM prizes) AS prizes, "
      "sum(credit) AS credit, sum(usd) / 10000 AS dollars FROM players");
  EXPECT_EQ(books, Json({{"tickets", bought}, {"prizes", won}, {"credit", credit}, {"dollars", dollars}}));
}

}  // namespace
}  // namespace velomir::server
