#pragma once

#include <string>

#include "engine/draw/display.h"

namespace velomir {

// The display that everything is designed for, and the real one beside it.
struct ScreenConst {
  static constexpr int StandardWidth = 720, StandardHeight = 1280;
  static constexpr float PixelsPerUnit = 100;
  static constexpr Vec2 StandardResolution{StandardWidth, StandardHeight};
  static constexpr float StandardAspectRatio = StandardResolution.y / StandardResolution.x;
  // Half the height of what a camera sees when exactly 1280 pixels of the design fit the display.
  static constexpr float OrthographicSize_1280H = StandardHeight * 0.5f / PixelsPerUnit;

  static Vec2 CurrResolution() { return Display::GetSize(); }
  static std::string CurrResolutionInfo();  // such as 1080x2340
  static float CurrAspectRatio() { return CurrResolution().y / CurrResolution().x; }
  static float WidthRatio() { return CurrResolution().x / StandardWidth; }
  static float HeightRatio() { return CurrResolution().y / StandardHeight; }
};

}  // namespace velomir
