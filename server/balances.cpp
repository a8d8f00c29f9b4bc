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
  if (booking.byVideo && booking.currency == Currency::credit)
    request.Db().Run("UPDATE players SET earned = earned + ? WHERE id = ?",
                     booking.change * request.game.rules["commission_percent"].get<int64_t>(), player);
  request.Db().Run(
      "INSERT INTO bookings (player, time, day, currency, change, balance, source, by_video, took) "
      "VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)",
      player, request.Moment(), booking.day < 0 ? request.Day() : booking.day, NameOf(booking.currency),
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
