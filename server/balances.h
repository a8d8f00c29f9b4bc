#pragma once

#include "server/request.h"

namespace velomir {

enum class Currency { credit, usd, pp };

// Cash and special coins are kept in ten-thousandths, so that sums stay exact.
int64_t ToUnits(double amount);
double FromUnits(int64_t units);

int64_t Balance(const Request& request, Currency currency);
// Changes a balance and notes why. Refuses what the balance can't cover. Returns the new balance.
int64_t Book(const Request& request, Currency currency, int64_t change, const std::string& source);

}  // namespace velomir
