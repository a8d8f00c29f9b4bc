#pragma once

#include "server/request.h"

namespace velomir::server {

// A sentence for the player's news strip. The more important come first.
void TellNews(const Request& request, const std::string& sentence, int64_t importance = 0);
// One for everybody else, if the player is known. They hear it with their heartbeats.
void TellEverybody(const Request& request, std::string sentence);
// What the player hasn't heard yet.
void TellLatestNews(const Request& request);

}  // namespace velomir::server
