#pragma once

#include <optional>
#include <string>

#include "engine/base/fields.h"
#include "engine/base/ref.h"

namespace velomir {

class ObjectUtil {
 public:
  // It doesn't keep the object alive.
  template<class T>
  static Ref<T> GetWeakReference(T* object) {
    return object;
  }
  // Equals the record that it was made from, and shares nothing with it.
  template<class T>
  static T DeepCopy(const T& record) {
    T copy = record;
    CopyValue(TypeOf<T>(), &record, &copy);
    return copy;
  }

 private:
  static void CopyValue(const TypeInfo& type, const void* from, void* to);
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
