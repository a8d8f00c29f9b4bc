#include <gmock/gmock.h>

#include "test_game.h"

// The second day, the second order and the second phone: where faults get through that a first success hides.

namespace velomir::server {
namespace {

Json Section(TestPlayer& player, const char* name) {
  return player.Ask("C2S_info", {{"fields", {name}}})["data"][name];
}

struct Stories : testing::Test {
  TestGame test;
  TestPlayer ann{test};

  void SignIn(TestPlayer& player) {
    ASSERT_EQ(
        player.Ask(
            "C2S_sign_in",
            {{"type", "google"}, {"join", true}, {"id", "1"}, {"token", Sign("key", "google:1")}})["err"],
        nullptr);
    player.LogIn();
  }
  Json Buy(TestPlayer& player, const char* order, const char* product = "vip") {
    return player.Verify(order, test.game.clock.Now() + 30 * kDaySeconds, product);
  }
  void Fund(TestPlayer& player) {
    player.StateAge();
    test.database.Run("UPDATE players SET credit = 70000, usd = 70000, pp = 20000 WHERE uid = ?", player.uid);
  }
  // The next day, with the videos of an active one.
  void NextDay(TestPlayer& player) {
    test.PassDays(1);
    player.LogIn();
    player.WatchVideos(3);
  }
};

TEST_F(Stories, AGuestKeepsEverythingInTheirAccount) {
  TestPlayer guest(test), bob(test);
  SignIn(ann);
  Buy(ann, "1");
  bob.Send("C2S_invited", {{"code", guest.code}});
  Fund(guest);
  for (int day = 0; day < 2; ++day) NextDay(guest);
  guest.Score(900);
  const std::pair<const char*, Json> orders[] = {
      {"C2S_redeem", {{"id", 1}, {"redeem_email", "a@a.a"}}},
      {"C2S_redeem_spec_coin", {{"item_id", 1}, {"amount", 1}, {"redeem_email", "b@b.b"}}}};
  for (const auto& [type, order] : orders) ASSERT_EQ(guest.Ask(type, order)["err"], nullptr);
  Buy(guest, "2");
  Buy(guest, "3", "iap_box");
  guest.Ask("C2S_common_raffle_pool_free_ticket");
  test.database.Run(
      "INSERT INTO prizes (draw, player, place, type, value, tickets, time) SELECT 1, id, 3, 2, 300, 1, 1 "
      "FROM "
      "players WHERE uid = ?",
      guest.uid);

  SignIn(guest);
  EXPECT_EQ(Section(guest, "gifts").size(), 1u);
  EXPECT_EQ(guest.Ask("C2S_redeem_history")["data"]["records"].size(), 1u);
  EXPECT_EQ(guest.Ask("C2S_redeem_spec_coin", orders[1].second)["err"], "Card_Had");
  EXPECT_EQ(guest.Ask("C2S_common_raffle_extra_info")["data"]["ticket"], 1);
  EXPECT_EQ(guest.Ask("C2S_get_common_raffle_reward")["err"], nullptr);
  Json items = guest.Basic()["IAP_items"];
  ASSERT_EQ(items.size(), 2u);
  EXPECT_NEAR(items[1]["expire_time"].get<double>(), test.game.clock.Now() + 58 * kDaySeconds, 60)
      << "what was left of ann's, and the guest's";
  EXPECT_EQ(Buy(guest, "2")["status"], 0);
  EXPECT_EQ(guest.Basic()["IAP_items"], items) << "a receipt counts once";
  EXPECT_EQ(Section(guest, "personal")["free_active_days"], 0) << "the order has taken them";
  EXPECT_EQ(guest.LogIn()["data"]["preferences"]["allVideo"], 6);

  EXPECT_EQ(Section(guest, "invite")["friends"], Json({bob.uid}));
  const int64_t before = guest.Credit();
  bob.Befriend();
  EXPECT_EQ(guest.Credit(), before + 500);
}

TEST_F(Stories, AnOrderInAnotherCurrencyIsSentAndTheNextHasToWait) {
  Json operation = TestGame::Operation("US");
  operation["conf"]["redeem_cash"].update({{"currency", "€"}, {"currency_code", "EUR"}});
  operation["server"]["currencies"]["EUR"] = 0.9;
  TestGame abroad(operation);
  TestPlayer player(abroad);
  player.StateAge();
  abroad.database.Run("UPDATE players SET usd = 120000");
  const auto order = [&](double amount) {
    return player.Ask("C2S_redeem_cash",
                      {{"amount", amount}, {"redeem_email", "Ann+1@example.com"}, {"mobile", "0171"}})["err"];
  };
  EXPECT_EQ(order(4.5), "Not_Enough_Days");
  const auto nextDay = [&] {
    abroad.PassDays(1);
    player.LogIn();
    player.WatchVideos(3);
  };
  for (int day = 0; day < 4; ++day) nextDay();
  EXPECT_EQ(order(5), "Amount_Unknown") << "in dollars";
  EXPECT_EQ(order(4.5), nullptr);
  abroad.database.Run("UPDATE orders SET status = -2");
  EXPECT_EQ(player.Basic()["USD"], 12);
  EXPECT_EQ(Section(player, "personal")["free_active_days"], 4) << "what failed takes nothing";
  EXPECT_EQ(order(4.5), nullptr) << "on the same day";
  EXPECT_EQ(player.Basic()["USD"], 7);
  abroad.database.Run("UPDATE orders SET status = 1 WHERE id = 2");
  Json sent = Section(player, "redeem_cashes")[0];
  EXPECT_EQ(sent["status"], 1);
  EXPECT_EQ(sent["amount"], 4.5);
  EXPECT_EQ(sent["currency"], "EUR");
  EXPECT_EQ(sent["USD"], 5);

  EXPECT_EQ(order(4.5), nullptr) << "whatever is ready can be ordered";
  for (int day = 0; day < 2; ++day) nextDay();
  EXPECT_EQ(order(4.5), "Balance_Short");
  EXPECT_EQ(player.Basic()["USD"], 2);
}

TEST_F(Stories, TermsShownAreTheTermsTaken) {
  Json operation = TestGame::Operation("US");
  operation["conf"].update({{"sale_rate", 0.1}, {"sale_max", 0.15}});
  operation["server"]["raffle_pool"] = 100;
  TestGame sale(operation);
  TestPlayer player(sale);
  player.StateAge();
  sale.database.Run("UPDATE players SET credit = 10000");
  int64_t balance = 10000;
  for (const int price : {800, 720, 680, 680}) {
    player.Ask("C2S_common_raffle_pool_buy_ticket", {{"price_type", 0}});
    balance -= price;
    EXPECT_EQ(player.Credit(), balance);
  }

  EXPECT_EQ(Buy(ann, "1")["status"], 0);
  test.PassDays(29);
  Json renewed = Buy(ann, "1")["IAP_Item"];
  EXPECT_NEAR(renewed["expire_time"].get<double>(), test.game.clock.Now() + 30 * kDaySeconds, 5);
  EXPECT_EQ(renewed["count"], 1);
  test.PassDays(50);
  renewed = Buy(ann, "3")["IAP_Item"];
  EXPECT_NEAR(renewed["expire_time"].get<double>(), test.game.clock.Now() + 30 * kDaySeconds, 5);
}

TEST_F(Stories, AWeekIsReadBackAsItWas) {
  // A season begins on Monday.
  test.PassDays(7 - (test.game.clock.Day() + 3) % 7);
  TestPlayer bob(test);
  bob.Send("C2S_invited", {{"code", ann.code}});
  bob.Send("C2S_set_personal", {{"nick", "Bob"}, {"mobile", "+49 171 1"}, {"email", "bob@example.com"}});
  bob.Score(800);
  int64_t credit = 2000;
  for (int day = 0; day < 7; ++day) {
    bob.LogIn();
    bob.WatchVideos(1);
    EXPECT_EQ(bob.Claim(task, 505)["err"], nullptr) << day;
    EXPECT_EQ(bob.Claim(OneRow("EverydayDiamondNew", day ? 1 : 0, "diamondRange"), day ? 40 : 8)["err"],
              nullptr);
    credit += 505 + (day ? 40 : 8);
    test.PassDays(1);
  }
  Json login = bob.LogIn()["data"];
  EXPECT_EQ(login["basic"]["credit"], credit);
  EXPECT_EQ(login["login_days"], 8);
  EXPECT_EQ(login["personal"]["mobile"], "+49 171 1");
  EXPECT_EQ(login["personal"]["email"], "bob@example.com");
  EXPECT_EQ(login["personal"]["invited"], 1);

  Json friends = Section(ann, "rank_commision");
  EXPECT_EQ(friends[0]["nick"], "Bob");
  EXPECT_EQ(friends[0]["pending_commission"]["credit"], 7 * 505 / 10);
  EXPECT_EQ(ann.Credit(), 500) << "for a friend who stayed";

  Json ranking = ann.Ask("C2S_ranking_v2")["data"];
  EXPECT_EQ(ranking["cur_season"]["ranking"].size(), 1u) << "who has played in the new week";
  EXPECT_EQ(ranking["pre_season"]["ranking"][0]["score"], 800);
}

TEST_F(Stories, LateClaimsCountForTheDayBefore) {
  ann.WatchVideos(9);
  for (int day = 0; day < 2; ++day) {
    test.PassDays(1);
    ann.LogIn();
  }
  for (int day = 0; day < 2; ++day)
    EXPECT_EQ(ann.Claim(task, 505)["err"], nullptr) << "yesterday's and today's";
  EXPECT_EQ(ann.Claim(task, 505)["err"], "Received_Already");
  test.PassDays(1);
  ann.LogIn();
  EXPECT_EQ(ann.Claim(task, 505)["err"], nullptr);
  EXPECT_NE(ann.Claim(task, 505)["err"], nullptr);
}

TEST_F(Stories, WhatArrivesAfterMidnightLeavesTheNextDayWhole) {
  const auto takeAll = [&] {
    Json refusals = Json::array();
    const auto note = [&](const char* what, const Json& answer) {
      if (!answer["err"].is_null()) refusals.push_back(what);
    };
    for (const char* type : {"C2S_daily_check_in", "C2S_daily_sign_in", "C2S_common_raffle_pool_free_ticket"})
      note(type, ann.Ask(type));
    note("time away", ann.Claim(OneRow("OfflineIncome", 0, "fixedIncome"), 36));
    return refusals;
  };
  const auto state = [&] {
    const Json login = ann.LogIn()["data"];
    return Json{login["basic"]["daily_check_in"]["next_time"] == 0, !login["daily_sign_in"].is_null()};
  };
  ann.StateAge();
  ann.WatchVideos(2);
  const int64_t midnight = (test.game.clock.Day() + 2) * kDaySeconds;
  for (const int64_t time : {midnight - 900, midnight + 600}) {
    test.game.clock.shift += time - test.game.clock.Now();
    ann.LogIn();
  }
  ann.madeAt = midnight - 600;
  EXPECT_EQ(takeAll(), Json::array());
  EXPECT_EQ(ann.Ask("C2S_daily_sign_in")["err"], "Daily_Taken");
  ann.madeAt = 0;
  EXPECT_EQ(state(), Json({true, true})) << "the new day's are open";
  test.game.clock.shift += 2400;
  EXPECT_EQ(takeAll(), Json::array()) << "an hour after the last time";
  EXPECT_EQ(state(), Json({false, false}));
}

TEST_F(Stories, NobodyGainsADayByALieAboutTheTime) {
  const int64_t now = test.game.clock.Now();
  EXPECT_EQ(ann.Ask("C2S_daily_check_in")["err"], nullptr);
  for (const int64_t lie : {int64_t{1}, now - kDaySeconds, now + kDaySeconds, now * 1000}) {
    ann.madeAt = lie;
    EXPECT_NE(ann.Ask("C2S_daily_check_in")["err"], nullptr) << lie;
  }
}

TEST_F(Stories, ANewDayBeginsForThoseWhoLeftTheGameOpen) {
  const auto readDay = [&] {
    Json login = ann.LogIn()["data"];
    Json raffle = ann.Ask("C2S_common_raffle_extra_info")["data"];
    return Json{{"videos", login["preferences"]["todayVideo"]},
                {"check-in", login["basic"]["daily_check_in"]["next_time"]},
                {"wake up", login["invite_wakeup"]["can_wakeup"]},
                {"adverts", Section(ann, "paypal_trial")["today_watchad_cnt"]},
                {"counter", ann.Ask("C2S_get_counter", {{"name", "n"}, {"type", "daily"}})["data"]["cnt"]},
                {"free ticket", raffle["is_free"]},
                {"tickets", raffle["ad_lefts"]}};
  };
  ann.StateAge();
  const Json fresh = readDay();
  ann.WatchVideos(2);
  for (const char* type : {"C2S_daily_check_in", "C2S_invite_wakeup", "C2S_paypaltrial_reduce_time",
                           "C2S_common_raffle_pool_free_ticket"})
    EXPECT_EQ(ann.Ask(type)["err"], nullptr) << type;
  EXPECT_EQ(ann.Ask("C2S_common_raffle_pool_free_ticket", {{"ad", true}})["err"], nullptr);
  ann.Send("C2S_add_counter", {{"name", "n"}, {"type", "daily"}});
  const Json used = readDay();
  for (const auto& [name, value] : fresh.items()) EXPECT_NE(used[name], value) << name;

  EXPECT_EQ(ann.Send("C2S_heartbeat").size(), 1u);
  test.PassDays(1);
  EXPECT_EQ(ann.Send("C2S_heartbeat").back()["type"], "S2C_unlogined") << "the game logs in again";
  EXPECT_EQ(readDay(), fresh);
  EXPECT_EQ(ann.Send("C2S_heartbeat").size(), 1u);

  TestPlayer otherPhone = ann;
  otherPhone.LogIn();
  test.PassDays(1);
  for (TestPlayer* phone : {&ann, &otherPhone}) {
    EXPECT_EQ(phone->Send("C2S_heartbeat").back()["type"], "S2C_unlogined") << "on each phone";
    phone->LogIn();
  }
}

// Ann has an account, and plays as a guest on a new phone, from which she invites two friends before she
// signs in.
TEST_F(Stories, AnAccountPaysForFriendsOfItsGuests) {
  TestPlayer guest(test), bob(test), eve(test);
  const auto earn = [](TestPlayer& player, int diamonds) {
    player.WatchVideos(1);
    ASSERT_EQ(player.Claim(task, diamonds)["err"], nullptr);
  };
  SignIn(ann);
  ann.WatchVideos(2);
  guest.WatchVideos(3);
  SignIn(guest);
  EXPECT_EQ(guest.LogIn()["data"]["preferences"]["todayVideo"], 5) << "of both phones";

  earn(bob, 505);
  for (TestPlayer* one : {&bob, &eve})
    ASSERT_EQ(one->Ask("C2S_invited", {{"code", guest.code}})["err"], nullptr);
  const auto collect = [&] {
    const int64_t before = ann.Credit();
    ann.Ask("C2S_invite_wakeup_collect");
    return ann.Credit() - before;
  };
  EXPECT_EQ(collect(), 0) << "what Bob had before is his";
  for (int day = 0; day < 2; ++day) {
    test.PassDays(1);
    for (TestPlayer* one : {&ann, &bob, &eve}) one->LogIn();
    earn(bob, 505);
    earn(eve, 505);
    EXPECT_EQ(collect(), day ? 2 * 51 : 2 * 50) << day;
  }
}

// The second order, the second draw and the second price.
TEST_F(Stories, EachOrderIsOneHoweverItIsAsked) {
  Fund(ann);
  test.database.Run("UPDATE players SET credit = 100000");
  ann.Play(600);
  ann.Send("C2S_preferences", {{"max_score", 900}});
  const auto card = [&](const char* email) {
    return ann.Ask("C2S_redeem_spec_coin", {{"item_id", 1}, {"amount", 1}, {"redeem_email", email}})["err"];
  };
  for (int day = 0; day < 2; ++day) NextDay(ann);
  ASSERT_EQ(card("ann@example.com"), nullptr);
  for (const int status : {0, 1, 3}) {
    test.database.Run("UPDATE orders SET status = ?", status);
    EXPECT_EQ(card("other@example.com"), "Card_Had") << status;
  }
  EXPECT_NE(ann.Ask("C2S_credit2USD", {{"credit", 10000}, {"USD", 2}})["err"], nullptr)
      << "the rate has changed";

  test.database.Run("UPDATE players SET credit = 100000");
  ann.Ask("C2S_common_raffle_pool_buy_ticket", {{"price_type", 2}});
  const auto draw = [&] { return ann.Ask("C2S_common_raffle_extra_info")["data"]["reveal_time"]; };
  const Json told = draw();
  EXPECT_GT(told, 0);
  test.game.clock.shift += 20;
  EXPECT_EQ(ann.Ask("C2S_common_raffle_pool_free_ticket", {{"ad", true}})["err"], nullptr);
  EXPECT_EQ(draw(), told) << "a late ticket puts nothing off";
}

// Players come at any hour of their day: its challenge is theirs, and so is one for each date after that. In
// the end they fly to the far east.
TEST(Dates, HaveAChallengeWhereThePlayerLives) {
  const Json onTime = OneRow("DailyChallengeCoefficient", 0, "reward");
  constexpr int kEast = 14;
  for (const int home : {-10, -5, 0, 5, 12})
    for (int hour = 1; hour < 24; hour += 4) {
      TestGame test;
      const int64_t midnight = kDaySeconds - test.game.clock.Now() % kDaySeconds - home * 3600;
      test.game.clock.shift += midnight + kDaySeconds + hour * 3600;
      TestPlayer player(test);
      const auto logIn = [&](int zone) {
        player.Ask("C2S_reg_login", {{"info", {{"tz", zone}}},
                                     {"crypt_info", {{"uid", player.uid}, {"secret", player.secret}}}});
      };
      for (int day = 0; day < 3; ++day) {
        if (day > 0) test.PassDays(1);
        logIn(home);
        EXPECT_EQ(player.Claim(onTime, 300)["err"], nullptr) << home << " " << hour << " " << day;
      }
      if (hour + kEast - home < 24) continue;  // it isn't tomorrow there
      logIn(kEast);
      EXPECT_EQ(player.Claim(onTime, 300)["err"], nullptr) << home << " " << hour;
    }
}

// One phone has no connection from the first of January on, and its player goes on with the other.
TEST(TwoPhones, ThroughThreeDays) {
  TestGame test;
  constexpr int64_t kNewYear = 1798761600, kHour = 3600;
  const auto go = [&](int64_t time) { test.game.clock.shift += time - test.game.clock.Now(); };
  go(kNewYear + 8 * kHour);
  TestPlayer ann(test), other = ann;
  ann.StateAge();
  test.database.Run("UPDATE players SET credit = 1000000");
  const auto exchange = [](TestPlayer& phone, const char* op) {
    return phone.Ask("C2S_credit2USD", {{"credit", 400000}}, op)["err"];
  };
  const auto ticket = [](TestPlayer& phone, const char* op) {
    return phone.Ask("C2S_common_raffle_pool_free_ticket", {{"ad", true}}, op)["err"];
  };
  const auto away = [](TestPlayer& phone, const char* op) {
    return phone.Claim(OneRow("OfflineIncome", 0, "fixedIncome"), 36, op)["err"];
  };
  EXPECT_EQ(exchange(ann, "booked"), nullptr);

  go(kNewYear + 20 * kHour);
  other.LogIn();
  other.WatchVideos(2);
  EXPECT_EQ(ticket(other, "its ticket"), nullptr);
  EXPECT_EQ(away(other, "its time away"), nullptr);
  other.Ask("C2S_set_personal", {{"nick", "Anna"}}, "newer");
  go(kNewYear + 33 * kHour);
  other.LogIn();
  EXPECT_EQ(other.Ask("C2S_daily_check_in", {}, "its check-in")["err"], nullptr);
  EXPECT_EQ(other.Credit(), 600000 + 36 + 40);

  go(kNewYear + 60 * kHour);
  ann.madeAt = kNewYear + 12 * kHour;
  ann.name = "exchange of 400,000 diamonds";
  ann.LogIn(true);
  EXPECT_EQ(exchange(ann, "kept"), "Request_Lapsed");
  EXPECT_EQ(exchange(ann, "booked"), nullptr) << "what was booked is answered as booked";
  ann.WatchVideos(2);
  EXPECT_EQ(ticket(ann, "ticket"), nullptr) << "a watched video pays";
  EXPECT_EQ(away(ann, "time away"), nullptr);
  EXPECT_EQ(ann.Ask("C2S_daily_check_in", {}, "check-in")["err"], nullptr) << "the first day's";
  EXPECT_EQ(ann.Ask("C2S_set_personal", {{"nick", "Ann"}}, "older")["data"]["nick"], "Anna");
  ann.madeAt = 0;
  ann.Ask("C2S_set_personal", {{"nick", "Ann"}});
  ann.madeAt = test.game.clock.Now() - 5;
  EXPECT_EQ(ann.Ask("C2S_set_personal", {{"nick", "Annie"}}, "late clock")["data"]["nick"], "Annie");
  EXPECT_EQ(ann.Credit(), 600000 + 2 * (36 + 40));
  EXPECT_EQ(Section(ann, "basic")["daily_check_in"]["next_time"], 0) << "today's is open";

  ann.madeAt = test.game.clock.Now();
  EXPECT_EQ(exchange(ann, "new"), nullptr);
}

TEST(TwoPhones, HaveWhatTheirOwnDaysBring) {
  TestGame test;
  TestPlayer ann(test), other = ann;
  ann.madeAt = test.game.clock.Now();
  ann.WatchVideos(2);
  const auto play = [](TestPlayer& phone, int row, int change) {
    int paid = 0;
    while (phone.Claim(OneRow("EverydayDiamondNew", row, "diamondRange"), change)["err"].is_null()) ++paid;
    return paid;
  };
  for (int day = 0; day < 3; ++day) {
    test.PassDays(1);
    other.LogIn();
    EXPECT_GT(play(other, 1, 40), 0);
    other.WatchVideos(1);
    EXPECT_EQ(other.Claim(task, 505)["err"], nullptr);
  }
  ann.LogIn(true);
  EXPECT_EQ(play(ann, 0, 8), 3) << "as on the first day";
  EXPECT_EQ(ann.Claim(task, 505)["err"], nullptr) << "a watched video pays";
}

// The game counts up to the balance that it knows when the answer comes.
TEST_F(Stories, ARepeatedAnswerTellsItsBalanceAgain) {
  test.database.Run("UPDATE players SET credit = 50000");
  const auto exchange = [&] { return ann.Send("C2S_credit2USD", {{"credit", 10000}}, "a"); };
  const auto first = exchange();
  EXPECT_EQ(first.size(), 3u);
  EXPECT_EQ(exchange(), first);
}

}  // namespace
}  // namespace velomir::server
