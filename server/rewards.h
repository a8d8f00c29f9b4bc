#pragma once

#include <functional>
#include <limits>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "server/balances.h"

namespace velomir::server {

// A change of a balance that the player asks for, with the row of the tables that names the reason.
struct Claim {
  const Request& request;
  const TableRow& row;
  Currency currency;
  int64_t change;

  const Tables& Rules() const { return request.DeviceRules(); }
  bool Is(double amount) const { return change == ToUnits(currency, amount); }
  bool IsWithin(std::pair<double, double> range) const;
};

constexpr int64_t kUnlimited = std::numeric_limits<int64_t>::max();

using Days = std::vector<int64_t>;
// How often a day something can come that is worth more than each of some amounts.
using Limits = std::map<int64_t, int64_t>;

// A reward whose amount fits the claim, and what bounds it. A claim is only a device's word, and each reward
// must earn a liar less than it costs: let a video pay for it, or bound it by real days and by what the
// server itself has seen (videos.h). `tables assets/tables` says what a liar gets.
struct Reward {
  std::string source;  // the name under which it is booked and counted
  // For whose limits it may count, its own first. `{request.Day()}` is what the game calls today.
  Days days = {0};
  Limits perDay = {};             // of the amounts that this one exceeds
  int64_t dayTotal = kUnlimited;  // nothing more once those of the day have taken so much
  int64_t ever = kUnlimited;      // how much all of them may take, at all
  int64_t takes = 1;              // of these; it is booked, so that no later tables judge it anew
  bool byVideo = false;           // takes a video that has paid for nothing else
};
using Rewards = std::vector<Reward>;

// What a currency is earned for, by the cell of the tables that a claim names.
using Rule = Rewards (*)(const Claim&);
using Rules = std::map<std::string, std::vector<Rule>>;
const Rules& RulesOf(Currency currency);  // not of dollars: these are exchanged, or won in the raffle

// All rewards that the claim may mean. A cell can stand for several; none if it stands for no such amount.
Rewards FindRewards(const Claim& claim, const std::string& cell);

// What each feature pays: tasks.cpp
Rewards TaskRewards(const Claim& claim);
std::set<std::string_view> TaskNames();  // of all kinds that are paid
// challenge.cpp
Rewards ChallengeOfToday(const Claim& claim);
Rewards ChallengeOfThePast(const Claim& claim);
Rewards ChallengeChest(const Claim& claim);
// diamonds.cpp
Rewards CardPlayed(const Claim& claim);
Rewards DiamondsOffered(const Claim& claim);
Rewards BigDiamonds(const Claim& claim);
// spin.cpp, offline_income.cpp, themes.cpp
Rewards Spin(const Claim& claim);
Rewards OfflineIncome(const Claim& claim);
Rewards Theme(const Claim& claim);
// cash_cards.cpp
Rewards Milestone(const Claim& claim);
Rewards CashCard(const Claim& claim);

// What their bounds are made of.

// The amounts among which a device draws one.
struct Amounts {
  double average, most;
  double spread;  // how far they lie from their average, as a rule
};
// They are believed as long as chance can bring so much luck in all, on however many days: how much more than
// the average it was, by the spread of the tables that drew it. One of the luckiest can always come.
void BoundLuck(Reward& reward, const Claim& claim, const Amounts& amounts);

// What tables offer a few times a day: up to which amount, and how often.
struct Offer {
  std::string name;
  std::function<PastTables::Numbers(const Tables&)> read;
};
// On one day players can have had each of them by several tables, and they collect them in any order. So what
// is worth more than some amount comes as often as those tables allow that ever offer so much.
Limits LimitsOf(const Claim& claim, const std::vector<Offer>& offers);
double Largest(const Tables& tables, const char* table, const char* column);

std::string NameOf(const char* kind, const TableRow& row);
int64_t CountRewards(const Request& request, const std::string& source);
// The game counts a new day when the player logs in on one: that of the claim, or the one before if it was
// made while the new one began. Only those from the player's `first` day up to their `last` one.
Days LoginDays(const Request& request, int64_t first = 1, int64_t last = kUnlimited);
// The rows of a table by balance that were in force since yesterday: each holds up to its `limit`. The amount
// was drawn when the reward was offered, and the balance has moved since.
std::vector<const TableRow*> RowsInForce(const Claim& claim, const char* table, const char* limit);

}  // namespace velomir::server
