#pragma once

#include <map>
#include <string_view>
#include <vector>

#include "document.h"

namespace velomir {

// How somebody plays on a day.
struct Habit {
  const char* name;
  int rounds;
  int videos;  // at most
  int spins;
  int interval = 1;     // days from one visit to the next
  bool hasCash = true;  // else diamonds alone
};
constexpr Habit kTypical{"half an hour a day", 8, 14, 2};
constexpr Habit kEager{"four hours a day, every video watched", 64, 200, 20};

struct Reward {
  double diamonds = 0;
  double dollars = 0;
};

// What many players earned on average, from their first day on, and what they brought in.
struct Income {
  double diamonds = 0;
  double dollars = 0;
  double videos = 0;
  double activeDays = 0;
  double forInviter = 0;  // diamonds that somebody else got: every player came with a friend's code
  std::map<std::string_view, Reward> sources;
};
struct Forecast {
  Income day;
  Income week;
  Income month;
  std::vector<int> daysToCards;  // half of the players need no more; all cards in turn
};

constexpr int kMonth = 30;
constexpr int kLongest = 1000;

// Players go on until they have all cards, for so many days at most. A month is enough for the incomes.
Forecast Simulate(const Document& document, const Json& operation, const Habit& habit, int days = kLongest);
// What one of them has earned by the end of each day.
std::vector<Income> Follow(const Document& document, const Json& operation, const Habit& habit, int days);

}  // namespace velomir
