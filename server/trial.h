#pragma once

#include "server/request.h"

namespace velomir::server {

// The trial card: paid out once, to players who have spent some time in the game and invited some friends.
Json TrialState(const Request& request);
// Refuses a player who has not yet done what the trial asks for, and remembers that the card is gone.
void TakeTrial(const Request& request);

}  // namespace velomir::server
