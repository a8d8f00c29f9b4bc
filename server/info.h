#pragma once

#include "server/request.h"

namespace velomir::server {

// One section of the player's information; null when there is no such section.
Json InfoSection(const Request& request, const std::string& name);
// The named sections as one record.
Json InfoSections(const Request& request, const Json& names);

Json Preferences(const Request& request);
// A stored preference that is a number; 0 without one.
double PreferenceNumber(const Request& request, const char* name);

// The most points that a round could have given the player, for what the server has seen of them.
double HighestScore(const Request& request);
// The best score that the player's devices tell of; 0 for one that can't be.
int64_t BestScore(const Request& request);

// How many services the player signs in with.
int64_t CountServices(const Request& request);
// Whether others may see the player without having asked: see the view "known_players".
bool IsKnown(const Request& request);
// What friends read, and what everybody does: of a name that came with an account only the first, and none of
// players under age.
std::string DisplayName(const Request& request, int64_t player);
std::string PublicName(const Request& request, int64_t player);
// The portrait, which nobody sees of players under age.
std::string PublicIcon(const Request& request, int64_t player);

}  // namespace velomir::server
