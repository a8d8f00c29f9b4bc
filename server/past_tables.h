#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>

#include "server/database.h"
#include "server/tables.h"

namespace velomir::server {

// Claims name rows of the tables by their place, and a phone can have older tables than the server: while its
// game runs on, and for what it keeps until it has a connection. So each version judges the claims that were
// made with it, for as long as they may come: a game that can't read newer ones plays on by its own.
class PastTables {
 public:
  // The current ones are kept for the time after them.
  PastTables(Database& database, const Tables& current, int64_t now);

  // The current ones instead of those that are too old or were never given out.
  const Tables& Find(const std::string& version) const;
  // What all of them say, with the current ones. There may be hundreds, so the answers of the past ones are
  // kept under the name of the question.
  using Numbers = std::pair<double, double>;
  std::set<Numbers> Ask(const std::string& name, const std::function<Numbers(const Tables&)>& question) const;
  double Highest(const std::string& name, const std::function<double(const Tables&)>& number) const;

 private:
  const Tables& current_;
  std::map<std::string, Tables> past_;
  mutable std::map<std::string, std::set<Numbers>> answersOfPast_;
};

}  // namespace velomir::server
