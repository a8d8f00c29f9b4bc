/*
 * Draws repeatable numbers from one generator that both Range functions share and Seed restarts.
 */
#include "engine/base/random.h"

#include <random>

#include "engine/base/global.h"

namespace velomir {
namespace {

struct Source {
  std::mt19937 engine{std::random_device()()};
};

std::uint32_t Draw() {
  return static_cast<std::uint32_t>(Globals::Get<Source>().engine());
}

}  // namespace

void Random::Seed(std::uint32_t seed) {
  Globals::Get<Source>().engine.seed(seed);
}

int Random::Range(int begin, int end) {
  // An empty range takes no draw, so the sequence stays put.
  if (end <= begin) return begin;
  // The distributions of the standard library differ between systems.
  const std::uint64_t width = static_cast<std::int64_t>(end) - begin;
  // Scales 32 random bits to the width: a draw of 2^31 between 10 and 20 gives 5, so 15.
  return static_cast<int>(begin + static_cast<std::int64_t>((Draw() * width) >> 32));
}

float Random::Range(float begin, float end) {
  // Divides by the largest draw, so part can reach 1.
  const double part = Draw() / 4294967295.0;
  return static_cast<float>(begin + (static_cast<double>(end) - begin) * part);
}

}  // namespace velomir
