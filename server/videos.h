#pragma once

#include "server/request.h"

// Rewarded videos bring in what players are paid, so the server counts them itself.

namespace velomir::server {

// By the names of the player's preferences that show them: what a device stores under these is ignored.
Json VideoCounts(const Request& request);

constexpr const char* noVideo = "The video for this reward has not arrived.";
// Takes a watched video that has paid for nothing yet; false without one.
bool SpendVideo(const Request& request);
void NeedVideo(const Request& request);

// What the server itself has seen of the player since a day.
struct Seen {
  int64_t videos;
  int64_t seconds;  // in the game
};
Seen SeenSince(const Request& request, int64_t day);

constexpr int64_t shortestRound = 30;  // seconds; nobody wins faster

}  // namespace velomir::server
