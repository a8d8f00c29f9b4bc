/*
 * Checks that integers of great length are read from text, compared by value and written back in
 * one plain form.
 */
#include "reserve/core/big_integer.h"

#include <gtest/gtest.h>

namespace velomir {
namespace {

TEST(BigInteger, ReadsComparesAndWrites) {
  // Sixty digits, more than even 128 bits can hold.
  const std::string longest = "-123456789012345678901234567890123456789012345678901234567890";
  // Outer spaces and leading zeros vanish, and -000 loses its sign.
  const std::pair<std::string, std::string> cases[] = {{" 123 ", "123"}, {"-45", "-45"}, {"0", "0"},
                                                       {"-000", "0"},    {"007", "7"},   {longest, longest}};
  for (const auto& [text, written] : cases) EXPECT_EQ(BigInteger(text).ToString(), written);
  EXPECT_EQ(BigInteger("007"), BigInteger("7"));
  EXPECT_FALSE(BigInteger("-7") == BigInteger("7"));
  // A leading plus and a space between digits are refused.
  for (const char* text : {"", " ", "-", "+5", "12a", "1.5", "1 2"}) {
    EXPECT_THROW(BigInteger{text}, std::invalid_argument) << text;
  }
}

}  // namespace
}  // namespace velomir
