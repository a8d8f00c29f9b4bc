#pragma once

#include <string>
#include <string_view>

namespace velomir {

// Standard Base64 with padding and without line breaks. Texts and bytes are both strings.
class Base64EncodeUtil {
 public:
  static std::string Base64Encode(std::string_view bytes);
  // Skips white space; throws when the rest is no Base64.
  static std::string Base64Decode(std::string_view text);
};

}  // namespace velomir
