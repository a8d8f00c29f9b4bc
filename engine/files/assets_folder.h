#pragma once

#include <filesystem>

namespace velomir {

// Where the built assets lie: the environment's VELOMIR_ASSETS, or the folder beside that of the program.
std::filesystem::path AssetsFolder();

}  // namespace velomir
