/*
 * Copies the build's data out of AppInfoConst and splits its version at the dots, so that other
 * code can compare single parts: "1.0.5" gives "1", "0" and "5", and its small version is 5.
 */
#include "framework/res/version_mgr.h"

#include <fmt/ranges.h>

#include "framework/core/string_util.h"
#include "framework/platform/app_info.h"

namespace velomir {

void VersionMgr::InitVersion() {
  const AppInfoConst& info = AppInfoConst::Get();
  AppName = info.AppName;
  ChannelType = info.ChannelType;
  ChannelName = info.ChannelName;
  IsRelease = info.IsRelease;
  AppVersion = info.AppVersion;
  BundleVersionCode = info.BundleVersionCode;
  AppVersions = SplitUtil::SplitAt(AppVersion, '.');
}

int VersionMgr::GetPart(const Versions& versions, std::size_t part) {
  // Short versions are allowed: "1.2" has the small version 0.
  return part < versions.size() ? StringExtend::ToInt(versions[part]) : 0;
}

std::string VersionMgr::GetVersionJoinText(const Versions& versions) {
  return fmt::format("{}", fmt::join(versions, "."));
}

}  // namespace velomir
