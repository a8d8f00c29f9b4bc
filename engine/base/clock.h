#pragma once

#include <cstdint>

namespace velomir {

// The process's two clocks. They are real in the game; tests hold them still and move them by hand.
class Clock {
 public:
  static double Seconds();          // since the process started; never jumps
  static std::int64_t UtcMillis();  // wall clock, since 1970

  static void HoldStill(std::int64_t utcMillis = 1'767'225'600'000);
  static void Advance(double seconds);
  static void JumpWallClock(std::int64_t millis);  // as when a player sets the device's clock
  static void Release();
};

}  // namespace velomir
