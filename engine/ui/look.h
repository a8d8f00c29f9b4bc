#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/text.h"

namespace velomir {

// The colours and text styles that designs name, from assets/screens/look.xml.
class Look {
 public:
  static Look& Get();

  // Reads the file once; logs what is wrong with it.
  void Load(const std::string& file);

  // A palette name, with a share of opacity if wanted: "black 75%".
  std::optional<Color> FindColor(std::string_view text) const;
  int FindStyle(std::string_view name) const;  // -1 when there is none
  const TextStyle& GetStyle(int index) const;
  const std::string& GetStyleNames() const { return styleNames_; }
  // For code that needs one; a name that isn't in the palette is a mistake of ours.
  static Color GetColor(std::string_view name);

 private:
  struct NamedColor {
    std::string name;
    Color color;
  };
  std::vector<NamedColor> colors_;
  std::vector<TextStyle> styles_;
  std::string styleNames_;
};

}  // namespace velomir
