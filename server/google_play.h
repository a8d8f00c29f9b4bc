#pragma once

#include "server/request.h"

namespace velomir::server {

// Players collect cards for Google Play, for a video each. A card takes active days when it is ordered, like
// all that diamonds buy: one video brings in far less than it is worth. The table GpCard has a row more than
// there are cards for a player, so with a single row there are none.

// By the names of the player's preferences that show them.
Json GooglePlayCounts(const Request& request);
// What the video of this request brings: -1 is a whole card, and cents leave it to a later one. 0 if it was
// for something else.
int64_t GooglePlayCents(const Request& request);

void OrderGooglePlayCard(const Request& request);

}  // namespace velomir::server
