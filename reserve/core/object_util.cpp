#include "reserve/core/object_util.h"

#include <cstring>

namespace velomir {

void ObjectUtil::CopyValue(const TypeInfo& type, const void* from, void* to) {
  using Kind = TypeInfo::Kind;
  switch (type.kind) {
    case Kind::Bool:
    case Kind::Whole:
    case Kind::Unsigned:
    case Kind::Real:
      std::memcpy(to, from, type.size);
      return;
    case Kind::Text:
      *static_cast<std::string*>(to) = *static_cast<const std::string*>(from);
      return;
    case Kind::Any:
      *static_cast<AnyJson*>(to) = *static_cast<const AnyJson*>(from);
      return;
    case Kind::Record:
      for (const Field& field : type.fields()) {
        CopyValue(field.type(), static_cast<const char*>(from) + field.offset,
                  static_cast<char*>(to) + field.offset);
      }
      return;
    case Kind::List:
      type.resize(to, type.count(from));
      for (std::size_t i = 0; i < type.count(from); ++i) {
        CopyValue(type.element(), type.at(const_cast<void*>(from), i), type.at(to, i));
      }
      return;
    case Kind::Map: {
      struct Target {
        const TypeInfo& type;
        void* map;
      } target{type, to};
      type.clear(to);
      const auto copyEntry = [](void* context, const std::string& key, const void* value) {
        const auto& [type, map] = *static_cast<Target*>(context);
        CopyValue(type.element(), value, type.entry(map, key));
      };
      type.walk(from, copyEntry, &target);
      return;
    }
    case Kind::Optional:
    case Kind::Shared:
      if (const void* held = type.get(from)) return CopyValue(type.element(), held, type.make(to));
      type.clear(to);
      return;
  }
}

}  // namespace velomir
