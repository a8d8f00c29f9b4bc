#pragma once

#include <limits>
#include <string>
#include <string_view>

#include "reserve/core/big_integer.h"

namespace velomir {

// A decimal number of any length, held as its text: a sign or none, digits, and a point with digits or none.
// Sums, products and powers are exact. Texts of any other form reckon as 0 and compare as equal to
// everything.
class BigDecimal {
 public:
  static constexpr int DefaultScale = std::numeric_limits<int>::min();

  std::string value;

  BigDecimal() = default;
  BigDecimal(std::string text) : value(std::move(text)) {}
  BigDecimal(const char* text) : value(text) {}
  BigDecimal(const BigInteger& number) : value(number.ToString()) {}
  template<class Number>
  requires std::is_integral_v<Number> BigDecimal(Number number) : value(std::to_string(number)) {}
  BigDecimal(double number);

  // Two texts, and how many digits a quotient has after the point; the default is that of `setscale`.
  static std::string Add(std::string_view left, std::string_view right, int scale = DefaultScale);
  static std::string Subtract(std::string_view left, std::string_view right, int scale = DefaultScale);
  static std::string Multiply(std::string_view left, std::string_view right, int scale = DefaultScale);
  // Cut off, not rounded. Throws for a divisor of 0.
  static std::string Divide(std::string_view left, std::string_view right, int scale = DefaultScale);
  // Of the whole parts, with the sign of the left one.
  static std::string Modulus(std::string_view left, std::string_view right, int scale = DefaultScale);
  // To the whole part of the right one; 0 for a negative one.
  static std::string Pow(std::string_view left, std::string_view right, int scale = DefaultScale);
  // -1, 0 or 1. Digits beyond the scale don't count.
  static int CompareTo(std::string_view left, std::string_view right, int scale = DefaultScale);
  // A half goes away from zero. After a carry the zeros that it leaves behind are not written.
  static std::string round(std::string_view text, int scale = DefaultScale);
  void round(int scale);

  static void setscale(int scale);
  static int getscale();

  std::string getIntPart() const;
  std::string getDecPart() const;
  const std::string& ToString() const { return value; }
  // The same text; the operators compare numbers.
  bool Equals(const BigDecimal& other) const { return value == other.value; }

  friend BigDecimal operator+(const BigDecimal& a, const BigDecimal& b) { return Add(a.value, b.value); }
  friend BigDecimal operator-(const BigDecimal& a, const BigDecimal& b) { return Subtract(a.value, b.value); }
  friend BigDecimal operator*(const BigDecimal& a, const BigDecimal& b) { return Multiply(a.value, b.value); }
  friend BigDecimal operator/(const BigDecimal& a, const BigDecimal& b) { return Divide(a.value, b.value); }
  friend BigDecimal operator%(const BigDecimal& a, const BigDecimal& b) { return Modulus(a.value, b.value); }
  friend BigDecimal operator^(const BigDecimal& a, const BigDecimal& b) { return Pow(a.value, b.value); }
  friend bool operator==(const BigDecimal& a, const BigDecimal& b) {
    return CompareTo(a.value, b.value) == 0;
  }
  friend auto operator<=>(const BigDecimal& a, const BigDecimal& b) {
    return CompareTo(a.value, b.value) <=> 0;
  }
};

}  // namespace velomir
