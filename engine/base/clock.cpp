#include "engine/base/clock.h"

#include <time.h>

#include <chrono>

namespace velomir {
namespace {

struct Held {
  bool isHeld = false;
  double seconds = 0;
  std::int64_t utcMillis = 0;  // of a clock that isn't held, how far it was set forward
} held;

// Goes on while the device sleeps, unlike the steady clock of the standard library.
double SinceBoot() {
  timespec time{};
  clock_gettime(CLOCK_BOOTTIME, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

const double kProcessStart = SinceBoot();

}  // namespace

double Clock::Seconds() {
  if (held.isHeld) return held.seconds;
  return SinceBoot() - kProcessStart;
}

std::int64_t Clock::UtcMillis() {
  if (held.isHeld) return held.utcMillis;
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  return std::chrono::duration_cast<std::chrono::milliseconds>(now).count() + held.utcMillis;
}

void Clock::HoldStill(std::int64_t utcMillis) {
  held = {true, 0, utcMillis};
}

void Clock::Advance(double seconds) {
  held.seconds += seconds;
  held.utcMillis += static_cast<std::int64_t>(seconds * 1000 + 0.5);
}

void Clock::JumpWallClock(std::int64_t millis) {
  held.utcMillis += millis;
}
void Clock::Release() {
  held = {};
}

}  // namespace velomir
