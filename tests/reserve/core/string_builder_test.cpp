/*
 * Checks number formatting with numbered placeholders and a shared text builder that reuses its
 * memory.
 */
#include "reserve/core/string_builder.h"

#include <gtest/gtest.h>

namespace velomir {
namespace {

TEST(StrExt, WritesNumbersAsWished) {
  EXPECT_EQ(StrExt::Format("{0}:{1:00}", 12, 5), "12:05");
  EXPECT_EQ(StrExt::Format("{1}, {0}", "a", -7), "-7, a");
  EXPECT_EQ(StrExt::Format("{0:000} {0:X} {0:X4} {0:00X}", 255), "255 FF 00FF FF");
  // The sign does not count towards the three digits.
  EXPECT_EQ(StrExt::Format("{0:000}", -5), "-005");
  EXPECT_EQ(StrExt::Format("{0} {0:0.0} {0:0.}", 2.25f), "2.25000 2.2 2");
  EXPECT_EQ(StrExt::Format("{0:0.}", -2.5f), "-3");
  // A doubled brace writes one brace, and the rest stays plain text.
  EXPECT_EQ(StrExt::Format("{{0}", 1), "{0}");
}

TEST(StrExt, SurvivesADamagedFormat) {
  // Whatever is wrong with the placeholder, the text before it must survive.
  for (const char* format : {"a{", "a{}", "a{x}", "a{4}", "a{0", "a{0:", "a{0:."}) {
    EXPECT_EQ(StrExt::Format(format, "").substr(0, 1), "a") << format;
  }
}

TEST(StringBuilderUtil, KeepsTheMemoryOfTheLastText) {
  // A text of 200 characters makes the buffer large enough for the short one to reuse it. The
  // pointer is just compared, since the next Format overwrites the text.
  const char* place = StringBuilderUtil::Format("{:>200}", 1).data();
  EXPECT_EQ(StringBuilderUtil::Format("{}-{}", "a", 2), "a-2");
  EXPECT_EQ(StringBuilderUtil::Builder().data(), place);
}

}  // namespace
}  // namespace velomir
