#include <algorithm>
#include <cmath>

#include "server/rewards.h"

namespace velomir::server {

// Income for the time away: eight hours at most, no more of them than a day has, and in all no more than for
// the time since the player came. A late one may have been offered before others that were paid.
Rewards OfflineIncome(const Claim& claim) {
  const int64_t paid = claim.request.Db().Row(
      "SELECT ifnull(sum(change), 0) AS sum FROM bookings WHERE player = ? AND source = 'time away'",
      claim.request.Player())["sum"];
  const int64_t sinceFirst = claim.request.Now() - claim.request.session.regTime;
  constexpr double kSubscribersShare = 1.2;
  const double perSecond =
      claim.row.Number("fixedIncome") * claim.row.Number("incomeMultiple") / 100 * kSubscribersShare;
  const double left = perSecond * static_cast<double>(sinceFirst) - static_cast<double>(paid);
  if (!claim.IsWithin({1, std::min(perSecond * 8 * 3600, left)})) return {};
  return {{.source = "time away",
           .days = {claim.request.Day()},
           .dayTotal = std::llround(perSecond * kDaySeconds),
           .byVideo = true}};
}

}  // namespace velomir::server
