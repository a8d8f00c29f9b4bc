#pragma once

#include "engine/draw/display.h"

namespace velomir {

// The display that everything is designed for, and the real one beside it.
struct ScreenConst {
  static constexpr float PixelsPerUnit = 100;
  static constexpr Vec2 StandardResolution{720, 1280};
  static constexpr float StandardAspectRatio = 1280.f / 720;
  // Half the height of what a camera sees when exactly 1280 pixels of the design fit the display.
  static constexpr float OrthographicSize_1280H = 1280 * 0.5f / PixelsPerUnit;

  static float CurrAspectRatio() {
    const Vec2 size = Display::GetSize();
    return size.y / size.x;
  }
};

}  // namespace velomir
