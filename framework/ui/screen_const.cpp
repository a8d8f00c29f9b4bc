#include "framework/ui/screen_const.h"

#include <fmt/format.h>

namespace velomir {

std::string ScreenConst::CurrResolutionInfo() {
  return fmt::format("{}x{}", CurrResolution().x, CurrResolution().y);
}

}  // namespace velomir
