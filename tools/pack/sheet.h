#pragma once

#include <filesystem>
#include <vector>

#include "drawing.h"
#include "raster.h"

namespace velomir::pack {

// One large picture with all others on it, each on felt and on ivory, to look at them together.
void DrawSheet(const std::vector<Drawing>& drawings, const Raster& raster, const std::filesystem::path& file);

}  // namespace velomir::pack
