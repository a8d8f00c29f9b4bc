#pragma once

#include "server/request.h"

namespace velomir::server {

// The trial card: paid out once, to players who have spent some time in the game and invited some friends.
Json TrialState(const Request& request);
// Refuses a player who has had the card or has not yet done what it asks for.
void CheckTrial(const Request& request);

}  // namespace velomir::server
