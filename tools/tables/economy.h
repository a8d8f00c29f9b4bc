#pragma once

#include "document.h"

namespace velomir {

// Rewarded videos bring in what players are paid. `operation` is what the server is run with: it names the
// worth of diamonds, the gift cards and the raffle's prizes.

// Complains about what the game couldn't pay and about what players couldn't reach.
void CheckEconomy(Document& document, const Json& operation);
// Prints what players earn and what they bring in.
void PrintEconomy(const Document& document, const Json& operation);

}  // namespace velomir
