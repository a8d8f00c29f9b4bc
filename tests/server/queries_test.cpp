#include <gtest/gtest.h>

#include <cstdlib>
#include <new>
#include <regex>
#include <set>

#include "worst_messages.h"

// Trees are made of them.
static int allocations = 0;

void* operator new(size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void* operator new(size_t size, const std::nothrow_t&) noexcept {
  return std::malloc(size);
}
void operator delete(void* memory) noexcept {
  std::free(memory);
}
void operator delete(void* memory, size_t) noexcept {
  std::free(memory);
}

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

// A program can let three guests a day join an account, each with the answers of two months.
TEST(Queries, PassByGuestsWhoHaveJoinedLongAgo) {
  TestGame test;
  TestPlayer player(test);
  player.Send("C2S_preferences", {{"promises", {{{"name", "one"}}}}});
  test.database.Run(
      "INSERT INTO players (uid, secret, invite_code, reg_time, joined) SELECT key, '', key, 0, 1 FROM "
      "json_each(?)",
      Json(std::vector<int>(1000)).dump());
  test.database.Run(
      "INSERT INTO credit_operations (player, day, answers) SELECT id, 1, ' 12345678200' FROM players");
  steps = 0;
  player.Send("C2S_heartbeat", nullptr, "one");
  player.Ask("C2S_get_preference");
  EXPECT_LT(steps, 30);
}

void PlayYear(TestGame& test, TestPlayer& player) {
  constexpr int kVideos = 15;
  for (int day = 0; day < 365; ++day) {
    test.PassDays(1);
    player.LogIn();
    player.Send("C2S_daily_sign_in", nullptr, RandomText(24));
    player.Send("C2S_common_raffle_pool_free_ticket", {{"ad", false}}, RandomText(24));
    player.WatchVideos(kVideos);
    for (int i = 0; i < kVideos; ++i) player.Claim(offer, 7, RandomText(24));
  }
}

// A little more than the dearest takes now. Where a message goes beyond, somebody could stop the server with
// it.
TEST(Queries, StayFewWhateverAMessageSays) {
  TestGame test;
  TestPlayer regular(test);
  regular.StateAge();
  PlayYear(test, regular);
  WorstMessages(test, regular).Send([&](const std::string& what, const WorstMessages::Sending& send) {
    const int64_t rows = test.database.CountChanges();
    statements = steps = allocations = 0;
    send();
    EXPECT_LT(statements, 2000) << what;
    EXPECT_LT(steps, 2300) << what;
    EXPECT_LT(allocations, 110'000) << what;
    EXPECT_LT(test.database.CountChanges() - rows, 3200) << what;
  });
}

}  // namespace
}  // namespace velomir::server
