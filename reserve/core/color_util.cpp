#include "reserve/core/color_util.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>
#include <stdexcept>

#include "engine/base/log.h"

namespace velomir {

std::string ColorUtil::ColorToHex(const Color& color) {
  const auto byte = [](float channel) { return static_cast<int>(std::nearbyint(channel * 255)); };
  return fmt::format("{:02X}{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b), byte(color.a));
}

Color ColorUtil::HexToColor(std::string_view hex) {
  std::uint32_t rgba = 0;
  const char* end = hex.data() + 8;
  if (hex.size() != 8 || std::from_chars(hex.data(), end, rgba, 16).ptr != end) {
    throw std::invalid_argument("not a colour: " + std::string(hex));
  }
  return Color::Rgb(rgba >> 8, (rgba & 255) / 255.f);
}

bool ColorUtil::HtmlParseColor(std::string_view htmlStr, Color& color) {
  try {
    if (!htmlStr.starts_with('#')) throw std::invalid_argument("no #");
    const std::string hex(htmlStr.substr(1));
    color = HexToColor(hex.size() == 6 ? hex + "FF" : hex);
    return true;
  } catch (const std::invalid_argument&) {
    Log::Error("[ColorConst]Parse Html String Fairly: {}", htmlStr);
    return false;
  }
}

}  // namespace velomir
