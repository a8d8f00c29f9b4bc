#pragma once

#include <string>
#include <string_view>

// Texts as the cipher library takes them.

namespace velomir {

constexpr std::size_t kMostBytes = 1u << 30;  // it counts in int

inline const unsigned char* Bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}
inline unsigned char* Bytes(std::string& text) {
  return reinterpret_cast<unsigned char*>(text.data());
}

}  // namespace velomir
