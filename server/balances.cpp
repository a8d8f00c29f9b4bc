#include "server/balances.h"

#include <cmath>

namespace velomir::server {
namespace {

struct CurrencyTexts {
  const char* name;
  double unit;
  const char* select;
  const char* change;
};
const CurrencyTexts kTexts[] = {
    {"credit", 1, "SELECT credit AS balance FROM players WHERE id = ?",
     "UPDATE players SET credit = credit + ?1 WHERE id = ?2"},
    {"usd", 10000, "SELECT usd AS balance FROM players WHERE id = ?",
     "UPDATE players SET usd = usd + ?1 WHERE id = ?2"},
    {"pp", 10000, "SELECT pp AS balance FROM players WHERE id = ?",
     "UPDATE players SET pp = pp + ?1 WHERE id = ?2"},
};

const CurrencyTexts& TextsOf(Currency currency) {
  return kTexts[static_cast<int>(currency)];
}

// Games book each played card. What comes from one source becomes one line for each past day, and one for all
// days for which nobody can claim any more: each new booking joins a few of them. Yesterday's stay as they
// are, for RowsInForce, and what is counted by its amount as long as that matters.
void JoinPastBookings(const Request& request, int64_t player, const Booking& booking) {
  constexpr int64_t kMost = kClaimedDays + 20;  // more than there are days
  const int64_t yesterday = request.Today() - 1, lastClaimed = yesterday - kClaimedDays;
  const Json old = request.Db().Row(
      "SELECT json_group_array(id) AS ids, max(id) AS last, sum(count) AS count, sum(change) AS change, "
      "  sum(took) AS took, sum(by_video) AS by_video "
      "FROM (SELECT * FROM bookings WHERE player = ? AND source = ? AND day < ? AND currency = ? AND time < "
      "? "
      "  ORDER BY day LIMIT ?) "
      "GROUP BY max(day, ?) HAVING count(*) > 1 LIMIT 1",
      player, booking.source, booking.isCounted ? lastClaimed : yesterday, NameOf(booking.currency),
      request.game.clock.StartOf(yesterday), kMost, lastClaimed);
  if (old.is_null()) return;
  const int64_t last = old["last"];
  request.Db().Run("DELETE FROM bookings WHERE id IN (SELECT value FROM json_each(?)) AND id != ?",
                   old["ids"].get_ref<const std::string&>(), last);
  request.Db().Run("UPDATE bookings SET count = ?, change = ?, took = ?, by_video = ? WHERE id = ?",
                   old["count"].get<int64_t>(), old["change"].get<int64_t>(), old["took"].get<int64_t>(),
                   old["by_video"].get<int64_t>(), last);
}

}  // namespace

const char* NameOf(Currency currency) {
  return TextsOf(currency).name;
}

int64_t ToUnits(Currency currency, double amount) {
  if (!(std::abs(amount) < 1e9)) throw Refusal("Amount_Invalid");
  return std::llround(amount * TextsOf(currency).unit);
}
double FromUnits(Currency currency, int64_t units) {
  return static_cast<double>(units) / TextsOf(currency).unit;
}

int64_t Balance(const Request& request, Currency currency, int64_t player) {
  return request.Db().Row(TextsOf(currency).select, player)["balance"];
}

int64_t Book(const Request& request, const Booking& booking) {
  int64_t player = booking.player ? booking.player : request.Player();
  int64_t balance = Balance(request, booking.currency, player) + booking.change;
  if (balance < 0) throw Refusal("Balance_Short");
  if (balance > INT32_MAX) throw Refusal("Amount_Invalid");
  request.Db().Run(TextsOf(booking.currency).change, booking.change, player);
  if (booking.byVideo && booking.currency == Currency::credit) {
    const double percent = request.game.rules["commission_percent"];
    const int64_t share = std::llround(static_cast<double>(booking.change) * percent);
    request.Db().Run("UPDATE players SET earned = earned + ? WHERE id = ?", share, player);
  }
  JoinPastBookings(request, player, booking);
  request.Db().Run(
      "INSERT INTO bookings (player, time, day, currency, change, balance, source, by_video, took) "
      "VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)",
      player, request.Now(), booking.day < 0 ? request.Day() : booking.day, NameOf(booking.currency),
      booking.change, balance, booking.source, booking.byVideo, booking.took);
  return balance;
}

void CheckPrice(const Request& request, int64_t price) {
  if (price > request.Whole("price", price)) throw Refusal("Price_Changed");
}

Json BalanceUpdate(const Request& request, Currency currency, int64_t player) {
  double balance = FromUnits(currency, Balance(request, currency, player));
  if (currency == Currency::pp) return Message("S2C_info", {{"basic", {{"SPEC_COIN", {{"PP", balance}}}}}});
  if (currency == Currency::usd) return Message("S2C_update_usd", {{"usd", balance}});
  return Message("S2C_update_credit", {{"credit", static_cast<int64_t>(balance)}});
}

void TellBalance(const Request& request, Currency currency) {
  request.notices.before.push_back(BalanceUpdate(request, currency, request.Player()));
}

}  // namespace velomir::server
