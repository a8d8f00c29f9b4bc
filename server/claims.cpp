#include <algorithm>

#include "server/gifts.h"
#include "server/handlers.h"
#include "server/rewards.h"
#include "server/videos.h"

// The client says what it earned or spent and why; the server books it only when its own tables agree.

namespace velomir::server {
namespace {

const TableRow* FindRow(const Request& request, const Json& position) {
  if (position.size() != 3 || !position[0].is_string() || !position[1].is_number_integer() ||
      !position[2].is_string())
    return nullptr;
  return request.DeviceRules().FindIndex(position[0], position[1]);
}

// By all such rewards of some days, of what bounds them.
int64_t SumTaken(const Request& request, const std::string& source, int64_t first = 0,
                 int64_t last = kUnlimited) {
  return request.Db().Row(
      "SELECT ifnull(sum(took), 0) AS n FROM bookings WHERE player = ? AND source = ? AND day BETWEEN ? AND "
      "?",
      request.Player(), source, first, last)["n"];
}

// Whoever has joined the player had limits of their own until then.
int64_t CountAbove(const Request& request, const std::string& source, int64_t day, int64_t amount) {
  return request.Db().Row(
      "SELECT ifnull(sum(count), 0) / (1 + (SELECT count(*) FROM players WHERE joined = ?1 "
      "  AND reg_time < ?6 AND joined_time >= ?5)) AS n FROM bookings "
      "WHERE player = ?1 AND source = ?2 AND day = ?3 AND change > ?4",
      request.Player(), source, day, amount, request.game.clock.StartOf(day),
      request.game.clock.StartOf(day + 1))["n"];
}

bool HasRoom(const Request& request, const Reward& reward, int64_t day) {
  if (reward.dayTotal != kUnlimited && SumTaken(request, reward.source, day, day) >= reward.dayTotal)
    return false;
  const int64_t shown = reward.byVideo ? kMostShown : 1;
  return std::ranges::all_of(reward.perDay, [&](const auto& limit) {
    return CountAbove(request, reward.source, day, limit.first) < shown * limit.second;
  });
}

// The day for which the reward can be booked, or -1.
int64_t FindDay(const Request& request, const Reward& reward) {
  const bool isBounded = reward.ever != kUnlimited && reward.takes > 0;
  if (isBounded && SumTaken(request, reward.source) + reward.takes > reward.ever) return -1;
  for (const int64_t day : reward.days)
    if (HasRoom(request, reward, day)) return day;
  return -1;
}

int64_t BookClaim(const Request& request, Currency currency) {
  int64_t change =
      currency == Currency::credit ? request.Whole("change") : ToUnits(currency, request.Number("change"));
  const Json& position = request.List("conf_pos");
  const TableRow* row = FindRow(request, position);
  if (!row) throw Refusal("Claim_Unknown");
  std::string cell = position[0].get<std::string>() + "/" + position[2].get<std::string>();
  const Rewards rewards = FindRewards({request, *row, currency, change}, cell);
  if (rewards.empty()) throw Refusal("Claim_Wrong");
  const char* reason = change < 0 ? "Owned_Already" : "Received_Already";
  for (const Reward& reward : rewards) {
    int64_t day = FindDay(request, reward);
    if (day < 0) continue;
    if (!reward.byVideo || SpendVideo(request))
      return Book(request, {.currency = currency,
                            .change = change,
                            .source = reward.source,
                            .day = day,
                            .byVideo = reward.byVideo,
                            .took = reward.takes,
                            .isCounted = !reward.perDay.empty()});
    reason = kNoVideo;
  }
  throw Refusal(reason);
}

}  // namespace

Json UpdateCredit(const Request& request) {
  return {{"credit", BookClaim(request, Currency::credit)}};
}

Json UpdateSpecCoin(const Request& request) {
  if (request.Text("type", "PP") != "PP") throw Refusal("Coin_Unknown");
  int64_t balance = BookClaim(request, Currency::pp);
  return {{"type", "PP"},
          {"change", request.Number("change")},
          {"spec_coin", FromUnits(Currency::pp, balance)},
          {"switch_open", HasGifts(request)}};
}

}  // namespace velomir::server
