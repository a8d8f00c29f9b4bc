#pragma once

#include <sqlite3.h>

#include <cstdint>
#include <memory>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>

#include "server/clock.h"

namespace velomir::server {

using Json = nlohmann::json;

// Nobody can go on with it.
struct OldDatabase : std::runtime_error {
  explicit OldDatabase(const std::string& path)
      : runtime_error(path + " is too old for this server. Move it away: then all players begin anew.") {}
};

// One SQLite file. Rows come as JSON objects with the columns' names, which are the names on the wire where a
// row is sent as it is. Statements are prepared once and kept, so their text must be a literal.
class Database {
 public:
  explicit Database(const std::string& path);

  // All rows of a query, as an array.
  template<class... Values>
  Json Rows(const char* sql, const Values&... values) {
    sqlite3_stmt* statement = Prepare(sql);
    int position = 0;
    (Bind(statement, ++position, values), ...);
    return Fetch(statement);
  }
  // The first row, or null.
  template<class... Values>
  Json Row(const char* sql, const Values&... values) {
    Json rows = Rows(sql, values...);
    return rows.empty() ? Json() : std::move(rows.front());
  }
  // Runs a change and tells how many rows it touched.
  template<class... Values>
  int Run(const char* sql, const Values&... values) {
    Rows(sql, values...);
    return sqlite3_changes(handle_.get());
  }
  // Which unixepoch() tells from here on, also in triggers; the system's again for none.
  void UseClock(const Clock* clock);
  int64_t LastId() const { return sqlite3_last_insert_rowid(handle_.get()); }
  // The rows written so far.
  int64_t CountChanges() const { return sqlite3_total_changes64(handle_.get()); }
  bool IsInTransaction() const { return !sqlite3_get_autocommit(handle_.get()); }

 private:
  using Statement = std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)>;

  sqlite3_stmt* Prepare(const char* sql);
  Json Fetch(sqlite3_stmt* statement);
  void Check(const std::string& path);
  void UpdateSchema(const std::string& path);
  [[noreturn]] void Fail() const;

  static void Bind(sqlite3_stmt* statement, int position, int64_t value);
  static void Bind(sqlite3_stmt* statement, int position, int value);
  static void Bind(sqlite3_stmt* statement, int position, bool value);
  static void Bind(sqlite3_stmt* statement, int position, double value);
  static void Bind(sqlite3_stmt* statement, int position, std::string_view value);
  static void Bind(sqlite3_stmt* statement, int position, const std::string& value);
  static void Bind(sqlite3_stmt* statement, int position, const char* value);

  std::unique_ptr<sqlite3, int (*)(sqlite3*)> handle_;
  std::unordered_map<const char*, Statement> statements_;
};

}  // namespace velomir::server
