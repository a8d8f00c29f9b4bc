#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "document.h"

namespace velomir {

// Somebody with a changed client, who takes whatever the server lets them have.
struct Liar {
  const char* name;
  int weeks;            // that they go on for
  int videos = 0;       // watched a day; these can't be invented
  int friends = 0;      // invented, who become part of the same account
  bool isRich = false;  // has endless balances, and so have the friends; all of them order what they can
};

// In dollars.
struct Loot {
  double balances = 0;
  double orders = 0;
  int videos = 0;
  std::map<std::string, double> sources = {};  // what each has brought
};

// A request that may bring something.
struct Deed {
  std::string type;
  Json data;
  double dollars = 0;  // that it brings, as far as known
};

// What lies bring against the server's own rules. The ways to earn come from the server's own lists.
class Lies {
 public:
  Lies(const Json& tables, const Json& operation);

  // Up to the end of each week.
  std::vector<Loot> Tell(const Liar& liar);
  // What so many invented friends bring their inventor, and the videos that they watch. Each is a phone of
  // its own, watches just what makes a friend count, and claims the most for it.
  Loot InventFriends(int friends);

  // The ways that nobody has known how to take so far.
  const std::set<std::string>& GetUntried() const { return untried_; }

 private:
  const Json& tables_;
  const Json& operation_;
  std::vector<Deed> deeds_, orders_;
  std::set<std::string> untried_;
};

}  // namespace velomir
