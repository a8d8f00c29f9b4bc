#include "framework/res/version_mgr.h"

#include "framework/core/string_util.h"
#include "framework/platform/app_info.h"

namespace velomir {

void VersionMgr::Init() {
  const AppInfoConst& info = AppInfoConst::Get();
  AppConst::Get().IsReleaseApp = info.IsRelease;
  AppConst::Get().AppVersions = SplitUtil::SplitAt(info.AppVersion, '.');
}

}  // namespace velomir
