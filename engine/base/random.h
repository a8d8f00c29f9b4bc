#pragma once

#include <cstdint>

namespace velomir {

// The one source of chance. Its draws depend on nothing but the seed, on every machine. Main thread only.
class Random {
 public:
  // Without a call the first draw seeds it from the system.
  static void Seed(std::uint32_t seed);

  // begin <= result < end; begin when the two are equal.
  static int Range(int begin, int end);
  // begin <= result <= end.
  static float Range(float begin, float end);
};

}  // namespace velomir
