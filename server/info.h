#pragma once

#include "server/request.h"

namespace velomir {

// One section of the player's information; null when there is no such section.
Json InfoSection(const Request& request, const std::string& name);
// The named sections as one record.
Json InfoSections(const Request& request, const Json& names);

Json Preferences(const Request& request);

}  // namespace velomir
