#include "server/past_tables.h"

#include "server/clock.h"

namespace velomir::server {
namespace {

constexpr int64_t kKeptDays = 365;

// Without the large ones, by which nobody is paid.
std::string PayingOf(const Tables& tables) {
  Json document = Json::parse(tables.Document());
  for (const char* name : {"FixedParty", "QMLanguage"}) document.erase(name);
  return document.dump();
}

}  // namespace

PastTables::PastTables(Database& database, const Tables& current, int64_t now) : current_(current) {
  const std::string version = current.Version();
  if (version.empty()) return;
  database.Run(
      "INSERT INTO past_tables (version, document) VALUES (?, ?) ON CONFLICT DO UPDATE SET replaced = 0",
      version, PayingOf(current));
  database.Run("UPDATE past_tables SET replaced = ? WHERE version != ? AND replaced = 0", now, version);
  database.Run("DELETE FROM past_tables WHERE replaced > 0 AND replaced < ?", now - kKeptDays * kDaySeconds);
  for (const Json& row : database.Rows("SELECT version, document FROM past_tables WHERE replaced > 0"))
    past_.emplace(row["version"], Tables(Json::parse(row["document"].get_ref<const std::string&>())));
}

const Tables& PastTables::Find(const std::string& version) const {
  const auto found = past_.find(version);
  return found == past_.end() ? current_ : found->second;
}

std::set<PastTables::Numbers> PastTables::Ask(const std::string& name,
                                              const std::function<Numbers(const Tables&)>& question) const {
  const auto [past, isNew] = answersOfPast_.try_emplace(name);
  if (isNew)
    for (const auto& [version, tables] : past_) past->second.insert(question(tables));
  std::set<Numbers> answers = past->second;
  answers.insert(question(current_));
  return answers;
}

double PastTables::Highest(const std::string& name,
                           const std::function<double(const Tables&)>& number) const {
  return Ask(name, [&](const Tables& tables) { return Numbers(number(tables), 0); }).rbegin()->first;
}

}  // namespace velomir::server
