/*
 * Checks decimal arithmetic on texts. Tables of operands go through the operators, and results are
 * compared as exact texts, so trailing zeros and the sign of zero count. The scale is static
 * state: the division in Reckons expects 100 decimals, while Compares changes the scale and leaves
 * it at 0 for whatever divides later in the same process.
 */
#include "reserve/core/big_decimal.h"

#include <gtest/gtest.h>

namespace velomir {
namespace {

using D = BigDecimal;
// A zero with 101 decimals comes out of the sum with 1e5 and the quotient of an empty text, unlike
// the plain "0" of 1 - 1.000.
const std::string kZero = "0." + std::string(101, '0');

TEST(BigDecimal, Reckons) {
  struct Case {
    const char* left;
    char sign;
    const char* right;
    std::string result;
  };
  // Quotients are cut, not rounded, so 2 / 3 ends in a 6. Remainders use the whole parts: 7.9 %
  // 3.9 is 7 % 3 = 1, and -10 % 5 keeps the sign of its left side as "-0". An exponent loses its
  // fraction too, so 2 ^ 3.9 is 8.
  const Case cases[] = {
      {"0.10", '+', "0.20", "0.3"},
      {"1", '-', "1.000", "0"},
      {"-3", '+', "3", "0"},
      {"5", '-', "7.25", "-2.25"},
      {"007", '+', "", "7"},
      {"1e5", '+', "1", kZero},
      {"99999999999999999999", '+', "0.01", "99999999999999999999.01"},
      {"-2", '*', "-3", "6"},
      {"0.1", '*', "0.2", "0.02"},
      {"10", '/', "4", "2.5"},
      {"-7", '/', "2", "-3.5"},
      {"2", '/', "3", "0." + std::string(100, '6')},
      {"", '/', "5", kZero},
      {"7.9", '%', "3.9", "1"},
      {"-7", '%', "3", "-1"},
      {"-10", '%', "5", "-0"},
      {"7", '%', "0.5", "0"},
      {"-2", '^', "3", "-8"},
      {"2", '^', "3.9", "8"},
      {"1.5", '^', "2", "2.25"},
      {"2", '^', "-1", "0"},
      {"5", '^', "0", "1"},
      {"-1", '^', "999999999999999999", "-1"},
  };
  for (const auto& [left, sign, right, result] : cases) {
    const D a = left, b = right;
    const D reckoned = sign == '+'   ? a + b
                       : sign == '-' ? a - b
                       : sign == '*' ? a * b
                       : sign == '/' ? a / b
                       : sign == '%' ? a % b
                                     : a ^ b;
    EXPECT_EQ(reckoned.value, result) << left << sign << right;
  }
  // An empty text divides like zero and is refused with the others.
  for (const char* zero : {"", "0", "0.000", "-0.0"}) EXPECT_THROW(D("1") / D(zero), std::domain_error);
  // The result would have about 301 million digits.
  EXPECT_THROW(D(2) ^ D(999'999'999), std::length_error);
}

TEST(BigDecimal, Compares) {
  EXPECT_EQ(D("1.0"), D(1));
  EXPECT_FALSE(D("1.0").Equals(D(1)));
  EXPECT_LT(D("-2"), D("-1.5"));
  EXPECT_LT(D("9"), D("10"));
  // A negative zero sorts below zero.
  EXPECT_LT(D("-0.0"), D("0"));
  EXPECT_EQ(D("abc"), D("5"));
  D::setscale(2);
  // At scale 2 both sides count as 0.33.
  EXPECT_EQ(D("0.334"), D("0.339"));
  EXPECT_EQ((D(1) / D(3)).value, "0.33");
  // A negative scale is kept as 0.
  D::setscale(-5);
  EXPECT_EQ(D::getscale(), 0);
}

TEST(BigDecimal, Rounds) {
  // Halves go away from zero: 1.235 becomes 1.24 and -2.5 becomes -3. Rounding up can drop
  // trailing zeros, as 1.2995 at scale 3 gives 1.3, while 1.2000 keeps them as 1.200.
  const std::tuple<const char*, int, const char*> cases[] = {
      {"1.2345", 2, "1.23"},  {"1.235", 2, "1.24"}, {"1.2000", 3, "1.200"}, {"2", 2, "2.00"},
      {"1.2995", 3, "1.3"},   {"9.96", 1, "10"},    {"-2.5", 0, "-3"},      {"x", 2, "0.000"},
      {"-0.001", 2, "-0.00"}, {".5", 0, "1"}};
  for (const auto& [text, scale, rounded] : cases) EXPECT_EQ(D::round(text, scale), rounded) << text;
}

TEST(BigDecimal, TakesItselfApart) {
  // The sign stays with the whole part even when that is missing, so "-.5" gives "-0" and "5".
  const std::tuple<const char*, const char*, const char*> cases[] = {
      {"-1.25", "-1", "25"}, {".5", "0", "5"}, {"-.5", "-0", "5"}, {"7", "7", "0"}, {"7.", "7", "0"}};
  for (const auto& [text, whole, fraction] : cases) {
    EXPECT_EQ(D(text).getIntPart(), whole);
    EXPECT_EQ(D(text).getDecPart(), fraction);
  }
}

}  // namespace
}  // namespace velomir
