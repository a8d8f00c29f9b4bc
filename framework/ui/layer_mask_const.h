#pragma once

#include <string_view>

namespace velomir {

// The layers of scene objects: cameras choose which of them they see.
struct LayerMaskConst {
  static constexpr const char *Default_Name = "Default", *UI_Name = "UI", *Everything_Name = "Everything";
  static constexpr int Default = 0, UI = 5, Everything = -1;

  // -1 when there is none of that name.
  static constexpr int NameToLayer(std::string_view name) {
    return name == Default_Name ? Default : name == UI_Name ? UI : -1;
  }
};

}  // namespace velomir
