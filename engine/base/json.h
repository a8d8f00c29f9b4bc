#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

#include "engine/base/fields.h"

namespace velomir {

using Json = nlohmann::json;

// Parses outside text: limits its depth, never throws. A text that can't be read gives a discarded value.
Json ParseJson(std::string_view text);

// Reads what is there: missing members keep their value, unknown ones are ignored. A null empties an optional
// or shared value and leaves others as they are. Numbers are taken from texts too. What doesn't fit keeps its
// value as well, and makes the result false: for those who would rather have nothing than a part.
bool ReadValue(const Json& json, const TypeInfo& type, void* value);
void WriteValue(Json& json, const TypeInfo& type, const void* value);

template<class T>
bool FromJson(const Json& json, T& value) {
  return ReadValue(json, TypeOf<T>(), &value);
}

// False when the text is no JSON; the value is unchanged then.
bool ReadJsonText(std::string_view text, const TypeInfo& type, void* value);
std::string WriteJsonText(const TypeInfo& type, const void* value);

// Records as texts and back.
namespace SerializeUtil {

// Compact. Texts from outside may hold broken UTF-8; it is replaced.
std::string ToJson(const Json& json);
template<class T>
std::string ToJson(const T& value) {
  return WriteJsonText(TypeOf<T>(), &value);
}
// False when the text is no JSON; the value is unchanged then.
template<class T>
bool ToObject(std::string_view text, T& value) {
  return ReadJsonText(text, TypeOf<T>(), &value);
}

}  // namespace SerializeUtil

}  // namespace velomir
