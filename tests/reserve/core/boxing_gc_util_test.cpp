/*
 * Checks that a payload holds its number inside itself, with the type unchanged.
 */
#include "reserve/core/boxing_gc_util.h"

#include <gtest/gtest.h>

namespace velomir {
namespace {

TEST(BoxingGCUtil, KeepsNumbersWhereTheyAreHandedOver) {
  const Payload precise = BoxingGCUtil::GetDouble(0.1);
  // The cast serves just to compare addresses; nothing is read through it.
  const auto* place = reinterpret_cast<const Payload*>(precise.Get<double>());
  EXPECT_TRUE(place >= &precise && place < &precise + 1) << "the number was allocated elsewhere";
  EXPECT_EQ(BoxingGCUtil::GetInt(-7).Or(0), -7);
  // Four billion exceeds a signed 32-bit int.
  EXPECT_EQ(BoxingGCUtil::GetUInt(4'000'000'000u).Or(0u), 4'000'000'000u);
  EXPECT_EQ(BoxingGCUtil::GetFloat(0.5f).Or(0.f), 0.5f);
  EXPECT_TRUE(BoxingGCUpdateUtil::GetDeltaTime().Is<float>());
}

}  // namespace
}  // namespace velomir
