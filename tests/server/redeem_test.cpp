#include <fmt/format.h>
#include <gmock/gmock.h>

#include "places/places.h"
#include "server/text.h"
#include "test_game.h"

namespace velomir::server {
namespace {

const char* email = "ann@example.com";
const char* otherEmail = "bob@example.com";

// A player who has been active for two days and has some of everything.
struct RichPlayer : TestPlayer {
  explicit RichPlayer(TestGame& test) : TestPlayer(test) {
    StateAge();
    BeActive(test, 2);
    test.database.Run("UPDATE players SET credit = 60000, usd = 70000, pp = 20000 WHERE uid = ?", uid);
  }
  void BeActive(TestGame& test, int days) {
    for (; days > 0; --days) {
      test.PassDays(1);
      LogIn();
      WatchVideos(3);
    }
  }
  Json Section(const char* name) { return Ask("C2S_info", {{"fields", {name}}})["data"][name]; }
};

TEST(Redeem, IsOfferedByRegionAndAge) {
  TestGame here, elsewhere("SE");
  const Json order = {{"id", 1}, {"redeem_email", email}};
  EXPECT_EQ(RichPlayer(elsewhere).Ask("C2S_redeem", order)["err"], "Redeem_Not_Here");
  EXPECT_EQ(TestPlayer(here).Ask("C2S_redeem", order)["err"], "Redeem_Age");
}

TEST(Redeem, SellsGiftCardsAtTheirPrice) {
  TestGame test;
  RichPlayer player(test);
  Json gift = player.Ask("C2S_gift_list", {{"country", "US"}})["data"]["gift_list"][0]["gifts"][0];
  EXPECT_EQ(player.Ask("C2S_gift_list", {{"country", "DE"}})["data"]["gift_list"], Json::array());
  EXPECT_NE(player.Ask("C2S_redeem", {{"id", gift["id"]}, {"redeem_email", "ann"}})["err"], nullptr);
  EXPECT_NE(player.Ask("C2S_redeem", {{"id", 99}, {"redeem_email", email}})["err"], nullptr);
  EXPECT_EQ(player.Credit(), 60000);

  EXPECT_EQ(player.Ask("C2S_redeem", {{"id", gift["id"]}, {"redeem_email", email}})["err"], nullptr);
  EXPECT_EQ(player.Ask("C2S_redeem", {{"id", gift["id"]}, {"redeem_email", otherEmail}})["err"],
            "Not_Enough_Days")
      << "the first has taken them";
  player.BeActive(test, 2);
  EXPECT_EQ(player.Section("personal")["free_active_days"], 2);
  EXPECT_EQ(player.Ask("C2S_redeem", {{"id", gift["id"]}, {"redeem_email", email}})["err"], "Balance_Short");
  EXPECT_EQ(player.Credit(), 10000);
  Json orders = player.Section("gifts");
  ASSERT_EQ(orders.size(), 1u);
  EXPECT_EQ(orders[0]["status"], 0);
  EXPECT_EQ(orders[0]["amount"], gift["amount"]);

  TestPlayer newcomer(test);
  newcomer.StateAge();
  EXPECT_EQ(newcomer.Ask("C2S_redeem", {{"id", 1}, {"redeem_email", email}})["err"], "Not_Enough_Days");
}

// A dollar is worth the same in every currency: 10000 diamonds and less than half an active day.
TEST(Redeem, SellsGiftCardsOfOtherCountries) {
  Json operation = TestGame::Operation("BR");
  Json& rules = operation["server"];
  rules["gift_regions"]["BR"] = 18;
  rules["currencies"] = {{"USD", 1}, {"BRL", 5}, {"EUR", 0.92}};
  operation["conf"]["redeem_cash"].update({{"currency", "R$"}, {"currency_code", "BRL"}});
  const auto offer = [&](const char* country, const char* currency, double amount, int id) {
    rules["gifts"].push_back(
        {{"country", country},
         {"provider", "Amazon"},
         {"gifts", {{{"id", id}, {"currency", currency}, {"amount", amount}, {"type", ""}}}}});
  };
  offer("BR", "BRL", 25, 10);
  offer("DE", "EUR", 4.6, 11);
  offer("FR", "EUR", 1, 12);
  TestGame abroad(operation);
  RichPlayer player(abroad);
  const auto find = [&](const char* country) {
    return player.Ask("C2S_gift_list", {{"country", country}})["data"]["gift_list"][0]["gifts"][0];
  };
  EXPECT_EQ(find("BR")["credit"], 50000);
  EXPECT_EQ(find("DE")["credit"], 50000);
  EXPECT_EQ(find("FR")["credit"], 10900) << "prices are round";
  const int64_t days = find("US")["active_days"];
  EXPECT_EQ(find("BR")["active_days"], days);
  const auto order = [&](int price, const char* provider = "Amazon") {
    player.terms =
        fmt::format("{} BRL 25.00 for {} diamonds and {} active days, within 7 days", provider, price, days);
    return player.Ask("C2S_redeem", {{"id", 10}, {"redeem_email", email}});
  };
  for (const Json& refused : {order(49999), order(50000, "Zalando")}) {
    EXPECT_EQ(refused["err"], "Offer_Changed");
    EXPECT_TRUE(refused["data"].contains("new_terms")) << "the game shows the new ones";
  }
  EXPECT_EQ(order(50000)["err"], nullptr);
  EXPECT_EQ(player.Credit(), 10000);
  EXPECT_EQ(player.Section("personal")["free_active_days"], 2 - days);
  EXPECT_EQ(player.Ask("C2S_gift_country")["data"]["countries"], (Json{"BR", "US", "DE", "FR"}));

  rules["currencies"].erase("EUR");
  EXPECT_ANY_THROW(TestGame{operation}) << "a price without a rate";
}

TEST(Redeem, KnowsNoPartsOfAYen) {
  Json operation = TestGame::Operation("JP");
  operation["server"]["gift_regions"]["JP"] = 18;
  operation["server"]["currencies"]["JPY"] = 149.87;
  operation["conf"]["redeem_cash"].update({{"currency", "¥"}, {"currency_code", "JPY"}});
  TestGame test(operation);
  RichPlayer player(test);
  EXPECT_EQ(player.LogIn()["data"]["conf"]["redeem_cash"]["USD_rate"], 150);
  EXPECT_EQ(player.Ask("C2S_redeem_cash", {{"amount", 5 * 150}, {"redeem_email", email}})["err"], nullptr);
  EXPECT_EQ(player.Basic()["USD"], 2);
}

TEST(Redeem, GivesACollectedGooglePlayCardForAVideoAndActiveDays) {
  TestGame test;
  RichPlayer player(test);
  const auto watch = [&](const char* id, double dollars = 0) {
    return player.Ask("C2S_video_watched",
                      {{"scene", "GOOGLE_PLAY_CARD"},
                       {"id", id},
                       {"amount", dollars},
                       {"proof", Sign("key", "video:" + player.uid + ":" + id)}})["data"];
  };
  const auto order = [&] { return player.Ask("C2S_redeem", {{"id", 0}, {"redeem_email", email}})["err"]; };
  watch("0");
  EXPECT_EQ(order(), "Card_Not_Yet") << "none are offered";
  Json tables = ReadJsonFile(InSource("tests/server/tables.json"));
  tables["GpCard"].push_back(tables["GpCard"][0]);
  tables["GpCard"].push_back(tables["GpCard"][0]);
  test.tables = Tables(tables);
  const Json part = watch("part", 0.5);
  EXPECT_EQ(part["googlePlayCardID"], 1) << "the next card is still to come";
  EXPECT_EQ(part["totalGooglePlayCardReward"], 0.5) << "and nothing for when there was none";
  watch("1");
  EXPECT_EQ(watch("1")["totalGooglePlayCardReward"], 2.5);
  for (const char* id : {"2", "3"}) EXPECT_EQ(watch(id)["totalGooglePlayCardReward"], 4.5) << "there are two";
  EXPECT_EQ(order(), nullptr);
  EXPECT_EQ(player.LogIn()["data"]["preferences"]["totalGooglePlayCardReward"], 2.5);
  test.database.Run("UPDATE orders SET status = -2");
  EXPECT_EQ(player.LogIn()["data"]["preferences"]["totalGooglePlayCardReward"], 4.5)
      << "what failed comes back";
  EXPECT_EQ(player.Credit(), 60000);
}

// On which it comes, whatever the phone says: else yesterday's cards and addresses could be had again today.
TEST(Redeem, SendsOnePlayersOrdersADayToAnAddress) {
  TestGame test;
  test.game.clock.shift += kDaySeconds / 2 - 600;
  RichPlayer ann(test), bob(test);
  test.database.Run("UPDATE players SET shared_days = 20, usd = 900000");
  const auto order = [&](TestPlayer& player, const char* address = email) {
    return player.Ask("C2S_redeem_cash", {{"amount", 5}, {"redeem_email", address}})["err"];
  };
  EXPECT_EQ(order(ann), nullptr);
  EXPECT_EQ(order(ann), nullptr) << "as many as the player likes";
  bob.madeAt = test.game.clock.Now() - kDaySeconds;
  EXPECT_EQ(order(bob, "Ann+2@example.com"), "Address_Used");
  EXPECT_EQ(order(bob, otherEmail), nullptr);
  test.game.clock.shift += 1200;
  EXPECT_EQ(order(bob), nullptr);
  test.database.Run("UPDATE orders SET status = -2");
  EXPECT_EQ(order(ann), nullptr) << "nothing was sent there";
}

TEST(Redeem, SendsNothingToAddressesThatNobodyHas) {
  for (const char* address : {"ann@example.com", "jörg+1@müller.de", "анна@пример.рф"})
    EXPECT_TRUE(IsEmail(address)) << address;
  for (const char* address : {"", "ann@example", "ann@@example.com", "ann@example.com\u200b",
                              "“ann”@example.com", "a n@example.com"})
    EXPECT_FALSE(IsEmail(address)) << address;
}

TEST(Redeem, PaysOutDollars) {
  TestGame test;
  RichPlayer player(test);
  auto redeem = [&](double amount) {
    return player.Ask("C2S_redeem_cash", {{"amount", amount}, {"redeem_email", email}, {"USD", true}})["err"];
  };
  for (double amount : {-5.0, 0.0, 4.0, 1e9}) EXPECT_EQ(redeem(amount), "Amount_Unknown");
  EXPECT_EQ(redeem(5), nullptr);
  EXPECT_NE(redeem(5), nullptr);
  EXPECT_EQ(player.Basic()["USD"], 2);
  EXPECT_EQ(player.Section("redeem_cashes")[0]["USD"], 5);

  for (int credit : {-10000, 0, 9999, 70000})
    EXPECT_NE(player.Ask("C2S_credit2USD", {{"credit", credit}})["err"], nullptr);
  EXPECT_EQ(player.Ask("C2S_credit2USD", {{"credit", 50000}})["data"]["USD"], 7);
  EXPECT_EQ(player.Credit(), 10000);
}

TEST(Redeem, GivesEachCashCardOnceAndADaysNumberOfThem) {
  TestGame test;
  RichPlayer ann(test), bob(test);
  auto redeem = [](TestPlayer& player, double amount) {
    Json data = {
        {"item_id", 1}, {"amount", amount}, {"redeem_email", email}, {"redeem_type", "PP"}, {"type", "PP"}};
    return player.Ask("C2S_redeem_spec_coin", data)["err"];
  };
  auto count = [&] {
    return ann.Ask("C2S_get_counter", {{"name", "redeem_limit_1_ALL"}, {"type", "daily"}})["data"]["cnt"];
  };
  EXPECT_EQ(redeem(ann, 1), "Card_Needs_bestScore");
  for (TestPlayer* player : {&ann, &bob}) player->Score(900.5);
  EXPECT_NE(redeem(ann, 2), nullptr) << "another amount";
  EXPECT_EQ(count(), 0);
  EXPECT_EQ(redeem(ann, 1), nullptr);
  EXPECT_EQ(count(), 1);
  EXPECT_EQ(redeem(ann, 1), "Card_Had");
  EXPECT_EQ(redeem(bob, 1), "Card_Gone");
  test.PassDays(1);
  EXPECT_EQ(redeem(bob, 1), nullptr);
  EXPECT_EQ(ann.Basic()["SPEC_COIN"]["PP"], 1);
  EXPECT_EQ(ann.Ask("C2S_redeem_history")["data"]["records"][0]["item_id"], 1);
}

// The game was open meanwhile, and still shows the card as ready.
TEST(Redeem, LeadsToTheNewTermsOfACardThatTakesMoreNow) {
  TestGame test;
  RichPlayer player(test);
  player.Score(900);
  Json tables = Json::parse(test.tables.Document());
  tables["PpCard"][0]["propUseCount"] = 99;
  test.tables = Tables(tables);
  const Json answer =
      player.Ask("C2S_redeem_spec_coin", {{"item_id", 1}, {"amount", 1}, {"redeem_email", email}});
  EXPECT_EQ(answer["err"], "Card_Needs_propUseCount");
  EXPECT_EQ(answer["data"]["new_terms"], true);
}

TEST(Redeem, SellsCashCardsToNewEnoughGames) {
  for (const auto& [version, isNew] :
       {std::pair{"", false}, {"1.4.9", false}, {"1.5", true}, {"1.10", true}, {"2", true}}) {
    TestGame test;
    RichPlayer player(test);
    player.version = version;
    player.LogIn();
    player.Score(900);
    const Json order = {{"item_id", 1}, {"amount", 1}, {"redeem_email", email}};
    EXPECT_EQ(player.Ask("C2S_redeem_spec_coin", order)["err"], isNew ? Json() : Json("Cash_Update"))
        << version;
  }
}

TEST(Redeem, GivesBackWhatAFailedOrderTook) {
  TestGame test;
  RichPlayer player(test);
  player.Score(900);
  const Json before = player.Basic();
  const std::pair<const char*, Json> orders[] = {
      {"C2S_redeem", {{"id", 1}}},
      {"C2S_redeem_cash", {{"amount", 5}}},
      {"C2S_redeem_spec_coin", {{"item_id", 1}, {"amount", 1}}},
  };
  for (auto [type, order] : orders) {
    order["redeem_email"] = email;
    EXPECT_EQ(player.Ask(type, order)["err"], nullptr) << type;
    EXPECT_NE(player.Basic(), before) << type;
    for (int status : {-1, -2, -2}) test.database.Run("UPDATE orders SET status = ?", status);
    EXPECT_ANY_THROW(test.database.Run("UPDATE orders SET status = 0")) << "it could fail a second time";
    EXPECT_EQ(player.Basic(), before) << type;
    test.database.Run("DELETE FROM orders");
  }
}

// Players are told that they are paid or get their money back in time.
TEST(Redeem, GivesBackWhatIsNotSentInTime) {
  TestGame test;
  RichPlayer ann(test), bob(test);
  const auto order = [](TestPlayer& player, const char* to) {
    player.Score(900);
    return player.Ask("C2S_redeem_spec_coin", {{"item_id", 1}, {"amount", 1}, {"redeem_email", to}})["err"];
  };
  const auto status = [](TestPlayer& player) {
    return player.Ask("C2S_redeem_history")["data"]["records"][0]["status"];
  };
  EXPECT_EQ(order(ann, email), nullptr);
  test.database.Run("UPDATE orders SET status = 1");
  test.PassDays(1);
  EXPECT_EQ(order(bob, otherEmail), nullptr);
  test.database.Run("UPDATE orders SET status = 2 WHERE status = 0");
  EXPECT_EQ(test.database.Rows("SELECT email FROM waiting_orders").dump(),
            R"([{"email":"bob@example.com"}])");
  test.PassDays(2);
  ann.LogIn();
  EXPECT_EQ(status(bob), 2) << "it still waits";
  EXPECT_EQ(bob.Basic()["SPEC_COIN"]["PP"], 1);
  test.PassDays(1);
  ann.LogIn();
  EXPECT_EQ(status(ann), 1) << "it was sent";
  EXPECT_EQ(status(bob), -2);
  EXPECT_EQ(bob.Basic()["SPEC_COIN"]["PP"], 2);
}

// Phones know by it what they have told of.
TEST(Redeem, NoTwoOrdersOfAPlayerMoveOnAtTheSameTime) {
  TestGame test;
  RichPlayer ann(test);
  for (int i = 0; i < 3; ++i)
    test.database.Run(
        "INSERT INTO orders (player, time, day, kind, price, amount, currency, country, email) "
        "SELECT id, 1, 0, 'gift', 0, 1, 'USD', 'US', 'a@a.a' FROM players");
  test.PassDays(1);
  ann.LogIn();
  EXPECT_EQ(test.database.Row("SELECT count(DISTINCT status_time) AS n FROM orders WHERE status = -2")["n"],
            3);
}

TEST(Redeem, TellsWhoeverSendsItWhatWasOrdered) {
  TestGame test;
  Json tables = ReadJsonFile(InSource("tests/server/tables.json"));
  tables["PpCard"][0].update({{"giftCardType", 1}, {"provider", "Amazon"}});
  test.tables = Tables(tables);
  RichPlayer player(test);
  player.Score(900);
  player.Ask("C2S_redeem_cash", {{"amount", 5}, {"redeem_email", email}});
  player.Ask("C2S_redeem_spec_coin", {{"item_id", 1}, {"amount", 1}, {"redeem_email", otherEmail}});
  test.database.Run("UPDATE orders SET provider = 'Skrill' WHERE kind = 'cash'");
  EXPECT_EQ(test.database.Rows("SELECT kind, provider FROM waiting_orders").dump(),
            R"([{"kind":"gift card","provider":"Amazon"},{"kind":"payment","provider":"Skrill"}])");

  const auto refuse = [&](size_t letters) {
    test.database.Run("UPDATE orders SET status = -2, reason = ?", std::string(letters, 'n'));
  };
  EXPECT_ANY_THROW(refuse(51)) << "the player's screen has no room";
  refuse(50);
}

TEST(Redeem, TellsHowOrdersStandWithTheNextHeartbeat) {
  TestGame test;
  test.PassDays(30);
  RichPlayer player(test);
  player.Score(900);
  TestPlayer otherPhone = player;
  const auto hearOn = [](TestPlayer& phone, const char* type = "C2S_heartbeat", Json data = nullptr) -> Json {
    for (const Json& news : phone.Send(type, data))
      if (news["type"] == "S2C_redeem_history") return news["data"]["records"][0];
    return nullptr;
  };
  const auto hear = [&] { return hearOn(player); };
  const Json order = {{"item_id", 1}, {"amount", 1}, {"redeem_email", email}};
  EXPECT_EQ(hearOn(player, "C2S_redeem_spec_coin", order)["status"], 0);
  EXPECT_EQ(hear(), nullptr) << "it came with the answer";
  EXPECT_EQ(hearOn(otherPhone)["status"], 0);
  for (int status : {1, 3}) {
    test.database.Run("UPDATE orders SET status = ?", status);
    const Json news = hear();
    EXPECT_EQ(news["status"], status);
    EXPECT_NEAR(news["status_time"], test.game.clock.Now(), 5);
    EXPECT_EQ(hear(), nullptr);
  }
  EXPECT_ANY_THROW(test.database.Run("UPDATE orders SET status = 7"));
  test.database.Run("UPDATE orders SET status = -2, reason = 'No such account.'");
  EXPECT_EQ(hear()["reason"], "No such account.");
  player.LogIn(true);
  EXPECT_EQ(hear()["reason"], "No such account.") << "the connection may have broken off before it came";
  EXPECT_EQ(player.Basic()["SPEC_COIN"]["PP"], 2);
}

TEST(Redeem, PaysTheTrialCardForTimeAndFriends) {
  TestGame test;
  TestPlayer player(test);
  player.StateAge();
  auto redeem = [&] {
    Json data = {{"amount", 1}, {"redeem_email", email}, {"paypal_trial", true}};
    return player.Ask("C2S_redeem_cash", data)["err"];
  };
  EXPECT_EQ(redeem(), "Trial_Play");
  // A heartbeat counts the time since the last one, an advert an hour.
  player.Play(60);
  test.game.clock.shift += 3600;
  player.Send("C2S_heartbeat");
  auto online = [&] {
    return player.Ask("C2S_info",
                      {{"fields", {"paypal_trial"}}})["data"]["paypal_trial"]["valid_online_time"];
  };
  EXPECT_NEAR(online(), 60, 5);
  EXPECT_EQ(player.Ask("C2S_paypaltrial_reduce_time")["err"], "Video_Missing");
  player.WatchVideos(1);
  EXPECT_EQ(player.Ask("C2S_paypaltrial_reduce_time")["data"]["status"], 0);
  EXPECT_EQ(player.Ask("C2S_paypaltrial_reduce_time")["err"], "Video_Missing") << "one for each video";
  EXPECT_NEAR(online(), 3660, 5);

  test.database.Run("UPDATE players SET online = 24 * 3600 WHERE uid = ?", player.uid);
  EXPECT_EQ(redeem(), "Trial_Friends");
  for (int i = 0; i < 2; ++i) {
    TestPlayer bob(test);
    bob.Send("C2S_invited", {{"code", player.code}});
    EXPECT_NE(redeem(), nullptr);
    bob.Befriend();
  }
  EXPECT_EQ(redeem(), nullptr);
  EXPECT_EQ(redeem(), "Trial_Had");
  test.database.Run("UPDATE orders SET status = -2");
  EXPECT_EQ(redeem(), nullptr) << "a refused order gives the card back";
}

}  // namespace
}  // namespace velomir::server
