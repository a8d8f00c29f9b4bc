#pragma once

#include <string_view>

#include "framework/core/string_util.h"

namespace velomir {

// What players type, or have typed.
struct InputCheckMgr {
  // A phone number: not blank, and no e-mail address in its place.
  static bool IsMobile(std::string_view text) {
    return text.find('@') == text.npos && !StringExtend::Trim(text).empty();
  }
};

}  // namespace velomir
