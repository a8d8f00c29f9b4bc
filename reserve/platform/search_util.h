#pragma once

#include <string_view>

namespace velomir {

// For developers: asks the web about an error.
struct SearchUtil {
  static void ExceptionSearch(std::string_view error);
};

}  // namespace velomir
