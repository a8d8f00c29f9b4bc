#pragma once

#include <cstdint>

namespace velomir {

// Short vibrations of the phone, behind the player's switch.
class VibrationHelper {
 public:
  enum class Haptic { Selection, Success, Warning, Failure, LightImpact, MediumImpact, HeavyImpact, None };

  static bool IsOpenVibration();
  static void SetIsOpenVibration(bool isOpen);

  static void PlatformVibrate(std::int64_t milliseconds, int amplitude);
  static void PlatformCancelVibrate();
  static void Vibrate();
  static void PlayHaptic(Haptic hapticType);
};

}  // namespace velomir
