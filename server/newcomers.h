#pragma once

#include "server/request.h"

// What anybody may leave on the server. Most honest players are guests, and programs can invent guests by the
// thousand. So only some newcomers a day come from one network, each has little room until something shows
// that they are real, and what they have left goes when nobody comes back for it.
//
// One network brings a program 1,440 newcomers a day, on its first day twice as many, with 140 KB each: 200
// MB. After two months 110 KB of each are left, after 400 days nothing, so that 66 GB are the most. Whoever
// came back may be a player, and keeps them; the answers of each further day take 18 KB, for two months.

namespace velomir::server {

// A newcomer has to wait when too many have come from their network.
void LetIn(const Request& newcomer);
// No program watches videos: a player's first one makes room for another newcomer.
void LetInAnother(const Request& request);

// The phone keeps nothing of what the server has: who played on one evening of their holidays finds it in the
// next ones.
constexpr int64_t kRememberedDays = 400;

// One who came on a single day, and has never watched a video, bought or ordered anything, signed in, or
// brought a friend who has. Each login looks at some players in turn.
void ForgetOldGuest(const Request& request);

}  // namespace velomir::server
