#include <cmath>

#include "server/rewards.h"
#include "server/videos.h"

// Cash that is earned in play. It is paid out for cards whose conditions take more videos than it is worth
// (tools/tables/economy.cpp).

namespace velomir::server {
namespace {

constexpr const char* kDrawnBy[] = {"GpCard", "GpCardRedeem"};

struct CashRewards {
  int64_t all;
  int64_t byVideo;
  int64_t players;  // who earned it: the player, and guests who have joined them
};
// The cash of this file: other features have bounds of their own, and refused orders give some back.
CashRewards CountCash(const Request& request) {
  Json row = request.Db().Row(
      "SELECT ifnull(sum(count), 0) AS n, ifnull(sum(by_video), 0) AS by_video, "
      "  1 + (SELECT count(*) FROM players WHERE joined = ?1) AS players FROM bookings "
      "WHERE player = ?1 AND currency = 'pp' AND (source LIKE '%cash card' OR source LIKE 'milestone %')",
      request.Player());
  return {row["n"], row["by_video"], row["players"]};
}

// The first ones of each player need no video, and later one may come free after each that did. A video is
// left to what can't do without, such as a prize that waits.
void AddCash(Rewards& rewards, const Claim& claim, Reward reward) {
  constexpr int64_t kFirstOnes = 3;
  const CashRewards cash = CountCash(claim.request);
  if (cash.all - cash.byVideo < kFirstOnes * cash.players + cash.byVideo) rewards.push_back(reward);
  reward.byVideo = true;
  rewards.push_back(reward);
}

double LargestOf(const Tables& tables, const char* column) {
  return std::max(Largest(tables, kDrawnBy[0], column), Largest(tables, kDrawnBy[1], column));
}
PastTables::Numbers Cards(const Tables& tables) {
  const TableRow* row = tables.FindId("QMGpCardConst", 2);
  return {LargestOf(tables, "rewardRange"), row ? row->Number("staticValue") : 0};
}
PastTables::Numbers BigCards(const Tables& tables) {
  return {LargestOf(tables, "spreeReward"), tables.Constant("paypalSpreedLimit")};
}

// How far the amounts that a row brings lie from their average, as a rule.
double SpreadOf(const TableRow& row) {
  const auto [least, most] = row.Range("rewardRange");
  const double average = row.Number("rewardAverage");
  return std::sqrt(std::max((average - least) * (most - average), 0.0));
}

void AddDrawn(Rewards& rewards, const Claim& claim) {
  const auto [least, most] = claim.row.Range("rewardRange");
  if (!claim.IsWithin({least, most})) return;
  Reward reward{.source = "cash card",
                .days = LoginDays(claim.request),
                .perDay = LimitsOf(claim, {{"cash cards", &Cards}})};
  BoundLuck(reward, claim,
            {.average = claim.row.Number("rewardAverage"), .most = most, .spread = SpreadOf(claim.row)});
  AddCash(rewards, claim, reward);
}

Reward BigCard(const Claim& claim) {
  return {.source = "big cash card",
          .days = LoginDays(claim.request),
          .perDay = LimitsOf(claim, {{"big cash cards", &BigCards}}),
          .ever = CountCash(claim.request).all,
          .takes = std::llround(std::max(claim.Rules().Constant("paypalSpreedNeedRewardTimes"), 1.0)),
          .byVideo = true};
}

}  // namespace

Rewards CashCard(const Claim& claim) {
  Rewards rewards;
  for (const char* table : kDrawnBy)
    for (const TableRow* row : RowsInForce(claim, table, "level")) {
      if (row != &claim.row) continue;
      AddDrawn(rewards, claim);
      if (claim.Is(row->Number("spreeReward"))) rewards.push_back(BigCard(claim));
    }
  return rewards;
}

// For a number of won rounds.
Rewards Milestone(const Claim& claim) {
  Rewards rewards;
  const int64_t seconds = SeenOn(claim.request, kAllDays).seconds;
  if (claim.Is(claim.row.Number("reward")) && claim.row.Whole("winTimes") * kShortestRound <= seconds)
    AddCash(rewards, claim, {.source = NameOf("milestone", claim.row), .ever = 1});
  return rewards;
}

}  // namespace velomir::server
