#include "framework/core/math_util.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace velomir {
namespace {

TEST(MathUtil, ChoosesByWeight) {
  Random::Seed(3);
  int counts[3] = {};
  for (int i = 0; i < 10'000; ++i) ++counts[MathUtil::RandomWeight(std::vector{1, 0, 3})];
  EXPECT_EQ(counts[1], 0);
  EXPECT_NEAR(counts[0], 2500, 150);
  EXPECT_EQ(MathUtil::RandomWeight(std::vector{0.f, 0.f, 0.5f}), 2);
  EXPECT_EQ(MathUtil::RandomWeight(std::vector{0, 0}), -1);
  EXPECT_EQ(MathUtil::RandomWeight(std::vector<int>{}), -1);
  EXPECT_EQ(MathUtil::RandomWeight(std::vector<std::pair<std::string, int>>{{"a", 0}, {"b", 2}}), "b");
  EXPECT_EQ(MathUtil::RandomWeight(std::vector<std::pair<int, float>>{{7, 0.f}}), 0);
}

TEST(MathUtil, ShufflesWithoutLosingAnything) {
  Random::Seed(3);
  std::vector<int> items{1, 2, 3, 4, 5, 6};
  const auto sorted = items;
  EXPECT_TRUE(std::ranges::is_permutation(MathUtil::RandomSortArray(items), sorted));
  EXPECT_NE(items, sorted);
  EXPECT_TRUE(std::ranges::is_permutation(MathUtil::RandomSortList(items), sorted));
  EXPECT_EQ(MathUtil::RandomSortList(std::vector{1, 2}), (std::vector{2, 1}));
  EXPECT_EQ(MathUtil::RandomIndex(0), -1);
}

TEST(MathUtil, Rounds) {
  const std::tuple<float, int, int, int, int> cases[] = {
      {2.5f, 2, 3, 3, 2}, {-2.5f, -2, -2, -2, -3}, {3.5f, 4, 4, 4, 3}, {2, 2, 2, 2, 2}};
  for (const auto& [value, toEven, up, ceiling, floor] : cases) {
    EXPECT_EQ(MathUtil::RoundToInt(value), toEven);
    EXPECT_EQ(MathUtil::RoundChinaToInt(value), up);
    EXPECT_EQ(MathUtil::CeilToInt(value), ceiling);
    EXPECT_EQ(MathUtil::FloorToInt(value), floor);
  }
  EXPECT_EQ(MathUtil::CeilToInt(1e20f), std::numeric_limits<int>::max());
  EXPECT_FLOAT_EQ(MathUtil::RoundChina(1.25f, 1), 1.3f);
  EXPECT_EQ(MathUtil::FloatToF1String(0.25f), "0.3");
  EXPECT_TRUE(MathUtil::IsEqualFloat(1, 1.0009f));
  EXPECT_FALSE(MathUtil::IsEqualFloat(1, 1.0011f));
}

TEST(MathUtil, MeasuresAndMoves) {
  const Vec3 x(1, 0), y(0, 1), far(10, 0);
  EXPECT_FLOAT_EQ(MathUtil::GetAngleByDot(x, y), 90);
  EXPECT_FLOAT_EQ(MathUtil::GetAngleByDot(y, x), -90);
  EXPECT_FLOAT_EQ(MathUtil::GetAngleByDot(far, x), 0);
  EXPECT_FLOAT_EQ(MathUtil::GetAngle({}, {1, -1}), -45);
  EXPECT_EQ(MathUtil::ApproximateDir({1, 0, 1}), Vec3(0, 0, 1));
  EXPECT_EQ(MathUtil::TryToMoveToPosWithSpeed(far, {}, 2, 1), Vec3(2, 0));
  EXPECT_EQ(MathUtil::TryToMoveToPosWithSpeed(x, {}, 2, 1), x);
  EXPECT_EQ(MathUtil::OffsetToMoveToPosWithSpeed(far, x, 2, 1), Vec3(2, 0));
  EXPECT_EQ(MathUtil::GetBetweenPercentPoint(x, far, 0.5f), Vec3(5.5f, 0));
  EXPECT_EQ(MathUtil::GetBetweenDistancePoint(x, x, 3), x);
}

}  // namespace
}  // namespace velomir
