/*
 * Checks conversions between colours and their hex or HTML texts, where a failed parse reports an
 * error and leaves the target colour as it was.
 */
#include "reserve/core/color_util.h"

#include <gtest/gtest.h>

#include "support/expect_error.h"

namespace velomir {
namespace {

TEST(ColorUtil, ReadsAndWritesColours) {
  EXPECT_EQ(ColorUtil::ColorToHex({1, 1, 1, 1}), "FFFFFFFF");
  // Hex 80 is 128, so alpha is 128 / 255.
  EXPECT_EQ(ColorUtil::HexToColor("FF000080"), Color(1, 0, 0, 128 / 255.f));
  EXPECT_EQ(ColorUtil::ColorToHex(ColorUtil::HexToColor("0A1b2C3d")), "0A1B2C3D");
  Color color;
  EXPECT_TRUE(ColorUtil::HtmlParseColor("#00ff00", color));
  EXPECT_EQ(color, Color(0, 1, 0));
  EXPECT_TRUE(ColorUtil::HtmlParseColor("#0000ff00", color));
  EXPECT_EQ(color, Color(0, 0, 1, 0));
  // Short forms double each digit: f008 becomes FF 00 00 88.
  EXPECT_TRUE(ColorUtil::HtmlParseColor("#f008", color));
  EXPECT_EQ(ColorUtil::ColorToHex(color), "FF000088");
  EXPECT_TRUE(ColorUtil::HtmlParseColor("lime", color));
  EXPECT_EQ(color, Color(0, 1, 0));
}

TEST(ColorUtil, LeavesTheColourOfAnUnreadableText) {
  Color color(0, 1, 0);
  // The sign in "#+0ff0000" matters because common number parsers would accept it.
  for (const char* text : {"", "#", "00ff00", "#00ff0", "#00ff0g", "#+0ff0000", "#00ff00ff00"}) {
    ExpectError("Parse Html String");
    EXPECT_FALSE(ColorUtil::HtmlParseColor(text, color)) << text;
  }
  EXPECT_EQ(color, Color(0, 1, 0));
}

}  // namespace
}  // namespace velomir
