#pragma once

#include <cstdint>
#include <string>

#include "engine/base/fields.h"
#include "engine/base/global.h"
#include "framework/core/app_const.h"

namespace velomir {

// Name and version of this build, from app_info.json beside the assets.
struct AppInfoConst {
  std::string AppName;
  velomir::ChannelType ChannelType = velomir::ChannelType::LocalDebug;
  std::string ChannelName;
  bool IsRelease = false;
  std::string AppVersion;
  std::int64_t BundleVersionCode = 0;
  FIELDS(AppInfoConst, AppName, ChannelType, ChannelName, IsRelease, AppVersion, BundleVersionCode)

  static AppInfoConst& Get() { return Globals::Get<AppInfoConst>(); }
};

struct AppInfoParser {
  // Before everything else.
  static void Init();
};

}  // namespace velomir
