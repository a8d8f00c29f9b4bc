#pragma once

#include "server/request.h"

// What anybody may leave on the server. Most honest players are guests, and programs can invent guests by the
// thousand. So only some newcomers a day come from one network, each has little room until something shows
// that they are real, and what they have left goes when nobody comes back for it.
//
// One network brings a program 1,440 newcomers a day, on its first day twice as many, with 140 KB each: 200
// MB. After two months nothing is left of them, so that 13 GB are the most. Whoever came back may be a
// player, and keeps 110 KB; the answers of each further day take 18 KB, for two months.

namespace velomir::server {

// A newcomer has to wait when too many have come from their network.
void LetIn(const Request& newcomer);
// No program watches videos: a player's first one makes room for another newcomer.
void LetInAnother(const Request& request);

// One who came on a single day, so long ago that their phone can bring nothing more, and has never watched a
// video, bought or ordered anything, signed in, or brought a friend who has. Each login looks at some players
// in turn.
void ForgetOldGuest(const Request& request);

}  // namespace velomir::server
