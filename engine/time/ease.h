#pragma once

namespace velomir {

enum class Ease {
  Linear,
  SineIn,
  SineOut,
  SineInOut,
  QuadIn,
  QuadOut,
  QuadInOut,
  CubicIn,
  CubicOut,
  CubicInOut,
  QuartOut,
  ExpoOut,
  BackIn,
  BackOut,
  BackInOut,
  ElasticOut,
  BounceOut
};

// From 0 to 1; the back and elastic ones go beyond on their way.
float Eased(Ease ease, float t);

}  // namespace velomir
