#pragma once

#include <vector>

#include "engine/time/routine.h"
#include "framework/res/asset.h"

namespace velomir {

// Reads the assets that the game was built with.
struct ResourcesLoader {
  // What doesn't exist is named in the log. A missing picture or font has a visible stand-in, others are
  // none.
  static Asset SyncLoad(const AssetId& id);
  // Waits until another thread has read what is drawn of it.
  static Routine Prepare(AssetId id);
  static std::vector<AssetId> FindSoundsAndFonts();
};

}  // namespace velomir
