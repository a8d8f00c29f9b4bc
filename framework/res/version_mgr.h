#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/core/app_const.h"
#include "framework/core/singleton.h"

namespace velomir {

// Which build this is, and what the parts of a version mean.
class VersionMgr : public BaseMgr<VersionMgr> {
 public:
  using Versions = std::vector<std::string>;

  std::string AppName;
  velomir::ChannelType ChannelType = velomir::ChannelType::LocalDebug;
  std::string ChannelName;
  bool IsRelease = false;
  std::string AppVersion;  // such as 1.0.5
  std::int64_t BundleVersionCode = 0;
  Versions AppVersions;  // its parts

  void Init() override { InitVersion(); }
  void InitVersion();

  // 0 for a part that is missing or no number.
  static int GetMainVersion(const Versions& versions) { return GetPart(versions, 0); }
  static int GetSubVersion(const Versions& versions) { return GetPart(versions, 1); }
  static int GetSmallVersion(const Versions& versions) { return GetPart(versions, 2); }
  static std::string GetVersionJoinText(const Versions& versions);

 private:
  static int GetPart(const Versions& versions, std::size_t part);
};

}  // namespace velomir
