#include "engine/base/random.h"

#include <gtest/gtest.h>

#include <limits>
#include <set>

namespace velomir {
namespace {

TEST(Random, TheSameSeedGivesTheSameDrawsOnEveryMachine) {
  Random::Seed(7);
  const int first[] = {Random::Range(0, 1000), Random::Range(0, 1000), Random::Range(0, 1000)};
  EXPECT_EQ(first[0], 76);
  EXPECT_EQ(first[1], 227);
  EXPECT_EQ(first[2], 779);
}

TEST(Random, KeepsItsBounds) {
  Random::Seed(1);
  std::set<int> drawn;
  for (int i = 0; i < 1000; ++i) drawn.insert(Random::Range(-2, 3));
  EXPECT_EQ(drawn, (std::set{-2, -1, 0, 1, 2}));
  EXPECT_EQ(Random::Range(3, 3), 3);
  constexpr int kLowest = std::numeric_limits<int>::min(), kHighest = std::numeric_limits<int>::max();
  EXPECT_LT(Random::Range(kLowest, kHighest), kHighest);
  for (int i = 0; i < 1000; ++i) {
    const float real = Random::Range(0.5f, 0.75f);
    EXPECT_TRUE(real >= 0.5f && real <= 0.75f);
  }
}

}  // namespace
}  // namespace velomir
