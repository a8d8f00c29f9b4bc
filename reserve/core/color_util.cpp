/*
 * Converts colours to eight hex digits and back, and reads the colour texts of markup.
 * HtmlParseColor brings names and short forms to the eight digits that HexToColor takes, and turns
 * its exception into a log entry and false.
 */
#include "reserve/core/color_util.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>
#include <map>
#include <stdexcept>

#include "engine/base/log.h"

namespace velomir {

std::string ColorUtil::ColorToHex(const Color& color) {
  const auto byte = [](float channel) { return static_cast<int>(std::nearbyint(channel * 255)); };
  // A channel of 0.5 gives 127.5, which rounds to the even 128 and prints as 80. Channels have to
  // lie in 0 to 1, as 02 sets just the least width.
  return fmt::format("{:02X}{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b), byte(color.a));
}

Color ColorUtil::HexToColor(std::string_view hex) {
  std::uint32_t rgba = 0;
  const char* end = hex.data() + 8;
  // from_chars stops at the first character that isn't a hex digit, so the text is good only if it
  // got to the end.
  if (hex.size() != 8 || std::from_chars(hex.data(), end, rgba, 16).ptr != end) {
    throw std::invalid_argument("not a colour: " + std::string(hex));
  }
  // FF000080 splits into FF0000 and an alpha of 128 / 255, about 0.5.
  return Color::Rgb(rgba >> 8, (rgba & 255) / 255.f);
}

bool ColorUtil::HtmlParseColor(std::string_view htmlStr, Color& color) {
  // std::less<> lets find take a string_view without making a string. Names match in lower case
  // only.
  static const std::map<std::string, const char*, std::less<>> names = {
      {"black", "000000"},  {"white", "FFFFFF"},   {"grey", "808080"},     {"gray", "808080"},
      {"silver", "C0C0C0"}, {"red", "FF0000"},     {"maroon", "800000"},   {"orange", "FFA500"},
      {"brown", "A52A2A"},  {"yellow", "FFFF00"},  {"olive", "808000"},    {"lime", "00FF00"},
      {"green", "008000"},  {"cyan", "00FFFF"},    {"aqua", "00FFFF"},     {"teal", "008080"},
      {"blue", "0000FF"},   {"navy", "000080"},    {"darkblue", "0000A0"}, {"lightblue", "ADD8E6"},
      {"purple", "800080"}, {"magenta", "FF00FF"}, {"fuchsia", "FF00FF"}};
  try {
    const auto name = names.find(htmlStr);
    if (name == names.end() && !htmlStr.starts_with('#')) throw std::invalid_argument("no #");
    std::string hex(name != names.end() ? name->second : htmlStr.substr(1));
    if (hex.size() == 3 || hex.size() == 4) {
      // Goes from the back so that digits still to be doubled keep their places: F80 becomes F800,
      // F8800, then FF8800.
      for (std::size_t i = hex.size(); i > 0; --i) hex.insert(i, 1, hex[i - 1]);
    }
    color = HexToColor(hex.size() == 6 ? hex + "FF" : hex);
    return true;
  } catch (const std::invalid_argument&) {
    LogUtil::LogError("[ColorConst]Parse Html String Fairly: {}", htmlStr);
    return false;
  }
}

}  // namespace velomir
