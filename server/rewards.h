#pragma once

#include <limits>
#include <vector>

#include "server/balances.h"

namespace velomir::server {

// A change of a balance that the player asks for, with the cell of the tables that names the reason.
struct Claim {
  const Request& request;
  const TableRow& row;
  Currency currency;
  int64_t change;

  bool Is(double amount) const { return change == ToUnits(currency, amount); }
  bool IsWithin(std::pair<double, double> range) const;
};

constexpr int64_t unlimited = std::numeric_limits<int64_t>::max();

// The first and the last of some days, counted as the reward counts them: from 1970, or only those on which
// the player has logged in.
using Days = std::pair<int64_t, int64_t>;

// A reward whose amount fits the claim, and how often it's paid.
struct Reward {
  std::string source;            // the name under which it is booked and counted
  Days days = {0, 0};            // for whose limits it may count
  int64_t perDay = unlimited;    // how often a day
  int64_t dayTotal = unlimited;  // nothing more once the day's sum has reached this
  int64_t ever = unlimited;      // how often at all
  bool paid = false;             // the server has paid it by itself
};

// All rewards that the claim may mean. A cell can stand for several; none if it stands for no such amount.
std::vector<Reward> FindRewards(const Claim& claim, const std::string& cell);

}  // namespace velomir::server
