#pragma once

#include <string>

namespace velomir {

// Opens one of the game's own pages in the browser. Tables are downloaded: an address that they name may
// lead to the hosts of the settings and nowhere else.
void OpenOwnPage(const std::string& address);

}  // namespace velomir
