#pragma once

#include <filesystem>

#include "samples.h"

namespace velomir::sound {

// Writes Ogg Vorbis. A loop is written with a little of its other end before and after it, and says where it
// starts and how long it is, so that its seam can't be heard.
void WriteOgg(const std::filesystem::path& file, const Stereo& sound, bool isLoop);

}  // namespace velomir::sound
