#pragma once

#include "server/balances.h"

namespace velomir::server {

// What players redeem: gift cards ("gift"), payments for dollars ("cash") and cash cards ("PP"). An order is
// paid at once and stays in process until whoever runs the server has sent it and set its status in the
// database, or until it is due. An order that is refused, by status -2 or -1, gives its price back.
struct Order {
  const char* kind;
  int64_t item = 0;
  Currency paidIn;
  int64_t price;
  double amount;
  std::string currency;
  std::string country;
  std::string provider;
  std::string type;
  int64_t activeDays = 0;
  // What a cash card asks for, and doesn't take.
  int64_t neededVideos = 0;
  int64_t neededDays = 0;
  int64_t perDay = 0;  // how many all players together can have a day; 0 for any number
};

// Of an offer that isn't what the player has seen: whoever runs the server may change it while games are
// open. They start anew to show what holds now.
Refusal OfferChanged(const std::string& reason, Json newTerms = true, std::vector<std::string> parts = {});

// Takes the price and the active days, and keeps the order for the request's e-mail address, which serves one
// player a day.
void Place(const Request& request, const Order& order);

// Those of all players.
int64_t CountOrdersToday(const Request& request, const std::string& kind, int64_t item);

// For whoever runs the server: how the order with this `id` stands (`status`, such as "sent"), and a `reason`
// if it is refused. Returns whose order that was, and how it stood.
std::string SetStatus(Database& database, const Json& order);

// Players are told by when they have their money or its price back. This gives back what nobody has sent by
// then, whoever ordered it.
void ReturnLateOrders(const Request& request);

// Diamonds, and the dollars that they were exchanged for, are redeemed by players who have been active for
// some days for each dollar. An order takes these days, so whatever diamonds came from, videos have paid for
// it.
int64_t ActiveDaysFor(const Tables& tables, double dollars);
// Those that no order has taken.
int64_t FreeActiveDays(const Request& request);

// How the player's orders stand and what refused ones gave back, when that has changed.
void TellOrders(const Request& request);

}  // namespace velomir::server
