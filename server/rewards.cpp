#include "server/rewards.h"

#include <algorithm>
#include <cmath>

namespace velomir::server {
namespace {

// Exact amounts come before ranges: these must not use up a place that only another amount could take.
const Rules kCreditRules = {
    {"EverydayDiamondNew/diamondRange", {CardPlayed}},
    {"ThemeConfig/themePrice", {Theme}},
    {"DailyChallengeCoefficient/reward", {ChallengeOfToday}},
    {"DailyChallengeCoefficient/agoReward", {ChallengeOfThePast}},
    {"Common/value", {ChallengeChest}},
    {"SpinNew/range", {Spin}},
    {"DiamondOutput/spreeReward", {BigDiamonds}},
    {"OfflineIncome/fixedIncome", {OfflineIncome}},
    {"QMTask/reward", {TaskRewards}},
    {"AppCommon/staticValue", {DiamondsOffered}},
};
const Rules kCoinRules = {
    {"QMTask/rewardPapal", {TaskRewards}},
    {"LongTermReward/reward", {Milestone}},
    {"GpCard/rewardRange", {CashCard}},
    {"GpCardRedeem/rewardRange", {CashCard}},
};

}  // namespace

bool Claim::IsWithin(std::pair<double, double> range) const {
  return change > 0 && change >= ToUnits(currency, range.first) && change <= ToUnits(currency, range.second);
}

const Rules& RulesOf(Currency currency) {
  return currency == Currency::credit ? kCreditRules : kCoinRules;
}

Rewards FindRewards(const Claim& claim, const std::string& cell) {
  const Rules& rules = RulesOf(claim.currency);
  auto found = rules.find(cell);
  if (found == rules.end()) return {};
  Rewards rewards;
  for (const Rule rule : found->second)
    for (Reward& reward : rule(claim)) rewards.push_back(std::move(reward));
  return rewards;
}

Limits LimitsOf(const Claim& claim, const std::vector<Offer>& offers) {
  std::vector<std::set<PastTables::Numbers>> given;
  Limits limits = {{0, 0}};
  for (const Offer& offer : offers)
    for (const auto& [most, often] :
         given.emplace_back(claim.request.game.pastTables.Ask(offer.name, offer.read)))
      if (ToUnits(claim.currency, most) < claim.change) limits[ToUnits(claim.currency, most)] = 0;
  for (auto& [amount, count] : limits)
    for (const auto& tables : given) {
      double highest = 0;
      for (const auto& [most, often] : tables)
        if (ToUnits(claim.currency, most) > amount) highest = std::max(highest, often);
      count += static_cast<int64_t>(highest);
    }
  return limits;
}

void BoundLuck(Reward& reward, const Claim& claim, const Amounts& amounts) {
  constexpr double kLuckiest = 6, kLeast = 1e-6, kParts = 1e6;
  const auto luckOf = [&](double amount) {
    return (amount - amounts.average) / std::max(amounts.spread, kLeast);
  };
  const auto count = static_cast<double>(CountRewards(claim.request, reward.source) + 1);
  reward.ever = std::llround(kParts * (kLuckiest * std::sqrt(count) + luckOf(amounts.most)));
  reward.takes = std::llround(kParts * luckOf(FromUnits(claim.currency, claim.change)));
}

double Largest(const Tables& tables, const char* table, const char* column) {
  double largest = 0;
  for (const TableRow& row : tables.Rows(table))
    largest = std::max({largest, row.Number(column), row.Range(column).second});
  return largest;
}

std::string NameOf(const char* kind, const TableRow& row) {
  return std::string(kind) + " " + std::to_string(row.Id());
}

int64_t CountRewards(const Request& request, const std::string& source) {
  return request.Db().Row("SELECT ifnull(sum(count), 0) AS n FROM bookings WHERE player = ? AND source = ?",
                          request.Player(), source)["n"];
}

Days LoginDays(const Request& request, int64_t first, int64_t last) {
  const Json player =
      request.Db().Row("SELECT login_days, login_day FROM players WHERE id = ?", request.Player());
  const Json seen = request.Db().Rows(
      "SELECT day, (SELECT count(*) FROM days AS later WHERE player = ?1 AND later.day > days.day AND "
      "later.day <= ?3) AS later FROM days WHERE player = ?1 AND day BETWEEN ?4 AND min(?2, ?3) "
      "ORDER BY day DESC LIMIT 2",
      request.Player(), request.Day(), player["login_day"].get<int64_t>(), request.Today() - kClaimedDays);
  Days days;
  for (const Json& day : seen) {
    const int64_t number = player["login_days"].get<int64_t>() - day["later"].get<int64_t>();
    if (first <= number && number <= last) days.push_back(day["day"]);
  }
  return days;
}

std::vector<const TableRow*> RowsInForce(const Claim& claim, const char* table, const char* limit) {
  const Request& request = claim.request;
  double now = FromUnits(claim.currency, Balance(request, claim.currency));
  Json past = request.Db().Row(
      "SELECT min(min(balance, balance - change)) AS low, max(max(balance, balance - change)) AS high "
      "FROM bookings WHERE player = ? AND currency = ? AND time > ?",
      request.Player(), NameOf(claim.currency), request.Moment() - kDaySeconds);
  double low = past["low"].is_null() ? now : std::min(now, FromUnits(claim.currency, past["low"]));
  double high = past["high"].is_null() ? now : std::max(now, FromUnits(claim.currency, past["high"]));
  std::vector<const TableRow*> rows;
  for (const TableRow& row : claim.Rules().Rows(table)) {
    if (row.Number(limit) >= low) rows.push_back(&row);
    if (row.Number(limit) >= high) break;
  }
  return rows;
}

}  // namespace velomir::server
