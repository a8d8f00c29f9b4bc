#pragma once

namespace velomir {

// Loads every table, screen, picture, sound and font that the game was built with, and says what is wrong.
struct AssetCheck {
  // Whether all is well.
  static bool Run();
};

}  // namespace velomir
