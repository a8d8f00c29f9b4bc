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

// The prizes are believed up to a sum that chance never brings.
double LuckiestDay(const Tables& tables) {
  double mean = 0, square = 0;
  for (const TableRow& prize : tables.Rows("SpinNew")) {
    if (!PaysCredits(tables, prize)) continue;
    double rate = prize.Number("rate"), most = prize.Number("rewardUpLimit");
    mean += rate * most;
    square += rate * most * most;
  }
  const double pauses = std::ceil(kDaySeconds / std::max(tables.Constant("spinCountTimeCool"), 1.0));
  const double count = pauses * std::max(tables.Constant("spinCountLimit"), 1.0);
  return count * mean + 6 * std::sqrt(count * square);
}

}  // namespace

Rewards Spin(const Claim& claim) {
  // What a video adds comes by itself when the prize was collected before it ended.
  if (!PaysCredits(claim.Rules(), claim.row) || !claim.IsWithin({1, claim.row.Number("rewardUpLimit")}))
    return {};
  constexpr int64_t kWholeDay = 1'000'000;  // of each tables a part, when they change
  const double part = static_cast<double>(claim.change) / std::max(LuckiestDay(claim.Rules()), 1.0);
  return {{.source = "spin",
           .days = {claim.request.Day()},
           .dayTotal = kWholeDay,
           .takes = std::llround(part * kWholeDay),
           .byVideo = true}};
}

}  // namespace velomir::server
