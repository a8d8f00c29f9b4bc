#pragma once

#include <map>
#include <string>
#include <vector>

#include "document.h"

namespace velomir {

// Somebody with a changed client, who claims whatever the server lets them have.
struct Liar {
  const char* name;
  int videos;   // watched a day; these can't be invented
  int friends;  // invented on the first day; each watches what makes a friend count
};
constexpr Liar liars[] = {
    {"no video", 0, 0}, {"ten videos a day", 10, 0}, {"ten videos a day and five invented friends", 10, 5}};

// In dollars.
struct Loot {
  double balances = 0;
  double orders = 0;
  int videos = 0;
  std::map<std::string, double> sources = {};  // what each has brought
};

// What so many weeks against the server's own rules bring, up to the end of each.
std::vector<Loot> Lie(const Json& tables, const Json& operation, const Liar& liar, int weeks);

// What so many invented friends bring their inventor, and the videos that they watch. Each is a phone of its
// own, watches just what makes a friend count, and claims the most for it.
Loot InventFriends(const Json& tables, const Json& operation, int friends);

}  // namespace velomir
