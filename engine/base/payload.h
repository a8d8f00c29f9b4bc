#pragma once

#include <any>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

namespace velomir {

// The one argument of an event: any value or none. The receiver asks for the type that it expects:
//   if (auto score = payload.Get<int>()) Show(*score);
class Payload {
 public:
  Payload() = default;
  Payload(std::nullptr_t) {}
  Payload(const char* text) : value_(std::string(text)) {}
  Payload(std::string_view text) : value_(std::string(text)) {}
  template<class T>
  requires(!std::is_same_v<std::decay_t<T>, Payload>) Payload(T&& value) {
    using Type = std::decay_t<T>;
    if constexpr (isWhole<Type>) {
      value_ = static_cast<std::int64_t>(value);
    } else {
      value_ = std::forward<T>(value);
    }
  }

  bool IsNone() const { return !value_.has_value(); }

  // Enumerations and whole numbers of any width count as one type. Any other mismatch yields none and logs
  // one error. Whole numbers come as an optional, everything else as a pointer into the payload.
  template<class T>
  auto Get() const {
    if constexpr (isWhole<T>) {
      const auto* value = Find<std::int64_t>(typeid(T));
      return value ? std::optional<T>(static_cast<T>(*value)) : std::nullopt;
    } else {
      return Find<T>(typeid(T));
    }
  }
  template<class T>
  T Or(T fallback) const {
    if (IsNone()) return fallback;
    const auto value = Get<T>();
    return value ? *value : fallback;
  }
  template<class T>
  bool Is() const {
    return std::any_cast<std::conditional_t<isWhole<T>, std::int64_t, T>>(&value_) != nullptr;
  }

  // The number of the event that carries this, for the log.
  std::uint32_t event = 0;

 private:
  template<class T>
  static constexpr bool isWhole = (std::is_integral_v<T> && !std::is_same_v<T, bool>) || std::is_enum_v<T>;

  template<class T>
  const T* Find(const std::type_info& wanted) const {
    const T* value = std::any_cast<T>(&value_);
    if (!value && value_.has_value()) LogMismatch(wanted);
    return value;
  }
  void LogMismatch(const std::type_info& wanted) const;

  std::any value_;
};

}  // namespace velomir
