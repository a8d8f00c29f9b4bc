/*
 * Reads a palette and text styles from an XML file and answers lookups by name. The first Get of
 * the shared Look loads the file, and the lookups then work on what was read. Style names are
 * joined by spaces in the order of the styles, so the place of a name in that string is the index
 * of its style.
 */
#include "engine/ui/look.h"

#include <charconv>
#include <pugixml.hpp>
#include <stdexcept>

#include "engine/base/global.h"
#include "engine/base/log.h"
#include "engine/files/assets_folder.h"

namespace velomir {
namespace {

std::optional<std::uint32_t> ParseHex(std::string_view text) {
  if (text.size() != 7 || text[0] != '#') return std::nullopt;
  std::uint32_t rgb = 0;
  const auto [end, error] = std::from_chars(text.data() + 1, text.data() + 7, rgb, 16);
  // Reading stops at the first character that is no hex digit, so "#12G456" ends early and gives
  // none.
  return end == text.data() + 7 ? std::optional(rgb) : std::nullopt;
}

}  // namespace

Look& Look::Get() {
  // Asked before Globals::Get, since the Look is there once that has returned.
  const bool isNew = !Globals::Has<Look>();
  Look& look = Globals::Get<Look>();
  if (isNew) look.Load((AssetsFolder() / "screens/look.xml").string());
  return look;
}

void Look::Load(const std::string& file) {
  pugi::xml_document document;
  // A failed load is logged and not thrown; the loops then run over whatever was read, which may
  // be nothing.
  if (const auto result = document.load_file(file.c_str()); !result) {
    LogUtil::LogError("{}: {}", file, result.description());
  }
  for (const auto node : document.child("look").children("color")) {
    const auto rgb = ParseHex(node.attribute("value").value());
    if (!rgb) LogUtil::LogError("{}: '{}' needs a value like #RRGGBB", file, node.attribute("name").value());
    // A colour with a bad value stays in the palette as magenta, so its name is still found.
    colors_.push_back({node.attribute("name").value(), Color::Rgb(rgb.value_or(0xFF00FF))});
  }
  for (const auto node : document.child("look").children("style")) {
    TextStyle style;
    style.font = node.attribute("font").value();
    style.size = node.attribute("size").as_float(style.size);
    style.outline = node.attribute("stroke").as_float();
    styles_.push_back(style);
    // A space within a name would count as two names and shift the index of those after it.
    styleNames_ += (styleNames_.empty() ? "" : " ") + std::string(node.attribute("name").value());
  }
}

std::optional<Color> Look::FindColor(std::string_view text) const {
  const std::size_t space = text.find(' ');
  for (const auto& [name, color] : colors_) {
    if (name != text.substr(0, space)) continue;
    Color result = color;
    // Without a share the colour keeps its own alpha. "black 75%" reads 75, needs exactly "%" to
    // be left and gives an alpha of 0.75, while "black 75" gives none.
    if (space == text.npos) return result;
    int percent = -1;
    const std::string_view share = text.substr(space + 1);
    const auto [end, error] = std::from_chars(share.data(), share.data() + share.size(), percent);
    if (error != std::errc() || std::string_view(end, share.data() + share.size() - end) != "%")
      return std::nullopt;
    result.a = percent / 100.f;
    return result;
  }
  return std::nullopt;
}

int Look::FindStyle(std::string_view name) const {
  int index = 0;
  for (std::string_view names = styleNames_; !names.empty(); ++index) {
    const std::size_t end = names.find(' ');
    if (names.substr(0, end) == name) return index;
    names.remove_prefix(end == names.npos ? names.size() : end + 1);
  }
  return -1;
}

const TextStyle& Look::GetStyle(int index) const {
  static const TextStyle plain;
  // Any index out of range, such as the -1 of FindStyle, gives the plain style.
  return index >= 0 && index < static_cast<int>(styles_.size()) ? styles_[index] : plain;
}

Color Look::GetColor(std::string_view name) {
  const auto color = Get().FindColor(name);
  if (!color) throw std::logic_error("No colour '" + std::string(name) + "' in the palette");
  return *color;
}

}  // namespace velomir
