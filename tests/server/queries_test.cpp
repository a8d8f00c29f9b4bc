#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "test_game.h"

namespace velomir::server {
namespace {

// How the server finds what it needs for the messages of all other tests.
std::set<std::string> plans;

int OnStatement(unsigned, void*, void* statement, void*) {
  if (TestPlayer::isServed)
    plans.insert(std::string("EXPLAIN QUERY PLAN ") + sqlite3_sql(static_cast<sqlite3_stmt*>(statement)));
  return 0;
}
int Watch(sqlite3* database, char**, const sqlite3_api_routines*) {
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

}  // namespace
}  // namespace velomir::server
