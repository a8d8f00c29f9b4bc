/*
 * Shortens large amounts by dividing out thousands and adding a unit suffix. The digit count
 * selects the unit: one family of texts leaves up to three digits or exactly 1000 before it, the
 * other leaves four to six and groups them with commas. Numbers are scaled arithmetically, while
 * decimal texts are cut by length and so lose no precision to floating point.
 */
#include "framework/core/unit_convert_util.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "framework/core/math_util.h"

namespace velomir {
namespace {

// Caps the suffix at "dy": 106 - 5 - 52 is 49, which gives row 1 and column 24 of the last two
// letters. Larger amounts keep this unit and show more digits.
constexpr int kLastUnit = 106;

struct Shortened {
  double value;
  int unit;
};

// To a value of at most 1000, as a thousand of one unit isn't yet one of the next.
Shortened Shorten(double value) {
  // 1000 counts as 3 digits and stays in unit 0; 1500 counts as 4 and becomes 1.5 in unit 1.
  const int digits = UnitConvertUtil::GetDigitNumber(value);
  const int unit = std::min(std::max(0, (digits - 1) / 3), kLastUnit);
  for (int i = 0; i < unit; ++i) value /= 1000;
  return {value, unit};
}

// The unit that leaves four to six digits before it.
int UnitForGroups(int digits) {
  // Seven digits give 6 / 3 - 1 = 1, leaving four; nine also give 1, leaving six; ten give 2,
  // leaving four again.
  return digits < 7 ? 0 : std::min((digits - 1) / 3 - 1, kLastUnit);
}

std::string Group(std::string digits) {
  // The sign isn't a digit: -123456 becomes -123,456, where a start of 0 would put a comma right
  // after the minus.
  const int start = digits.starts_with('-') ? 1 : 0;
  for (int i = static_cast<int>(digits.size()) - 3; i > start; i -= 3) digits.insert(i, 1, ',');
  return digits;
}

std::string_view BeforePoint(std::string_view value) {
  return value.substr(0, value.find('.'));
}

}  // namespace

std::string UnitConvertUtil::GroupDigits(std::int64_t value) {
  return Group(std::to_string(value));
}

// Counts divisions by 10 until the value is no longer above 1, so 1000 gives 3 and 1001 gives 4.
// Values up to 1, negative ones included, give 0. So does infinity, which would otherwise never
// shrink and keep the loop going.
int UnitConvertUtil::GetDigitNumber(double value) {
  int count = 0;
  for (; value > 1 && std::isfinite(value); value /= 10) ++count;
  return count;
}

std::string UnitConvertUtil::UnitSuffixs(int index) {
  static constexpr const char* kFirst[] = {"", "K", "M", "B", "T"};
  if (index < 5) return kFirst[index];
  if (index == 14) return "aj ";
  // The last two letters have 25 units each.
  index -= 5;
  // Index 5 is "aa", 31 is "ba" and 56 is "bz". From 57, "ca", a row ends at y, so 81 is "cy" and
  // 82 is "da".
  const int first = index < 52 ? index / 26 : 2 + (index - 52) / 25;
  const int second = index < 52 ? index % 26 : (index - 52) % 25;
  return {static_cast<char>('a' + first), static_cast<char>('a' + second)};
}

std::string UnitConvertUtil::ConvertIntUnit(double value) {
  const auto [shortened, unit] = Shorten(value);
  return std::to_string(MathUtil::CutToLong(shortened)) + UnitSuffixs(unit);
}

std::string UnitConvertUtil::ConvertFloatUnitStr(double value, int decimalNum) {
  const auto [shortened, unit] = Shorten(value);
  return MathUtil::ToFixed(shortened, unit == 0 ? 0 : decimalNum) + UnitSuffixs(unit);
}

std::string UnitConvertUtil::ConvertUnit(std::int64_t value) {
  const int unit = UnitForGroups(GetDigitNumber(static_cast<double>(value)));
  // Negative amounts count as 0 digits and end here, grouped in full: -1234567 is -1,234,567.
  if (unit == 0) return Group(std::to_string(value));
  const float shortened = static_cast<float>(value) / std::pow(1000.f, static_cast<float>(unit));
  return Group(fmt::format("{:.0f}", std::ceil(shortened))) + UnitSuffixs(unit);
}

std::string UnitConvertUtil::ConvertFloatUnit(double value) {
  return value < 1000 ? MathUtil::ToFixed(value, 2) : ConvertUnit(MathUtil::CutToLong(value));
}

std::string UnitStringConvertUtil::ConvertUnit(std::string_view value) {
  const std::string_view whole = BeforePoint(value);
  const int unit = UnitForGroups(static_cast<int>(whole.size()));
  // Three characters are dropped per unit: 1234567 has unit 1 and keeps its first four, giving
  // 1,234K.
  return Group(std::string(whole.substr(0, whole.size() - 3 * unit))) + UnitConvertUtil::UnitSuffixs(unit);
}

std::string UnitStringConvertUtil::ConvertIntUnit(std::string_view value) {
  return ConvertUnit(value);
}

std::string UnitStringConvertUtil::ConvertFloatUnit(std::string_view value) {
  const std::string_view whole = BeforePoint(value);
  return whole.size() < 4 ? std::string(whole) + ".00" : ConvertUnit(whole);
}

}  // namespace velomir
