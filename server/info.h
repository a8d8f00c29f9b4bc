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

// The name that other players read.
std::string DisplayName(const Request& request, int64_t player);

}  // namespace velomir::server
