#include <cmath>

#include "server/rewards.h"

namespace velomir::server {

// Income for the time away: eight hours at most, and in all no more than the time since the player came. A
// guest who has joined them brings time of their own.
Rewards OfflineIncome(const Claim& claim) {
  const int64_t since = claim.request.Db().Row(
      "SELECT sum(iif(joined, joined_time, ?2) - reg_time) AS n FROM players WHERE id = ?1 OR joined = ?1",
      claim.request.Player(), claim.request.Now())["n"];
  constexpr double kSubscribersShare = 1.2;
  const double perSecond =
      claim.row.Number("fixedIncome") * claim.row.Number("incomeMultiple") / 100 * kSubscribersShare;
  if (!claim.IsWithin({1, perSecond * 8 * 3600})) return {};
  return {{.source = "time away",
           .ever = since,
           .takes = std::llround(static_cast<double>(claim.change) / perSecond),
           .byVideo = true}};
}

}  // namespace velomir::server
