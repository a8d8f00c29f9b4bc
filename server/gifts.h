#pragma once

#include "server/request.h"

namespace velomir::server {

// Cash and gift cards are for players of some regions who are old enough there. Nothing else about a player
// counts.
bool HasGifts(const Request& request);
// Tells a player without them the reason why something isn't for them.
void CheckGifts(const Request& request, const std::string& what = "Redeem");
// The age from which on there are gifts, while it isn't known whether the player has it; else 0.
int64_t AgeToConfirm(const Request& request);
// Whoever was born in this month or later is under age.
std::string MonthOfMinors(const Request& request);
// Takes the month of birth, "2001-07". The first statement holds.
void StateBirth(const Request& request, const std::string& month);

}  // namespace velomir::server
