#pragma once

#include <string>

namespace velomir {

// Opens a page of the game's own site in the browser. Tables are downloaded: an address that they name may
// lead nowhere else.
void OpenOwnPage(const std::string& address);

}  // namespace velomir
