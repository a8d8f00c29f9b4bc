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

bool HasRoom(const Request& request, const Reward& reward, int64_t day) {
  Json done = request.Db().Row(
      "SELECT ifnull(sum(count), 0) AS n, ifnull(sum(change), 0) AS total FROM bookings "
      "WHERE player = ? AND source = ? AND day = ?",
      request.Player(), reward.source, day);
  return done["n"] < reward.perDay && done["total"] < reward.dayTotal;
}

// By all such rewards, of what bounds them.
int64_t SumTaken(const Request& request, const std::string& source) {
  return request.Db().Row("SELECT ifnull(sum(took), 0) AS n FROM bookings WHERE player = ? AND source = ?",
                          request.Player(), source)["n"];
}

// The day for which the reward can be booked, or -1.
int64_t FindDay(const Request& request, const Reward& reward) {
  if (reward.ever != kUnlimited && SumTaken(request, reward.source) + reward.takes > reward.ever) return -1;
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
      return Book(request, {currency, change, reward.source, day, 0, reward.byVideo, reward.takes});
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
