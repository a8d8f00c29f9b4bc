#pragma once

#include "server/request.h"

namespace velomir::server {

// Rewarded videos bring in what players are paid, so the server counts them itself. The counts carry the
// names of the player's preferences that show them: what a device stores under these is ignored.
Json VideoCounts(const Request& request);

}  // namespace velomir::server
