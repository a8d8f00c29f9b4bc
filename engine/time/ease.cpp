/*
 * Turns a share of the time into a share of the way. Eased settles both ends first, then picks the
 * formula for what lies between. The power and back curves have one basic form, which is mirrored
 * for the out and in-out ones.
 */
#include "engine/time/ease.h"

#include <cmath>

#include "engine/base/math.h"

namespace velomir {
namespace {

constexpr float kOvershoot = 1.70158f;

float Power(float t, int power) {
  float result = t;
  while (--power > 0) result *= t;
  return result;
}
float Out(float t, int power) {
  return 1 - Power(1 - t, power);
}
float InOut(float t, int power) {
  // The second half is the first one mirrored: 0.75 with power 2 gives 1 - 0.5 * 0.5 / 2 = 0.875.
  return t < 0.5f ? Power(2 * t, power) / 2 : 1 - Power(2 - 2 * t, power) / 2;
}
float BackIn(float t, float overshoot) {
  return t * t * ((overshoot + 1) * t - overshoot);
}

float BounceOut(float t) {
  constexpr float k = 7.5625f;
  if (t < 1 / 2.75f) return k * t * t;
  // The same parabola, moved to a later bounce: 0.5 becomes about -0.045 and gives about 0.766.
  if (t < 2 / 2.75f) return t -= 1.5f / 2.75f, k * t * t + 0.75f;
  if (t < 2.5f / 2.75f) return t -= 2.25f / 2.75f, k * t * t + 0.9375f;
  return t -= 2.625f / 2.75f, k * t * t + 0.984375f;
}

}  // namespace

float Eased(Ease ease, float t) {
  // The ends are exact this way: the formula of ExpoOut would stop at 1 - 1/1024.
  if (t <= 0) return 0;
  if (t >= 1) return 1;
  switch (ease) {
    case Ease::Linear:
      return t;
    case Ease::SineIn:
      return 1 - std::cos(t * kPi / 2);
    case Ease::SineOut:
      return std::sin(t * kPi / 2);
    case Ease::SineInOut:
      return (1 - std::cos(t * kPi)) / 2;
    case Ease::QuadIn:
      return Power(t, 2);
    case Ease::QuadOut:
      return Out(t, 2);
    case Ease::QuadInOut:
      return InOut(t, 2);
    case Ease::CubicIn:
      return Power(t, 3);
    case Ease::CubicOut:
      return Out(t, 3);
    case Ease::CubicInOut:
      return InOut(t, 3);
    case Ease::QuartOut:
      return Out(t, 4);
    case Ease::ExpoOut:
      return 1 - std::pow(2.f, -10 * t);
    case Ease::BackIn:
      return BackIn(t, kOvershoot);
    case Ease::BackOut:
      return 1 - BackIn(1 - t, kOvershoot);
    case Ease::BackInOut: {
      constexpr float overshoot = kOvershoot * 1.525f;
      return t < 0.5f ? BackIn(2 * t, overshoot) / 2 : 1 - BackIn(2 - 2 * t, overshoot) / 2;
    }
    case Ease::ElasticOut:
      // The shift is a quarter of the 0.3 period, so the sine starts at -1 and the curve at 0.
      return std::pow(2.f, -10 * t) * std::sin((t - 0.075f) * 2 * kPi / 0.3f) + 1;
    case Ease::BounceOut:
      return BounceOut(t);
  }
  return t;
}

}  // namespace velomir
