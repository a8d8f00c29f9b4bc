#include "engine/base/fields.h"

#include <cstring>
#include <set>

namespace velomir {

namespace fields_detail {

const char* WithoutUnderscore(const char* name) {
  static auto* names = new std::set<std::string>;
  return names->insert(std::string(name, std::strlen(name) - 1)).first->c_str();
}

}  // namespace fields_detail

const Field* FindField(std::span<const Field> fields, std::string_view name) {
  for (const Field& field : fields) {
    if (name == field.name) return &field;
  }
  return nullptr;
}

}  // namespace velomir
