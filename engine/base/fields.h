#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/base/for_each.h"

// One list of fields for each record, for everything that reads or writes it by name:
//   struct Basic {
//     int level = 1;
//     std::string nick_name;
//     FIELDS(Basic, level, nick_name)
//   };
// A member whose name would be a C++ keyword gets a trailing underscore, which its field's name drops.

namespace velomir {

struct TypeInfo;

// Any JSON value, handed on as it is: its text, or nothing for none.
struct AnyJson {
  std::string text;
  bool operator==(const AnyJson&) const = default;
};

struct Field {
  const char* name;
  const TypeInfo& (*type)();
  std::size_t offset;
};

// How a value of one type is taken apart. Only what the kind needs is set.
struct TypeInfo {
  enum class Kind { Bool, Whole, Unsigned, Real, Text, Any, Record, List, Map, Optional, Shared };
  Kind kind;
  std::size_t size = 0;
  const TypeInfo& (*element)() = nullptr;
  std::span<const Field> (*fields)() = nullptr;

  // List: its length, a changed length, and the element at a place.
  std::size_t (*count)(const void*) = nullptr;
  void (*resize)(void*, std::size_t) = nullptr;
  void* (*at)(void*, std::size_t) = nullptr;
  // Map: the value of a key, made when missing; and a walk over all.
  void* (*entry)(void*, const std::string& key) = nullptr;
  void (*clear)(void*) = nullptr;
  void (*walk)(const void*, void (*visit)(void* context, const std::string& key, const void* value),
               void* context) = nullptr;
  // Optional and shared: the value or none; and a fresh one.
  const void* (*get)(const void*) = nullptr;
  void* (*make)(void*) = nullptr;
};

template<class T>
concept Record = requires {
  T::Fields();
};

template<class T>
const TypeInfo& TypeOf();

namespace fields_detail {

template<class T>
struct Describe;

template<class T>
requires std::is_arithmetic_v<T> || std::is_enum_v<T>
struct Describe<T> {
  static constexpr TypeInfo::Kind Kind() {
    if constexpr (std::is_same_v<T, bool>) return TypeInfo::Kind::Bool;
    if constexpr (std::is_floating_point_v<T>) return TypeInfo::Kind::Real;
    if constexpr (std::is_unsigned_v<T>) return TypeInfo::Kind::Unsigned;
    return TypeInfo::Kind::Whole;
  }
  static TypeInfo Info() { return {.kind = Kind(), .size = sizeof(T)}; }
};

template<>
struct Describe<std::string> {
  static TypeInfo Info() { return {.kind = TypeInfo::Kind::Text, .size = sizeof(std::string)}; }
};

template<>
struct Describe<AnyJson> {
  static TypeInfo Info() { return {.kind = TypeInfo::Kind::Any, .size = sizeof(AnyJson)}; }
};

template<Record T>
struct Describe<T> {
  static TypeInfo Info() { return {.kind = TypeInfo::Kind::Record, .size = sizeof(T), .fields = &T::Fields}; }
};

template<class T>
struct Describe<std::vector<T>> {
  static_assert(!std::is_same_v<T, bool>, "use a list of int");
  using List = std::vector<T>;
  static TypeInfo Info() {
    return {.kind = TypeInfo::Kind::List,
            .size = sizeof(List),
            .element = &TypeOf<T>,
            .count = [](const void* list) { return static_cast<const List*>(list)->size(); },
            .resize = [](void* list, std::size_t count) { static_cast<List*>(list)->resize(count); },
            .at = [](void* list, std::size_t i) -> void* { return &(*static_cast<List*>(list))[i]; }};
  }
};

// Keys are texts or whole numbers; both are written as texts.
template<class Key, class T>
struct Describe<std::map<Key, T>> {
  using Map = std::map<Key, T>;
  static Key ToKey(const std::string& text) {
    if constexpr (std::is_same_v<Key, std::string>) {
      return text;
    } else {
      return static_cast<Key>(std::strtoll(text.c_str(), nullptr, 10));
    }
  }
  static std::string ToText(const Key& key) {
    if constexpr (std::is_same_v<Key, std::string>) {
      return key;
    } else {
      return std::to_string(static_cast<std::int64_t>(key));
    }
  }
  static TypeInfo Info() {
    return {.kind = TypeInfo::Kind::Map,
            .size = sizeof(Map),
            .element = &TypeOf<T>,
            .entry = [](void* map, const std::string& key) -> void* {
              return &(*static_cast<Map*>(map))[ToKey(key)];
            },
            .clear = [](void* map) { static_cast<Map*>(map)->clear(); },
            .walk =
                [](const void* map, void (*visit)(void*, const std::string&, const void*), void* context) {
                  for (const auto& [key, value] : *static_cast<const Map*>(map)) {
                    visit(context, ToText(key), &value);
                  }
                }};
  }
};

template<class T>
struct Describe<std::optional<T>> {
  using Box = std::optional<T>;
  static TypeInfo Info() {
    return {.kind = TypeInfo::Kind::Optional,
            .size = sizeof(Box),
            .element = &TypeOf<T>,
            .clear = [](void* box) { static_cast<Box*>(box)->reset(); },
            .get = [](const void* box) -> const void* {
              const Box& value = *static_cast<const Box*>(box);
              return value ? &*value : nullptr;
            },
            .make = [](void* box) -> void* { return &static_cast<Box*>(box)->emplace(); }};
  }
};

// For records that hold themselves or are handed around.
template<class T>
struct Describe<std::shared_ptr<T>> {
  using Box = std::shared_ptr<T>;
  static TypeInfo Info() {
    return {.kind = TypeInfo::Kind::Shared,
            .size = sizeof(Box),
            .element = &TypeOf<T>,
            .clear = [](void* box) { static_cast<Box*>(box)->reset(); },
            .get = [](const void* box) -> const void* { return static_cast<const Box*>(box)->get(); },
            .make = [](void* box) -> void* {
              auto& value = *static_cast<Box*>(box);
              value = std::make_shared<T>();
              return value.get();
            }};
  }
};

constexpr bool EndsWithUnderscore(const char* name) {
  while (name[0] && name[1]) ++name;
  return name[0] == '_';
}
const char* WithoutUnderscore(const char* name);

inline const char* FieldName(const char* name) {
  return EndsWithUnderscore(name) ? WithoutUnderscore(name) : name;
}

}  // namespace fields_detail

template<class T>
const TypeInfo& TypeOf() {
  static const TypeInfo info = fields_detail::Describe<T>::Info();
  return info;
}

// The field of that name, or none.
const Field* FindField(std::span<const Field> fields, std::string_view name);

#define VELOMIR_FIELD(member)                                         \
  ::velomir::Field{::velomir::fields_detail::FieldName(#member),      \
                   &::velomir::TypeOf<decltype(FieldsOwner::member)>, \
                   __builtin_offsetof(FieldsOwner, member)},

#define FIELDS(Type, ...)                                                                                 \
  static std::span<const ::velomir::Field> Fields() {                                                     \
    using FieldsOwner = Type;                                                                             \
    _Pragma("GCC diagnostic push")                                                                        \
        _Pragma("GCC diagnostic ignored \"-Winvalid-offsetof\"") static const ::velomir::Field list[] = { \
            FOR_EACH(VELOMIR_FIELD, __VA_ARGS__)};                                                        \
    _Pragma("GCC diagnostic pop") return list;                                                            \
  }

}  // namespace velomir
