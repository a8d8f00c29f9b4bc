#pragma once

#include <map>
#include <string>

#include "server/database.h"
#include "server/tables.h"

namespace velomir::server {

// Claims name rows of the tables by their place, and a phone can have older tables than the server: while its
// game runs on, and for what it keeps until it has a connection. So each version judges the claims that were
// made with it, for as long as they may come.
class PastTables {
 public:
  // The current ones are kept for the time after them.
  PastTables(Database& database, const Tables& current, int64_t now);

  // The current ones instead of those that are too old, were never given out, or were replaced before the
  // player came.
  const Tables& Find(const std::string& version, int64_t regTime) const;

 private:
  struct Past {
    Tables tables;
    int64_t replaced;
  };
  const Tables& current_;
  std::map<std::string, Past> past_;
};

}  // namespace velomir::server
