#include "server/database.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "server/schema.h"

namespace velomir::server {
namespace {

TEST(Database, TakesPlayersOfEveryEarlierVersionAlong) {
  const auto folder = std::filesystem::temp_directory_path() / ("velomir-old-" + std::to_string(getpid()));
  std::filesystem::create_directories(folder);
  std::string sql;
  for (size_t version = 1; version < schemaSteps.size(); ++version) {
    SCOPED_TRACE(version);
    sql += schemaSteps[version - 1];
    const std::string path = folder / std::to_string(version);
    const std::string player =
        "INSERT INTO players (uid, secret, invite_code, reg_time, credit) VALUES ('1', '2', '3', 4, 500);"
        "PRAGMA user_version = " +
        std::to_string(version);
    sqlite3* old = nullptr;
    sqlite3_open(path.c_str(), &old);
    EXPECT_EQ(sqlite3_exec(old, (sql + player).c_str(), nullptr, nullptr, nullptr), SQLITE_OK);
    sqlite3_close(old);
    EXPECT_EQ(Database(path).Row("SELECT credit FROM players")["credit"], 500);
  }
  std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace velomir::server
