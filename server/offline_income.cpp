#include <algorithm>

#include "server/rewards.h"

namespace velomir::server {

// Income for the time away: eight hours at most, and none of them twice.
Rewards OfflineIncome(const Claim& claim) {
  Json last = claim.request.Db().Row("SELECT max(time) AS time FROM bookings WHERE player = ? AND source = ?",
                                     claim.request.Player(), "time away")["time"];
  int64_t since = last.is_null() ? claim.request.session.regTime : last.get<int64_t>();
  double away = std::clamp<double>(claim.request.Moment() - since, 0, 8 * 3600);
  double income = away * claim.row.Number("fixedIncome") * claim.row.Number("incomeMultiple") / 100;
  constexpr double subscribersShare = 1.2;
  if (!claim.IsWithin({1, income * subscribersShare})) return {};
  return {{.source = "time away", .byVideo = true}};
}

}  // namespace velomir::server
