/*
 * Sends vibrations to the channel while the switch is open. PlayHaptic looks up a length and
 * strength, and PlatformVibrate checks them together with the switch.
 */
#include "framework/platform/vibration_helper.h"

#include "framework/core/prefs_util.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

// Open until SetIsOpenVibration says otherwise; IsOpenVibration reads this and not the stored
// preference.
struct Switch {
  bool isOpen = true;
};

struct Shake {
  std::int64_t milliseconds;
  int amplitude;  // up to 255
};
// Indexed by Haptic, so both orders must match: Failure, at 3, gives 90 ms at 200. The zeros of
// None are dropped by PlatformVibrate.
constexpr Shake kShakes[] = {{10, 60}, {40, 120}, {60, 160}, {90, 200},
                             {15, 80}, {25, 140}, {40, 220}, {0, 0}};

}  // namespace

bool VibrationHelper::IsOpenVibration() {
  return Globals::Get<Switch>().isOpen;
}

void VibrationHelper::SetIsOpenVibration(bool isOpen) {
  Globals::Get<Switch>().isOpen = isOpen;
  PrefsUtil::WriteBool("Common_isOpenVibration", isOpen);
}

void VibrationHelper::PlatformVibrate(std::int64_t milliseconds, int amplitude) {
  if (IsOpenVibration() && milliseconds != 0 && amplitude != 0) {
    Channel::Current().vibrate(milliseconds, amplitude);
  }
}

void VibrationHelper::PlatformCancelVibrate() {
  // Does nothing once the switch is closed, so cancel before closing it.
  if (IsOpenVibration()) Channel::Current().virateCancel();
}

void VibrationHelper::Vibrate() {
  PlatformVibrate(400, 255);
}

void VibrationHelper::PlayHaptic(Haptic hapticType) {
  const Shake& shake = kShakes[static_cast<int>(hapticType)];
  PlatformVibrate(shake.milliseconds, shake.amplitude);
}

}  // namespace velomir
