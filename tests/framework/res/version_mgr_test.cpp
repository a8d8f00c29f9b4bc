/*
 * Splits a version such as 1.0.12 into its numbers and joins it again.
 */
#include "framework/res/version_mgr.h"

#include <gtest/gtest.h>

#include "framework/platform/app_info.h"

namespace velomir {
namespace {

TEST(VersionMgr, ReadsTheVersionsParts) {
  AppInfoConst::Get().AppVersion = "1.0.12";
  VersionMgr& version = *VersionMgr::Instance();
  version.Init();
  EXPECT_EQ(version.GetMainVersion(version.AppVersions), 1);
  EXPECT_EQ(version.GetSubVersion(version.AppVersions), 0);
  EXPECT_EQ(version.GetSmallVersion(version.AppVersions), 12);
  EXPECT_EQ(version.GetVersionJoinText(version.AppVersions), "1.0.12");
  // A part has to be a number entirely, so 3a gives 0 and not 3; a missing part gives 0, too.
  EXPECT_EQ(version.GetSmallVersion({"1", "0", "3a"}), 0);
  EXPECT_EQ(version.GetSmallVersion({"1", "0"}), 0);
}

}  // namespace
}  // namespace velomir
