#include "server/game.h"

#include <gtest/gtest.h>

#include "server/handlers.h"
#include "test_game.h"

namespace velomir::server {
namespace {

TEST(Game, BooksARepeatedOperationOnce) {
  TestGame test;
  TestPlayer player(test);
  player.WatchVideos(2);
  Json first = player.Claim(task, 505, "a");
  EXPECT_EQ(first["op"], "a");
  EXPECT_EQ(first["data"]["credit"], 505);
  player.Claim(achievement, 707, "b");
  EXPECT_EQ(player.Claim(task, 505, "a"), first);
  EXPECT_EQ(player.Credit(), 1212);

  Json refused = player.Claim(task, 1, "c");
  EXPECT_NE(refused["err"], nullptr);
  EXPECT_EQ(player.Claim(task, 1, "c"), refused);
  EXPECT_NE(player.Ask("C2S_credit2USD", {{"credit", 10000}}, "a")["err"], nullptr)
      << "another kind of message";

  player.Ask("C2S_daily_sign_in");
  refused = player.Ask("C2S_daily_sign_in", nullptr, "e");
  EXPECT_NE(refused["data"], nullptr) << "what the game has to show";
  EXPECT_EQ(player.Ask("C2S_daily_sign_in", nullptr, "e"), refused);

  for (int repeat = 0; repeat < 2; ++repeat) player.Send("C2S_add_counter", {{"name", "n"}, {"cnt", 2}}, "d");
  EXPECT_EQ(player.Ask("C2S_get_counter", {{"name", "n"}})["data"]["cnt"], 2);
}

TEST(Game, KeepsFirstAnswersAsLongAsAPhoneMayAskAgain) {
  TestGame test;
  TestPlayer player(test);
  const auto kept = [&] {
    return test.database.Row(
        "SELECT (SELECT count(*) FROM operations) + (SELECT count(*) FROM credit_operations) AS n")["n"];
  };
  player.WatchVideos(1);
  player.madeAt = test.game.clock.Now();
  EXPECT_EQ(player.Claim(task, 505, "a")["data"]["credit"], 505);
  EXPECT_NE(player.Claim(task, 1, "refused")["err"], nullptr);
  test.PassDays(kLongestAwayDays - 1);
  player.WatchVideos(1);
  EXPECT_EQ(player.Claim(task, 505, "a")["data"]["credit"], 505) << "the first answer";
  test.PassDays(4);
  TestPlayer other(test);
  other.WatchVideos(1);
  for (const int change : {505, 1}) other.Claim(task, change, std::to_string(change));
  EXPECT_EQ(kept(), 2) << "those of the other one";
  EXPECT_NE(player.Claim(task, 505, "a")["err"], nullptr) << "nothing is worked again";
  EXPECT_EQ(player.Credit(), 505);
}

// Months have up to 31 days, and two visits can lie at their ends.
TEST(Game, PaysWhatAPhoneHasKeptFromOneMonthToTheNext) {
  TestGame test;
  TestPlayer player(test);
  player.WatchVideos(1);
  player.madeAt = test.game.clock.Now();
  test.PassDays(61);
  player.LogIn();
  EXPECT_EQ(player.Claim(task, 505, "kept")["err"], nullptr);
  test.PassDays(2);
  EXPECT_EQ(player.Claim(task, 505, "kept too long")["err"], "Request_Too_Late");
}

// Then the answer may be gone, too, and nobody could say that nothing was taken.
TEST(Game, LetsWhatAPhoneHasKeptTooLongLapseWithoutAWordTooMuch) {
  TestGame test;
  TestPlayer player(test);
  test.database.Run("UPDATE players SET credit = 20000");
  player.madeAt = test.game.clock.Now();
  const auto exchange = [&](const char* op) {
    return player.Ask("C2S_credit2USD", {{"credit", 10000}}, op)["err"];
  };
  EXPECT_EQ(exchange("booked"), nullptr);
  for (const auto& [days, reason] :
       {std::pair<int, const char*>(kLongestAwayDays - 1, "Request_Lapsed"), {4, "Request_Forgotten"}}) {
    test.PassDays(days);
    player.LogIn();
    EXPECT_EQ(exchange("lost"), reason);
  }
  EXPECT_EQ(player.Credit(), 10000);
}

TEST(Game, KeepsLittleForEachPlayer) {
  TestGame test;
  TestPlayer player(test);
  test.database.Run("UPDATE players SET videos = 1");
  const auto pages = [&] { return test.database.Row("PRAGMA page_count")["page_count"].get<int>(); };
  const int before = pages();
  for (int i = 0; i < 1000; ++i) {
    const std::string op = "operation " + std::to_string(i);
    player.Claim(offer, 7, op);
    player.Ask("C2S_set_personal", {{"nick", "Ann"}, {"firebase_token", std::string(4000, 'x')}}, op + "p");
  }
  EXPECT_LT((pages() - before) * 4096, 1000 * 250);

  test.database.Run("UPDATE days SET operations = 30000");
  player.WatchVideos(1);
  EXPECT_NE(player.Claim(task, 505, "one more")["err"], nullptr);
  EXPECT_EQ(player.Credit(), 0);
  for (Json promises : {Json::array({{{"name", "dropped"}}}), Json::array()})
    player.Send("C2S_preferences", {{"promises", promises}});
  EXPECT_EQ(test.database.Row("SELECT op FROM operations WHERE op LIKE '% dropped'"), nullptr);
  test.PassDays(1);
  EXPECT_EQ(player.Claim(task, 505, "one more")["err"], nullptr);
}

TEST(Game, ForgetsCountersOfPastDays) {
  TestGame test;
  TestPlayer player(test);
  for (const char* name : {"one", "other"}) {
    test.PassDays(1);
    player.Send("C2S_add_counter", {{"name", name}, {"type", "daily"}});
  }
  EXPECT_EQ(test.database.Row("SELECT count(*) AS n FROM counters")["n"], 1);
}

TEST(Game, AnswersNothingButALoginToStrangers) {
  TestGame test;
  Session stranger;
  for (const auto& [type, work] : kHandlers) {
    if (type == "C2S_reg_login" || type == "C2S_adwords") continue;
    std::vector<std::string> answers =
        test.game.Handle(stranger, Json{{"type", type}, {"data", nullptr}}.dump());
    ASSERT_EQ(answers.size(), 1u) << type;
    EXPECT_EQ(Json::parse(answers[0])["type"], "S2C_unlogined") << type;
  }
}

// Whatever a message holds: an answer or a refusal comes back, never an exception.
TEST(Game, BearsAnyData) {
  TestGame test;
  const Json odd[] = {nullptr, -1, 1.5, 1e300, "text", true, Json::array({nullptr, 1, "a"}), {{"a", 1}}};
  const char* names[] = {"change",       "conf_pos", "data",  "fields", "uids",    "id",         "amount",
                         "credit",       "cnt",      "name",  "type",   "events",  "status",     "crypt_info",
                         "conf_hash",    "info",     "types", "code",   "item_id", "price_type", "country",
                         "extra_fields", "uid",      "e",     "times",  "value"};
  for (const auto& [type, work] : kHandlers) {
    TestPlayer player(test);
    for (const Json& value : odd) {
      Json members = Json::object();
      for (const char* name : names) members[name] = value;
      for (const Json& data : {value, members})
        for (const Json& answer : player.Send(type, data))
          EXPECT_NE(answer["type"], "S2C_except") << type << " " << data;
    }
  }
  Session session;
  test.game.Handle(session, R"({"type":"C2S_reg_login"})");
  const std::string deep = R"({"type":"C2S_preferences","data":{"a":)" + std::string(200000, '[') +
                           std::string(200000, ']') + "}}";
  const std::string wide = Json{{"type", "C2S_heartbeat"}, {"data", std::vector<Json>(6000, "a")}}.dump();
  for (const char* text :
       {"", "[]", "{", "{\"type\":7}", "{\"type\":\"C2S\"}", "{\"type\":\"\"}", deep.c_str(), wide.c_str()})
    EXPECT_EQ(Json::parse(test.game.Handle(session, text).at(0))["type"], "S2C_except") << text;
}

// The phone goes on then: what it asks for waits for an answer of that name.
TEST(Game, RefusesWhatANewerGameAsksFor) {
  TestGame test;
  TestPlayer player(test);
  const Json answer = player.Ask("C2S_of_a_newer_game", nullptr, "a");
  EXPECT_EQ(answer["op"], "a");
  EXPECT_NE(answer["err"], nullptr);
}

}  // namespace
}  // namespace velomir::server
