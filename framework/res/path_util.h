#pragma once

#include "engine/files/assets_folder.h"
#include "engine/files/files.h"
#include "framework/core/app_const.h"
#include "framework/platform/device_const.h"

namespace velomir {

// Where downloaded assets live: below the data folder, but in develop mode beside the game's own.
struct PathUtil {
  static std::filesystem::path DataPath() {
    return AppConst::Get().IsDevelopMode ? AssetsFolder() : DataFolder();
  }
  // The same on disk and on the server.
  static constexpr const char* PlatformSubDataPath = PlatformUtil::IsiOS ? "www/ios/" : "www/android/";
  static std::filesystem::path PlatformDataPath() { return DataPath() / PlatformSubDataPath; }
};

}  // namespace velomir
