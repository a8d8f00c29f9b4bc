#pragma once

#include <fmt/format.h>

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>

#include "engine/base/global.h"

namespace velomir {

// Texts that change in every frame, written where the last one was.
class StringBuilderExtensions {
 public:
  using Value = std::variant<std::int32_t, std::uint32_t, float, std::string_view>;

  // Appends a text with the numbers of its arguments in braces: {0}, {0:000} for at least three digits,
  // {0:X4} for hexadecimal ones, {0:0.00} for two behind the point; without any wish there are five. {{ is a
  // brace.
  static void ConcatFormat(std::string& builder, std::string_view format,
                           std::initializer_list<Value> arguments);
};

struct StrExt {
  template<class... Args>
  static std::string Format(std::string_view format, const Args&... args) {
    std::string text;
    StringBuilderExtensions::ConcatFormat(text, format, {args...});
    return text;
  }
};

// One shared text. What it returns is valid until the next call.
class StringBuilderUtil {
 public:
  template<class... Args>
  static const std::string& Format(fmt::format_string<const Args&...> format, const Args&... args) {
    Clear();
    fmt::format_to(std::back_inserter(Builder()), format, args...);
    return Builder();
  }
  static std::string& Builder() { return Globals::Get<Shared>().text; }
  static void Clear() { Builder().clear(); }

 private:
  struct Shared {
    std::string text;
  };
};

// Another one, which its users write themselves.
class StringGCUtil {
 public:
  static std::string& Builder() { return Globals::Get<Shared>().text; }
  static const std::string& GetString() { return Builder(); }
  static void Clear() { Builder().clear(); }

 private:
  struct Shared {
    std::string text;
  };
};

}  // namespace velomir
