#pragma once

#include <charconv>
#include <cmath>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/payload.h"

namespace velomir {

// Lists that are written with brackets in tables. Empty pieces are kept.
class SplitUtil {
 public:
  using List = std::vector<std::string>;

  static List SplitAt(std::string_view text, char separator);
  static List SplitOneArray(std::string_view parserStr);                         // [1, 2,3]
  static std::vector<List> SplitTwoArray(std::string_view parserStr);            // [1,2][3,4]
  static std::vector<List> SplitDictionaryTwoArray(std::string_view parserStr);  // {a,1}{b,2}
  // Throws when a group has no value or a key repeats.
  static std::map<std::string, std::string> SplitDictionary(std::string_view parserStr);  // {a,1}{b,2}
};

// Numbers from texts: 0 when the whole text isn't one that fits. White space around it doesn't matter.
class StringExtend {
 public:
  template<class T>
  static T To(std::string_view text) {
    text = Trim(text);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    T number{};
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    if (error != std::errc() || stop != end) return 0;
    if constexpr (std::is_floating_point_v<T>) return std::isfinite(number) ? number : 0;
    return number;
  }
  static std::uint8_t ToByte(std::string_view text) { return To<std::uint8_t>(text); }
  static std::int8_t ToSByte(std::string_view text) { return To<std::int8_t>(text); }
  static std::int16_t ToShort(std::string_view text) { return To<std::int16_t>(text); }
  static std::uint16_t ToUShort(std::string_view text) { return To<std::uint16_t>(text); }
  static int ToInt(std::string_view text) { return To<int>(text); }
  static std::uint32_t ToUInt(std::string_view text) { return To<std::uint32_t>(text); }
  static std::int64_t ToLong(std::string_view text) { return To<std::int64_t>(text); }
  static std::uint64_t ToULong(std::string_view text) { return To<std::uint64_t>(text); }
  static float ToFloat(std::string_view text) { return To<float>(text); }
  static double ToDouble(std::string_view text) { return To<double>(text); }
  // Only "true" and "TRUE" are.
  static bool ToBool(std::string_view text) { return text == "true" || text == "TRUE"; }

  static auto ToSplitOneArray(std::string_view text) { return SplitUtil::SplitOneArray(text); }
  static auto ToSplitTwoArray(std::string_view text) { return SplitUtil::SplitTwoArray(text); }
  static auto ToDictionary(std::string_view text) { return SplitUtil::SplitDictionary(text); }

  // The type's name is one of string, bool, byte, sbyte, short, ushort, int, uint, long, ulong, float,
  // double; any other gives none.
  static Payload ToValueByType(std::string_view text, std::string_view type);

  static std::string_view Trim(std::string_view text);
};

class TextUtil {
 public:
  // Whether it holds anything but the letters a to z and digits.
  static bool IsIllegalText(std::string_view text);
};

}  // namespace velomir
