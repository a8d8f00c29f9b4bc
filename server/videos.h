#pragma once

#include "server/request.h"

// Rewarded videos bring in what players are paid, so the server counts them itself.

namespace velomir::server {

// Whether the request's "proof" says so of this player, or of the guest as whom the device began: what
// somebody has earned before they sign in may be told after that.
bool IsProvedFor(const Request& request, const std::string& kind, const std::string& what);

// All on which the player has watched enough videos.
int64_t ActiveDays(const Request& request);

// By the names of the player's preferences that show them: what a device stores under these is ignored.
Json VideoCounts(const Request& request);

constexpr const char* kNoVideo = "Video_Missing";
// Takes a watched video that has paid for nothing yet; false without one.
bool SpendVideo(const Request& request);
void NeedVideo(const Request& request);
// Games keep the limits of what they offer. But each of two phones may have shown a video for the same, and
// so may one that heard late that the first was watched. All that were watched pay.
constexpr int64_t kMostShown = 2;

// What the server itself has seen of the player until the request's day, on the last days with the game. A
// claim may come on the day after.
struct Seen {
  int64_t videos;
  int64_t seconds;  // that these days had: without a connection nobody sees how long somebody plays
};
constexpr int64_t kTodayOrBefore = 2, kAllDays = -1;
Seen SeenOn(const Request& request, int64_t lastDays);

constexpr int64_t kShortestRound = 30;  // seconds; nobody wins faster

}  // namespace velomir::server
