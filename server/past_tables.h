#pragma once

#include <functional>
#include <map>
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
  // Of all of them, with the current ones. Limits hold as high as that: on one day a player can be offered
  // things by several, and collect them in any order. There may be hundreds, so what the past ones say is
  // kept under the name of the number.
  double Highest(const std::string& name, const std::function<double(const Tables&)>& number) const;

 private:
  const Tables& current_;
  std::map<std::string, Tables> past_;
  mutable std::map<std::string, double> highestOfPast_;
};

}  // namespace velomir::server
