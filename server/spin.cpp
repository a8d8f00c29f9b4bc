#include <algorithm>
#include <cmath>

#include "server/rewards.h"

// The lucky wheel. It turns on the player's device, once for each video; further videos raise the prize.

namespace velomir::server {
namespace {

bool PaysCredits(const Tables& tables, const TableRow& prize) {
  const TableRow* prop = tables.FindId("Prop", prize.Whole("propID"));
  return prop && prop->Whole("type") == 2;
}

// As if each prize was raised as far as it can be.
Amounts AmountsOf(const Tables& tables) {
  double rates = 0, sum = 0, squares = 0, most = 0;
  for (const TableRow& prize : tables.Rows("SpinNew")) {
    if (!PaysCredits(tables, prize)) continue;
    const double rate = prize.Number("rate"), amount = prize.Number("rewardUpLimit");
    rates += rate;
    sum += rate * amount;
    squares += rate * amount * amount;
    most = std::max(most, amount);
  }
  return {.average = sum / rates, .most = most, .spread = std::sqrt(squares / rates)};
}

}  // namespace

Rewards Spin(const Claim& claim) {
  // What a video adds comes by itself when the prize was collected before it ended.
  if (!PaysCredits(claim.Rules(), claim.row) || !claim.IsWithin({1, claim.row.Number("rewardUpLimit")}))
    return {};
  Reward reward{.source = "spin prize", .byVideo = true};
  BoundLuck(reward, claim, AmountsOf(claim.Rules()));
  return {reward};
}

}  // namespace velomir::server
