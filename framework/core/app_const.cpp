/*
 * Fills the switches and versions in stages: AfterInit copies from the VersionMgr instance, which
 * has to exist by then.
 */
#include "framework/core/app_const.h"

#include "engine/time/time.h"
#include "framework/res/version_mgr.h"

namespace velomir {

void AppConst::Init() {
  IsDevelopMode = true;
  IsHotUpdateMode = false;
  IsDebugMode = true;
}

void AppConst::AfterInit() {
  const VersionMgr& version = *VersionMgr::Instance();
  IsReleaseApp = version.IsRelease;
  ChannelType = version.ChannelType;
  AppVersions = version.AppVersions;
}

void AppConst::UpdateFrameRate() {
  // Seconds per frame: a target of 50 gives 0.02.
  FrameRateTimestep = 1.f / Time::Get().targetFrameRate;
}

}  // namespace velomir
