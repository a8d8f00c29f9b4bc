#include "server/database.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "server/schema.h"

namespace velomir::server {
namespace {

namespace fs = std::filesystem;

struct DatabaseFile : testing::Test {
  DatabaseFile() { fs::create_directories(folder); }
  ~DatabaseFile() override { fs::remove_all(folder); }
  const fs::path folder = fs::temp_directory_path() / ("velomir-database-" + std::to_string(getpid()));
};

TEST_F(DatabaseFile, IsReadByItsOwnerOnly) {
  const fs::path path = folder / "players.db";
  { Database database(path); }
  fs::permissions(path, fs::perms::all);
  Database database(path);
  database.Run("INSERT INTO draws DEFAULT VALUES");
  for (const auto& file : fs::directory_iterator(folder))
    EXPECT_EQ(file.status().permissions(), fs::perms::owner_read | fs::perms::owner_write) << file;
}

TEST_F(DatabaseFile, IsNamedWhenItIsDamaged) {
  const std::string path = folder / "players.db";
  { Database database(path); }
  const auto size = fs::file_size(path);
  for (const size_t place : {size_t{0}, size / 2}) {
    fs::copy_file(path, path + "2", fs::copy_options::overwrite_existing);
    std::fstream(path + "2", std::ios::in | std::ios::out | std::ios::binary).seekp(place)
        << std::string(8192, 'x');
    try {
      Database database(path + "2");
      ADD_FAILURE() << "damaged from byte " << place;
    } catch (const std::exception& error) {
      EXPECT_TRUE(std::string(error.what()).starts_with(path + "2 is damaged")) << error.what();
    }
  }
  fs::resize_file(path, 0);
  EXPECT_ANY_THROW(Database{path}) << "players would begin anew without a word";
}

TEST_F(DatabaseFile, TakesPlayersOfEveryEarlierVersionAlong) {
  std::string sql;
  for (size_t version = kFirstVersion - 1; version < kFirstVersion + kSchemaSteps.size(); ++version) {
    SCOPED_TRACE(version);
    const bool isTooOld = version < kFirstVersion;
    sql += isTooOld ? "" : kSchemaSteps[version - kFirstVersion];
    const std::string path = folder / std::to_string(version);
    const std::string player =
        "INSERT INTO players (uid, secret, invite_code, reg_time, credit) VALUES ('1', '2', '3', 4, 500);";
    const std::string old =
        sql + (isTooOld ? "" : player) + "PRAGMA user_version = " + std::to_string(version);
    sqlite3* handle = nullptr;
    sqlite3_open(path.c_str(), &handle);
    EXPECT_EQ(sqlite3_exec(handle, old.c_str(), nullptr, nullptr, nullptr), SQLITE_OK);
    sqlite3_close(handle);
    if (isTooOld)
      EXPECT_THROW(Database{path}, OldDatabase);
    else
      EXPECT_EQ(Database(path).Row("SELECT credit FROM players")["credit"], 500);
  }
}

}  // namespace
}  // namespace velomir::server
