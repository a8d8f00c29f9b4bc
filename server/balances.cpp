#include "server/balances.h"

#include <cmath>

#include "server/handlers.h"

namespace velomir {
namespace {

constexpr double unitsInOne = 10000;

struct CurrencyTexts {
  const char* name;
  const char* select;
  const char* change;
};
const CurrencyTexts texts[] = {
    {"credit", "SELECT credit AS balance FROM players WHERE id = ?",
     "UPDATE players SET credit = credit + ? WHERE id = ?"},
    {"usd", "SELECT usd AS balance FROM players WHERE id = ?",
     "UPDATE players SET usd = usd + ? WHERE id = ?"},
    {"pp", "SELECT pp AS balance FROM players WHERE id = ?", "UPDATE players SET pp = pp + ? WHERE id = ?"},
};

const CurrencyTexts& TextsOf(Currency currency) {
  return texts[static_cast<int>(currency)];
}

}  // namespace

int64_t ToUnits(double amount) {
  if (!(std::abs(amount) < 1e9)) throw Refusal("This amount is not valid.");
  return std::llround(amount * unitsInOne);
}
double FromUnits(int64_t units) {
  return static_cast<double>(units) / unitsInOne;
}

int64_t Balance(const Request& request, Currency currency) {
  return request.Db().Row(TextsOf(currency).select, request.Player())["balance"];
}

int64_t Book(const Request& request, Currency currency, int64_t change, const std::string& source) {
  int64_t balance = Balance(request, currency) + change;
  if (balance < 0) throw Refusal("Your balance does not cover this.");
  if (balance > INT32_MAX) throw Refusal("This amount is not valid.");
  request.Db().Run(TextsOf(currency).change, change, request.Player());
  request.Db().Run(
      "INSERT INTO bookings (player, time, currency, change, balance, source) VALUES (?, ?, ?, ?, ?, ?)",
      request.Player(), request.Now(), TextsOf(currency).name, change, balance, source);
  return balance;
}

Json UpdateCredit(const Request& request) {
  return {{"credit", Book(request, Currency::credit, request.Whole("change"), request.Text("from"))}};
}

Json UpdateUsd(const Request& request) {
  int64_t balance = Book(request, Currency::usd, ToUnits(request.Number("change")), request.Text("from"));
  return {{"usd", FromUnits(balance)}};
}

Json UpdateSpecCoin(const Request& request) {
  int64_t change = ToUnits(request.Number("change"));
  int64_t balance = Book(request, Currency::pp, change, request.Text("from"));
  return {{"type", "PP"},
          {"change", FromUnits(change)},
          {"spec_coin", FromUnits(balance)},
          {"switch_open", true}};
}

}  // namespace velomir
