#pragma once

#include <concepts>
#include <string>
#include <vector>

#include "app/config/written.h"

namespace velomir {

// A gap for which there is no part stays.
std::string FillText(const std::string& text, const std::vector<std::string>& parts);
std::string GetFilledText(const std::string& key, const std::vector<std::string>& parts);

inline std::string WritePart(const std::string& written) {
  return written;
}
std::string WritePart(std::integral auto number) {
  return WriteNumber(static_cast<double>(number));
}

// The text of that key in the table QMLanguage, with {0}, {1}, … filled in: whole numbers, and what written.h
// has written. {0:day|days} is the word that goes with the number {0}. A key without a text is an error and
// stands for itself.
template<class... Parts>
std::string GetText(const std::string& key, const Parts&... parts) {
  return GetFilledText(key, {WritePart(parts)...});
}

}  // namespace velomir
