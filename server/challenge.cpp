#include "server/rewards.h"

// The daily challenge: one for each date since the player came.

namespace velomir::server {
namespace {

int64_t CountWon(const Request& request) {
  return CountRewards(request, "challenge") + CountRewards(request, "past challenge");
}

Rewards Challenge(const Claim& claim, const char* source, const char* column) {
  if (!claim.Is(claim.row.Number(column))) return {};
  const Request& request = claim.request;
  // Where the player lives it may be tomorrow already.
  int64_t dates = request.Today() - request.session.regTime / daySeconds + 2;
  return {{.source = source, .ever = dates - CountWon(request) + CountRewards(request, source)}};
}

}  // namespace

Rewards ChallengeOfToday(const Claim& claim) {
  return Challenge(claim, "challenge", "reward");
}
Rewards ChallengeOfThePast(const Claim& claim) {
  return Challenge(claim, "past challenge", "agoReward");
}

Rewards ChallengeChest(const Claim& claim) {
  if (claim.row.Text("key") != "crownRewardDiamonds" || !claim.Is(claim.row.Number("value"))) return {};
  double cups = std::max(claim.Rules().Constant("crownNeedCups"), 1.0);
  return {{.source = "challenge chest",
           .ever = static_cast<int64_t>(static_cast<double>(CountWon(claim.request)) / cups)}};
}

}  // namespace velomir::server
