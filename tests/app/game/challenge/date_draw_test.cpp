#include "app/game/challenge/date_draw.h"

#include <gtest/gtest.h>

namespace velomir {
namespace {

TEST(DateDraw, DrawsTheSameForEverybody) {
  DateDraw draw(0);
  EXPECT_EQ(draw.Next(), 1559595546);
  EXPECT_EQ(draw.Next(), 1755192844);
  int counts[4] = {};
  for (int date = 20260101; date <= 20260131; ++date) ++counts[DateDraw(date).Pick(3)];
  EXPECT_EQ(counts[0], 0);
  EXPECT_EQ(counts[1] + counts[2] + counts[3], 31);
}

}  // namespace
}  // namespace velomir
