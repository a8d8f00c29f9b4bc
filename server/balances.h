#pragma once

#include "server/request.h"

namespace velomir::server {

enum class Currency { credit, usd, pp };

// Dollars and special coins are kept in ten-thousandths, so that sums stay exact.
int64_t ToUnits(Currency currency, double amount);
double FromUnits(Currency currency, int64_t units);
const char* NameOf(Currency currency);

int64_t Balance(const Request& request, Currency currency, int64_t player);
inline int64_t Balance(const Request& request, Currency currency) {
  return Balance(request, currency, request.Player());
}

struct Booking {
  Currency currency;
  int64_t change;
  std::string source;
  int64_t day = -1;        // whose limit it counts for; the current one unless given
  int64_t player = 0;      // the asking one unless given
  bool byVideo = false;    // earned with a video: the inviter gets a share
  int64_t took = 1;        // of what bounds it: see Reward::takes
  bool isCounted = false;  // against limits of its day, by its amount
};
// Changes a balance and notes why. Refuses what the balance can't cover. Returns the new balance.
int64_t Book(const Request& request, const Booking& booking);

// Refuses what has become dearer than the `price` that the player was shown.
void CheckPrice(const Request& request, int64_t price);

// The update message with the player's balance.
Json BalanceUpdate(const Request& request, Currency currency, int64_t player);
void TellBalance(const Request& request, Currency currency);

}  // namespace velomir::server
