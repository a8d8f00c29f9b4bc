#pragma once

#include "server/request.h"

namespace velomir::server {

// Players collect cards for Google Play, for a video each. A card takes active days when it is ordered, like
// all that diamonds buy: one video brings in far less than it is worth. The table GpCard has a row more than
// there are cards for a player, so with a single row there are none.
constexpr const char* kGooglePlayVideo = "GOOGLE_PLAY_CARD";  // the offer

// By the names of the player's preferences that show them.
Json GooglePlayCounts(const Request& request);
bool HasGooglePlayCard(const Request& request);  // left to collect
// What the video of this request brings if it was promised less than a card, which is then left.
int64_t GooglePlayCents(const Request& request);

void OrderGooglePlayCard(const Request& request);

}  // namespace velomir::server
