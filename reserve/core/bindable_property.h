#pragma once

#include <fmt/format.h>

#include <string>
#include <utility>

#include "engine/base/callback.h"

namespace velomir {

// One value and one handler that hears of its changes.
template<class T>
class BindableProperty {
 public:
  using ValueChangedHandler = Callback<const T&, const T&>;  // the old value and the new one

  explicit BindableProperty(T value = {}, ValueChangedHandler onValueChanged = {})
      : value_(std::move(value)), onValueChanged_(std::move(onValueChanged)) {}

  const T& Value() const { return value_; }
  void Value(T value) {
    if (value_ == value) return;
    const T oldValue = std::exchange(value_, std::move(value));
    onValueChanged_(oldValue, value_);
  }
  // Without telling the handler.
  void SetValue(T value) { value_ = std::move(value); }
  std::string ToString() const {
    if constexpr (requires { *value_; }) {
      return value_ ? fmt::format("{}", *value_) : "null";
    } else {
      return fmt::format("{}", value_);
    }
  }
  // Tells the handler although nothing has changed.
  void UpdateCurrValue() { onValueChanged_(value_, value_); }

 private:
  T value_;
  ValueChangedHandler onValueChanged_;
};

}  // namespace velomir
