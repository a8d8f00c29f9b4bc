#include "framework/platform/device_const.h"

#include <fmt/core.h>

#include <random>

#include "framework/core/prefs_util.h"

namespace velomir {

std::string DeviceConst::DeviceIdentifier() {
  static constexpr const char* key = "Channel_newAidTest";
  if (PrefsUtil::ReadString(key).empty()) {
    std::random_device random;
    PrefsUtil::WriteString(key,
                           fmt::format("{:08x}{:08x}{:08x}{:08x}", random(), random(), random(), random()));
  }
  return PrefsUtil::ReadString(key);
}

}  // namespace velomir
