#include "engine/base/json.h"

#include <charconv>
#include <cmath>
#include <cstring>
#include <limits>
#include <nlohmann/json.hpp>

namespace velomir {
namespace {

// The library's own parser keeps its stack on the heap, but destroying a deep tree does not.
bool IsTooDeep(std::string_view text) {
  constexpr int kDeepest = 64;
  int depth = 0;
  bool isQuoted = false;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char sign = text[i];
    if (isQuoted && sign == '\\') ++i;
    if (sign == '"') isQuoted = !isQuoted;
    if (isQuoted) continue;
    depth += (sign == '[' || sign == '{') - (sign == ']' || sign == '}');
    if (depth > kDeepest) return true;
  }
  return false;
}

// Whole numbers of any width are moved as their bytes.
template<class Wide>
void StoreWhole(Wide number, const TypeInfo& type, void* value) {
  std::memcpy(value, &number, type.size);
}

std::int64_t LoadWhole(const TypeInfo& type, const void* value) {
  std::uint64_t bits = 0;
  std::memcpy(&bits, value, type.size);
  const int unused = 64 - static_cast<int>(type.size) * 8;
  if (type.kind == TypeInfo::Kind::Whole) return static_cast<std::int64_t>(bits << unused) >> unused;
  return static_cast<std::int64_t>(bits);
}

bool FitsWhole(std::int64_t number, const TypeInfo& type) {
  if (type.size == 8) return true;
  const int bits = static_cast<int>(type.size) * 8;
  if (type.kind == TypeInfo::Kind::Unsigned) return number >= 0 && number < (1ll << bits);
  return number >= -(1ll << (bits - 1)) && number < (1ll << (bits - 1));
}

// --- Reading: each is false when the value doesn't fit.

template<class Number>
bool ReadNumber(const std::string& text, Number& number) {
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size();
}

bool ReadWhole(const Json& json, const TypeInfo& type, void* value) {
  std::int64_t number = 0;
  if (json.is_number_integer()) {
    if (json.is_number_unsigned() && type.kind == TypeInfo::Kind::Unsigned && type.size == 8) {
      StoreWhole(json.get<std::uint64_t>(), type, value);
      return true;
    }
    if (json.is_number_unsigned() &&
        json.get<std::uint64_t>() > static_cast<std::uint64_t>(std::numeric_limits<std::int64_t>::max())) {
      return false;
    }
    number = json.get<std::int64_t>();
  } else if (json.is_number_float()) {
    const double real = json.get<double>();
    if (!(std::abs(real) < 9e18)) return false;
    number = static_cast<std::int64_t>(real);
  } else if (json.is_boolean()) {
    number = json.get<bool>();
  } else if (!json.is_string() || !ReadNumber(json.get_ref<const std::string&>(), number)) {
    return false;
  }
  if (!FitsWhole(number, type)) return false;
  StoreWhole(number, type, value);
  return true;
}

bool ReadReal(const Json& json, const TypeInfo& type, void* value) {
  double number = 0;
  if (json.is_number()) {
    number = json.get<double>();
  } else if (!json.is_string() || !ReadNumber(json.get_ref<const std::string&>(), number)) {
    return false;
  }
  const double largest =
      type.size == sizeof(float) ? std::numeric_limits<float>::max() : std::numeric_limits<double>::max();
  if (!(std::abs(number) <= largest)) return false;
  if (type.size == sizeof(float)) {
    *static_cast<float*>(value) = static_cast<float>(number);
  } else {
    *static_cast<double*>(value) = number;
  }
  return true;
}

bool ReadList(const Json& json, const TypeInfo& type, void* value) {
  if (!json.is_array()) return false;
  type.resize(value, 0);
  type.resize(value, json.size());
  bool fits = true;
  for (std::size_t i = 0; i < json.size(); ++i) fits &= ReadValue(json[i], type.element(), type.at(value, i));
  return fits;
}

bool ReadMap(const Json& json, const TypeInfo& type, void* value) {
  if (!json.is_object()) return false;
  type.clear(value);
  bool fits = true;
  for (const auto& [key, member] : json.items()) {
    fits &= ReadValue(member, type.element(), type.entry(value, key));
  }
  return fits;
}

bool ReadRecord(const Json& json, const TypeInfo& type, void* value) {
  if (!json.is_object()) return false;
  bool fits = true;
  for (const Field& field : type.fields()) {
    const auto member = json.find(field.name);
    if (member == json.end()) continue;
    fits &= ReadValue(*member, field.type(), static_cast<char*>(value) + field.offset);
  }
  return fits;
}

// A float is written with the digits that it was meant to have: 0.1, not 0.10000000149.
double FloatAsWritten(float number) {
  char text[32];
  const char* end = std::to_chars(text, text + sizeof text, number).ptr;
  double result = number;
  std::from_chars(text, end, result);
  return result;
}

void WriteList(Json& json, const TypeInfo& type, const void* value) {
  json = Json::array();
  const std::size_t count = type.count(value);
  for (std::size_t i = 0; i < count; ++i) {
    WriteValue(json.emplace_back(), type.element(), type.at(const_cast<void*>(value), i));
  }
}

void WriteMap(Json& json, const TypeInfo& type, const void* value) {
  struct Context {
    Json& json;
    const TypeInfo& element;
  } context{json = Json::object(), type.element()};
  type.walk(
      value,
      [](void* context, const std::string& key, const void* member) {
        auto& [json, element] = *static_cast<Context*>(context);
        WriteValue(json[key], element, member);
      },
      &context);
}

void WriteRecord(Json& json, const TypeInfo& type, const void* value) {
  json = Json::object();
  for (const Field& field : type.fields()) {
    WriteValue(json[field.name], field.type(), static_cast<const char*>(value) + field.offset);
  }
}

}  // namespace

// With a callback for the depth, the library would go through all earlier values after each map.
Json ParseJson(std::string_view text) {
  return IsTooDeep(text) ? Json(Json::value_t::discarded) : Json::parse(text, nullptr, false);
}

std::string SerializeUtil::ToJson(const Json& json) {
  return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

bool ReadValue(const Json& json, const TypeInfo& type, void* value) {
  using Kind = TypeInfo::Kind;
  if (json.is_null()) {
    if (type.kind == Kind::Any) *static_cast<AnyJson*>(value) = {};
    if (type.kind == Kind::Optional || type.kind == Kind::Shared) type.clear(value);
    return true;
  }
  switch (type.kind) {
    case Kind::Bool:
      if (json.is_boolean()) *static_cast<bool*>(value) = json.get<bool>();
      if (json.is_number()) *static_cast<bool*>(value) = json.get<double>() != 0;
      return json.is_boolean() || json.is_number();
    case Kind::Whole:
    case Kind::Unsigned:
      return ReadWhole(json, type, value);
    case Kind::Real:
      return ReadReal(json, type, value);
    case Kind::Text:
      if (json.is_string()) *static_cast<std::string*>(value) = json.get_ref<const std::string&>();
      if (json.is_number()) *static_cast<std::string*>(value) = json.dump();
      return json.is_string() || json.is_number();
    case Kind::Any:
      static_cast<AnyJson*>(value)->text = SerializeUtil::ToJson(json);
      return true;
    case Kind::Record:
      return ReadRecord(json, type, value);
    case Kind::List:
      return ReadList(json, type, value);
    case Kind::Map:
      return ReadMap(json, type, value);
    case Kind::Optional:
    case Kind::Shared:
      return ReadValue(json, type.element(), type.make(value));
  }
  return false;
}

void WriteValue(Json& json, const TypeInfo& type, const void* value) {
  using Kind = TypeInfo::Kind;
  switch (type.kind) {
    case Kind::Bool:
      json = *static_cast<const bool*>(value);
      return;
    case Kind::Whole:
      json = LoadWhole(type, value);
      return;
    case Kind::Unsigned:
      json = static_cast<std::uint64_t>(LoadWhole(type, value));
      return;
    case Kind::Real:
      json = type.size == sizeof(float) ? FloatAsWritten(*static_cast<const float*>(value))
                                        : *static_cast<const double*>(value);
      return;
    case Kind::Text:
      json = *static_cast<const std::string*>(value);
      return;
    case Kind::Any:
      json = ParseJson(static_cast<const AnyJson*>(value)->text);
      if (json.is_discarded()) json = nullptr;
      return;
    case Kind::Record:
      return WriteRecord(json, type, value);
    case Kind::List:
      return WriteList(json, type, value);
    case Kind::Map:
      return WriteMap(json, type, value);
    case Kind::Optional:
    case Kind::Shared:
      if (const void* held = type.get(value)) return WriteValue(json, type.element(), held);
      json = nullptr;
      return;
  }
}

bool ReadJsonText(std::string_view text, const TypeInfo& type, void* value) {
  const Json json = ParseJson(text);
  if (json.is_discarded()) return false;
  ReadValue(json, type, value);
  return true;
}

std::string WriteJsonText(const TypeInfo& type, const void* value) {
  Json json;
  WriteValue(json, type, value);
  return SerializeUtil::ToJson(json);
}

}  // namespace velomir
