#pragma once

#include <string>
#include <string_view>

#include "engine/base/math.h"

namespace velomir {

class ColorUtil {
 public:
  // Reads "#RRGGBB", "#RRGGBBAA", their short forms "#RGB" and "#RGBA", and the names of the usual colours.
  // Any other text is logged, and the colour stays as it is.
  static bool HtmlParseColor(std::string_view htmlStr, Color& color);
  // RRGGBBAA, without a sign before it. Reading throws for any other text.
  static std::string ColorToHex(const Color& color);
  static Color HexToColor(std::string_view hex);
};

}  // namespace velomir
