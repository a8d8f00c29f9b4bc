#include <algorithm>
#include <cmath>

#include "server/rewards.h"

namespace velomir::server {

// Income for the time away: eight hours at most, and no more of them than a day has. It is counted from the
// last time before, also when a later one of another phone came first.
Rewards OfflineIncome(const Claim& claim) {
  Json last = claim.request.Db().Row(
      "SELECT max(time) AS time FROM bookings WHERE player = ? AND source = ? AND time <= ?",
      claim.request.Player(), "time away", claim.request.Moment())["time"];
  int64_t since = last.is_null() ? claim.request.session.regTime : last.get<int64_t>();
  double away = std::clamp<double>(claim.request.Moment() - since, 0, 8 * 3600);
  constexpr double subscribersShare = 1.2;
  const double perSecond =
      claim.row.Number("fixedIncome") * claim.row.Number("incomeMultiple") / 100 * subscribersShare;
  if (!claim.IsWithin({1, away * perSecond})) return {};
  return {{.source = "time away",
           .days = {claim.request.Day()},
           .dayTotal = std::llround(perSecond * kDaySeconds),
           .byVideo = true}};
}

}  // namespace velomir::server
