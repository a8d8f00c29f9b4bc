#pragma once

#include <optional>
#include <string>

#include "engine/base/json.h"
#include "engine/base/ref.h"

namespace velomir {

struct ObjectUtil {
  // It doesn't keep the object alive.
  template<class T>
  static Ref<T> GetWeakReference(T* object) {
    return object;
  }
  // Shares nothing with the record that it was made from.
  template<class T>
  static T DeepCopy(const T& record) {
    T copy;
    FromJsonText(ToJsonText(record), copy);
    return copy;
  }
};

struct EnumExtend {
  // What `const char* DescriptionOf(Enum)` beside the enumeration says; none where there is no such function.
  template<class Enum>
  static std::optional<std::string> GetEnumDescription(Enum value) {
    if constexpr (requires { DescriptionOf(value); }) {
      if (const char* text = DescriptionOf(value)) return text;
    }
    return {};
  }
};

}  // namespace velomir
