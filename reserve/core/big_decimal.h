#pragma once

#include <charconv>
#include <cstdint>
#include <limits>
#include <stdexcept>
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

  static constexpr const char *ONE = "1", *ZERO = "0", *TEN = "10";

  std::string value;

  BigDecimal() = default;
  BigDecimal(char digit) : value(1, digit) {}
  BigDecimal(std::string text) : value(std::move(text)) {}
  BigDecimal(const char* text) : value(text) {}
  BigDecimal(const BigInteger& number) : value(number.ToString()) {}
  template<class Number>
  requires std::is_integral_v<Number> BigDecimal(Number number) : value(std::to_string(number)) {}
  BigDecimal(float number);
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
  operator const std::string&() const { return value; }
  int GetHashCode() const { return 0; }

  // Throw for a text that is no such number; a whole one has no point.
  int toInt() const { return To<int>(); }
  unsigned toUInt() const { return To<unsigned>(); }
  std::int64_t toLong() const { return To<std::int64_t>(); }
  std::uint64_t toULong() const { return To<std::uint64_t>(); }
  double toDouble() const { return To<double>(); }
  float toFloat() const { return To<float>(); }

  static std::string trimTrailingZeros(std::string text);  // behind the point
  static std::string getLeftOfDot(std::string_view text);
  static std::string createBigDecimalString(char digit, int size) { return std::string(size, digit); }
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

 private:
  template<class Number>
  Number To() const {
    Number number{};
    const char* const end = value.data() + value.size();
    const auto [stop, error] = std::from_chars(value.data() + value.starts_with('+'), end, number);
    if (error != std::errc() || stop != end) throw std::invalid_argument("not such a number: " + value);
    return number;
  }
};

}  // namespace velomir
