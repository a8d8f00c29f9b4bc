#pragma once

#include <string>

namespace velomir {

// Files of this checkout, and what its build has made of the assets.
std::string InSource(const std::string& path);
std::string InAssets(const std::string& path);

}  // namespace velomir
