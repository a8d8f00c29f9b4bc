#include "server/database.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <filesystem>
#include <stdexcept>

#include "server/schema.h"

namespace velomir::server {

namespace {

constexpr const char* kInMemory = ":memory:";

std::runtime_error Damaged(const std::string& path, const std::string& how) {
  return std::runtime_error(path + " is damaged (" + how +
                            "). Put a copy of it back, or move it away: then all players begin anew.");
}

// Players' addresses and secrets are nobody else's business. What SQLite puts beside the file follows it.
void KeepPrivate(const std::string& path) {
  if (path == kInMemory) return;
  if (auto folder = std::filesystem::path(path).parent_path(); !folder.empty())
    std::filesystem::create_directories(folder);
  // A new one never stays empty.
  std::error_code isNew;
  if (std::filesystem::file_size(path, isNew) == 0 && !isNew) throw Damaged(path, "it is empty");
  const int file = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR);
  if (file < 0) throw std::runtime_error(path + " can't be opened: " + std::strerror(errno));
  close(file);
  for (const char* end : {"", "-wal", "-shm"}) chmod((path + end).c_str(), S_IRUSR | S_IWUSR);
}

}  // namespace

Database::Database(const std::string& path) : handle_(nullptr, sqlite3_close) {
  KeepPrivate(path);
  sqlite3* handle = nullptr;
  int result = sqlite3_open(path.c_str(), &handle);
  handle_.reset(handle);
  if (result != SQLITE_OK) Fail();
  sqlite3_busy_timeout(handle, 2000);
  Check(path);
  Rows("PRAGMA journal_mode = WAL");
  // A commit returns only when the disk has it.
  Rows("PRAGMA synchronous = FULL");
  Rows("PRAGMA foreign_keys = ON");
  UpdateSchema(path);
}

// Players wait meanwhile, so what takes minutes isn't read in whole. SQLite refuses damaged pages where it
// meets them.
void Database::Check(const std::string& path) {
  constexpr std::uintmax_t kLargest = 50'000'000;
  std::error_code isNone;
  if (path != kInMemory && std::filesystem::file_size(path, isNone) > kLargest && !isNone) return;
  std::string result;
  try {
    result = Row("PRAGMA quick_check(1)")["quick_check"];
  } catch (const std::exception& error) {
    const int code = sqlite3_errcode(handle_.get());
    if (code != SQLITE_CORRUPT && code != SQLITE_NOTADB) throw;
    result = error.what();
  }
  if (result != "ok") throw Damaged(path, result);
}

void Database::UpdateSchema(const std::string& path) {
  const size_t version = Row("PRAGMA user_version")["user_version"];
  if (version > 0 && version < kFirstVersion) throw OldDatabase(path);
  size_t steps = version == 0 ? 0 : version - kFirstVersion + 1;
  if (steps > kSchemaSteps.size()) throw std::runtime_error(path + " was made by a newer server.");
  for (; steps < kSchemaSteps.size(); ++steps) {
    std::string step = "BEGIN;" + std::string(kSchemaSteps[steps]) +
                       "PRAGMA user_version = " + std::to_string(kFirstVersion + steps) + "; COMMIT;";
    if (sqlite3_exec(handle_.get(), step.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK) Fail();
  }
}

void Database::UseClock(const Clock* clock) {
  const auto now = [](sqlite3_context* context, int, sqlite3_value**) {
    sqlite3_result_int64(context, static_cast<const Clock*>(sqlite3_user_data(context))->Now());
  };
  sqlite3_create_function(handle_.get(), "unixepoch", 0, SQLITE_UTF8 | SQLITE_INNOCUOUS,
                          const_cast<Clock*>(clock), clock ? +now : nullptr, nullptr, nullptr);
}

sqlite3_stmt* Database::Prepare(const char* sql) {
  auto found = statements_.find(sql);
  if (found != statements_.end()) return found->second.get();
  sqlite3_stmt* statement = nullptr;
  if (sqlite3_prepare_v2(handle_.get(), sql, -1, &statement, nullptr) != SQLITE_OK) Fail();
  statements_.emplace(sql, Statement(statement, sqlite3_finalize));
  return statement;
}

namespace {

Json Cell(sqlite3_stmt* statement, int column) {
  switch (sqlite3_column_type(statement, column)) {
    case SQLITE_INTEGER:
      return sqlite3_column_int64(statement, column);
    case SQLITE_FLOAT:
      return sqlite3_column_double(statement, column);
    case SQLITE_NULL:
      return nullptr;
    default: {
      auto text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
      return std::string(text, sqlite3_column_bytes(statement, column));
    }
  }
}

}  // namespace

Json Database::Fetch(sqlite3_stmt* statement) {
  Json rows = Json::array();
  int result;
  while ((result = sqlite3_step(statement)) == SQLITE_ROW) {
    Json row = Json::object();
    for (int column = 0; column < sqlite3_column_count(statement); ++column)
      row[sqlite3_column_name(statement, column)] = Cell(statement, column);
    rows.push_back(std::move(row));
  }
  sqlite3_reset(statement);
  sqlite3_clear_bindings(statement);
  if (result != SQLITE_DONE) Fail();
  return rows;
}

void Database::Fail() const {
  throw std::runtime_error(std::string("Database: ") + sqlite3_errmsg(handle_.get()));
}

void Database::Bind(sqlite3_stmt* statement, int position, int64_t value) {
  sqlite3_bind_int64(statement, position, value);
}
void Database::Bind(sqlite3_stmt* statement, int position, int value) {
  sqlite3_bind_int64(statement, position, value);
}
void Database::Bind(sqlite3_stmt* statement, int position, bool value) {
  sqlite3_bind_int64(statement, position, value);
}
void Database::Bind(sqlite3_stmt* statement, int position, double value) {
  sqlite3_bind_double(statement, position, value);
}
void Database::Bind(sqlite3_stmt* statement, int position, std::string_view value) {
  sqlite3_bind_text(statement, position, value.data(), static_cast<int>(value.size()), SQLITE_TRANSIENT);
}
void Database::Bind(sqlite3_stmt* statement, int position, const std::string& value) {
  Bind(statement, position, std::string_view(value));
}
void Database::Bind(sqlite3_stmt* statement, int position, const char* value) {
  Bind(statement, position, std::string_view(value));
}

}  // namespace velomir::server
