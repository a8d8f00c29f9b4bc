/*
 * Reads app_info.json from the assets into the shared AppInfoConst and passes its version on to
 * AppConst. When that fails it logs an error and leaves PackageVersion untouched.
 */
#include "framework/platform/app_info.h"

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/files/assets_folder.h"
#include "engine/files/files.h"

namespace velomir {

void AppInfoParser::Init() {
  const auto file = AssetsFolder() / "app_info.json";
  const std::string text = ReadFile(file).value_or("");
  if (!SerializeUtil::ToObject(text, AppInfoConst::Get()))
    return LogUtil::LogError("[AppInfo]can't read {}", file.string());
  AppConst::Get().PackageVersion = AppInfoConst::Get().AppVersion;
  LogUtil::Log("[AppInfo]AppInfo:\n{}", text);
}

}  // namespace velomir
