#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace velomir {

// Short texts for large amounts: K, M, B and T, then aa, ab and so on, each a thousand times the one before.
class UnitConvertUtil {
 public:
  // 1500 is 1K.
  static std::string ConvertIntUnit(double value);
  // 1500 is 1.50K; up to 1000 it is a whole number.
  static std::string ConvertFloatUnitStr(double value, int decimalNum);
  // 999999 is 999,999 and 1234567 is 1,235K: rounded up.
  static std::string ConvertUnit(std::int64_t value);
  // 12.5 is 12.50; from 1000 on as ConvertUnit.
  static std::string ConvertFloatUnit(double value);
  // 1234567 is 1,234,567.
  static std::string GroupDigits(std::int64_t value);

  static int GetDigitNumber(double value);
  static std::string UnitSuffixs(int index);
};

// The same for decimal texts of any length. Nothing is rounded up.
class UnitStringConvertUtil {
 public:
  static std::string ConvertUnit(std::string_view value);       // 1234567 is 1,234K
  static std::string ConvertIntUnit(std::string_view value);    // 999.99 is 999
  static std::string ConvertFloatUnit(std::string_view value);  // 12.5 is 12.00
};

}  // namespace velomir
