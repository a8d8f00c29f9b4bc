#include <cmath>

#include "server/rewards.h"

// The lucky wheel. It turns on the player's device, once for each video; further videos raise the prize.

namespace velomir::server {
namespace {

bool PaysCredits(const Tables& tables, const TableRow& prize) {
  const TableRow* prop = tables.FindId("Prop", prize.Whole("propID"));
  return prop && prop->Whole("type") == 2;
}

int64_t SpinsOfDay(const Tables& tables) {
  double pauses = std::ceil(kDaySeconds / std::max(tables.Constant("spinCountTimeCool"), 1.0));
  return static_cast<int64_t>(pauses * tables.Constant("spinCountLimit"));
}

// The prizes are believed up to a sum that chance never brings.
int64_t LuckiestDay(const Tables& tables, int64_t spins) {
  double mean = 0, square = 0;
  for (const TableRow& prize : tables.Rows("SpinNew")) {
    if (!PaysCredits(tables, prize)) continue;
    double rate = prize.Number("rate"), most = prize.Number("rewardUpLimit");
    mean += rate * most;
    square += rate * most * most;
  }
  auto count = static_cast<double>(spins);
  return static_cast<int64_t>(count * mean + 6 * std::sqrt(count * square));
}

}  // namespace

Rewards Spin(const Claim& claim) {
  // What a video adds comes by itself when the prize was collected before it ended.
  if (!PaysCredits(claim.Rules(), claim.row) || !claim.IsWithin({1, claim.row.Number("rewardUpLimit")}))
    return {};
  int64_t today = claim.request.Day(), spins = SpinsOfDay(claim.Rules());
  return {{.source = "spin",
           .days = {today},
           .perDay = spins,
           .dayTotal = LuckiestDay(claim.Rules(), spins),
           .byVideo = true}};
}

}  // namespace velomir::server
