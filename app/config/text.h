#pragma once

#include <fmt/format.h>

#include <string>
#include <vector>

namespace velomir {

std::string GetFilledText(const std::string& key, const std::vector<std::string>& parts);

// The text of that key in the table QMLanguage, with {0}, {1}, … filled in. A key without a text is an error
// and stands for itself.
template<class... Parts>
std::string GetText(const std::string& key, const Parts&... parts) {
  return GetFilledText(key, {fmt::format("{}", parts)...});
}

}  // namespace velomir
