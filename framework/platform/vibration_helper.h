/*
 * Offers vibrations by length and strength, by kind or by level. The ways to start one all end in
 * PlatformVibrate, so the switch is checked in one place.
 */
#pragma once

#include <cstdint>

namespace velomir {

// Short vibrations of the phone, behind the player's switch.
class VibrationHelper {
 public:
  // The values index a table of lengths and strengths in the source file; change both together.
  enum class Haptic { Selection, Success, Warning, Failure, LightImpact, MediumImpact, HeavyImpact, None };

  static bool IsOpenVibration();
  static void SetIsOpenVibration(bool isOpen);

  static void PlatformVibrate(std::int64_t milliseconds, int amplitude);
  static void PlatformCancelVibrate();
  static void Vibrate();
  static void EngineVibrate() { Vibrate(); }
  static void PlayHaptic(Haptic hapticType);
  // From none at all to the heaviest.
  static void HapticLv0() { PlayHaptic(Haptic::None); }
  // From here the level is the value in Haptic plus one: HapticLv3 plays Warning, which is 2.
  static void HapticLv1() { PlayHaptic(Haptic::Selection); }
  static void HapticLv2() { PlayHaptic(Haptic::Success); }
  static void HapticLv3() { PlayHaptic(Haptic::Warning); }
  static void HapticLv4() { PlayHaptic(Haptic::Failure); }
  static void HapticLv5() { PlayHaptic(Haptic::LightImpact); }
  static void HapticLv6() { PlayHaptic(Haptic::MediumImpact); }
  static void HapticLv7() { PlayHaptic(Haptic::HeavyImpact); }
};

}  // namespace velomir
