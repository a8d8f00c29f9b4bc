#include "server/past_tables.h"

#include "server/clock.h"

namespace velomir::server {

PastTables::PastTables(Database& database, const Tables& current, int64_t now) : current_(current) {
  const std::string version = current.Version();
  if (version.empty()) return;
  database.Run(
      "INSERT INTO past_tables (version, document) VALUES (?, ?) ON CONFLICT DO UPDATE SET replaced = 0",
      version, current.Document());
  database.Run("UPDATE past_tables SET replaced = ? WHERE version != ? AND replaced = 0", now, version);
  database.Run("DELETE FROM past_tables WHERE replaced > 0 AND replaced < ?",
               now - kLongestAwayDays * kDaySeconds);
  for (const Json& row : database.Rows("SELECT * FROM past_tables WHERE replaced > 0"))
    past_.emplace(row["version"],
                  Past{Tables(Json::parse(row["document"].get<std::string>())), row["replaced"]});
}

const Tables& PastTables::Find(const std::string& version, int64_t regTime) const {
  const auto found = past_.find(version);
  return found == past_.end() || found->second.replaced < regTime ? current_ : found->second.tables;
}

}  // namespace velomir::server
