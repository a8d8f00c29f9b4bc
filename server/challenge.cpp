#include <algorithm>
#include <cmath>

#include "server/rewards.h"

// The daily challenge: one for each date since the player came.

namespace velomir::server {
namespace {

// With those of a guest who has joined the player.
int64_t CountWon(const Request& request) {
  return CountRewards(request, "challenge") + CountRewards(request, "past challenge") +
         CountRewards(request, "joined challenge");
}

// Midnights since the player came, where they are now. With summer time and half hours a zone can be an hour
// off. They may have come in another one: nowhere was it an earlier date than twelve hours west of Greenwich.
int64_t CountMidnights(const Request& request) {
  const int64_t now = request.Now() + (request.session.zone + 1) * 3600;
  return now / kDaySeconds - (request.session.regTime - 12 * 3600) / kDaySeconds;
}

}  // namespace

Rewards ChallengeOfToday(const Claim& claim) {
  if (!claim.Is(claim.row.Number("reward"))) return {};
  const int64_t past = CountRewards(claim.request, "past challenge");
  return {{.source = "challenge", .ever = CountMidnights(claim.request) + 1 - past}};
}

// Today's can't be one that was missed.
Rewards ChallengeOfThePast(const Claim& claim) {
  if (!claim.Is(claim.row.Number("agoReward"))) return {};
  const int64_t midnights = CountMidnights(claim.request), onTime = CountRewards(claim.request, "challenge");
  return {{.source = "past challenge", .ever = std::min(midnights, midnights + 1 - onTime)}};
}

Rewards ChallengeChest(const Claim& claim) {
  if (claim.row.Text("key") != "crownRewardDiamonds" || !claim.Is(claim.row.Number("value"))) return {};
  return {{.source = "challenge chest",
           .ever = CountWon(claim.request),
           .takes = std::llround(std::max(claim.Rules().Constant("crownNeedCups"), 1.0))}};
}

}  // namespace velomir::server
