#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "test_game.h"

namespace velomir::server {
namespace {

// How the server finds what it needs for the messages of all other tests.
std::set<std::string> plans;

int statements = 0;

int OnStatement(unsigned, void*, void* statement, void*) {
  ++statements;
  if (TestPlayer::isServed)
    plans.insert(std::string("EXPLAIN QUERY PLAN ") + sqlite3_sql(static_cast<sqlite3_stmt*>(statement)));
  return 0;
}
// Of the database's program, in hundreds.
int steps = 0;

int OnSteps(void*) {
  ++steps;
  return 0;
}
int Watch(sqlite3* database, char**, const sqlite3_api_routines*) {
  sqlite3_progress_handler(database, 100, OnSteps, nullptr);
  return sqlite3_trace_v2(database, SQLITE_TRACE_STMT, OnStatement, nullptr);
}

// What goes through a whole table takes longer each month.
struct EveryQueryHasItsIndex : testing::Environment {
  void SetUp() override { sqlite3_auto_extension(reinterpret_cast<void (*)()>(Watch)); }
  void TearDown() override {
    const std::regex table("SCAN (?!json_each|CONSTANT ROW|own|\\()");
    Database database(":memory:");
    for (const std::string& plan : plans)
      for (const Json& step : database.Rows(plan.c_str())) {
        const bool isWhole = std::regex_search(step["detail"].get<std::string>(), table);
        EXPECT_TRUE(!isWhole || plan.find("LIMIT") != plan.npos) << step["detail"] << " in " << plan;
      }
  }
};
const auto* const kEveryQuery = testing::AddGlobalTestEnvironment(new EveryQueryHasItsIndex);

TEST(Queries, ReturnLateOrdersLittleByLittle) {
  TestGame test;
  TestPlayer player(test);
  test.database.Run(
      "INSERT INTO orders (player, time, day, kind, due, price, amount, currency, country, email) "
      "SELECT 1, 1, 1, 'gift', 1, 1, 1, 'USD', 'US', '' FROM json_each(?)",
      Json(std::vector<int>(30)).dump());
  for (const int left : {10, 0}) {
    player.Send("C2S_heartbeat");
    EXPECT_EQ(test.database.Row("SELECT count(*) AS n FROM orders WHERE status = 0")["n"], left);
  }
}

// Anybody can invent them.
TEST(Queries, PassByWhoHasOnlyEnteredACode) {
  TestGame test;
  TestPlayer player(test), guest(test);
  test.database.Run(
      "INSERT INTO players (uid, secret, invite_code, reg_time, invited_by, installation) "
      "SELECT key, '', key, 0, 1, 'phone' FROM json_each(?)",
      Json(std::vector<int>(5000)).dump());
  test.database.Run("UPDATE players SET installation = 'phone'");
  steps = 0;
  EXPECT_EQ(guest.Ask("C2S_invited", {{"code", player.code}})["err"], nullptr);
  player.Ask("C2S_info", {{"fields", {"invite", "invite_wakeup", "rank_commision", "personal"}}});
  EXPECT_LT(steps, 300);
}

TEST(Queries, LookUpAllPromisesAtOnce) {
  TestGame test;
  TestPlayer player(test);
  Json promises = Json::array();
  for (int i = 0; i < 300; ++i) promises.push_back({{"name", std::to_string(i)}});
  player.Send("C2S_preferences", {{"promises", promises}});
  statements = 0;
  EXPECT_EQ(player.Ask("C2S_get_preference")["data"]["preferences"]["promises"], promises);
  EXPECT_LT(statements, 50);
}

}  // namespace
}  // namespace velomir::server
