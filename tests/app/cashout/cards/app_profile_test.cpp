#include "app/cashout/cards/app_profile.h"

#include <gtest/gtest.h>

#include "app/session/preferences_mgr.h"
#include "app/session/qm_global_ctrl.h"
#include "framework/core/module_mgr.h"

namespace velomir {
namespace {

TEST(AppProfile, ListsWhatACashOutNeeds) {
  ModuleMgr& modules = *ModuleMgr::Instance();
  modules.Add<LoginModel>().loginData.emplace().login_days = 3;
  modules.Add<InfoModel>();
  modules.Add<QmGlobalCtrl>();
  PreferencesMgr::Instance()->max_score = 99.5;
  PreferencesMgr::Instance()->propUseCount1 = 5;
  PpCardVO row;
  row.activeDays = 3;
  row.bestScore = 100;
  row.propUseCount = 5;

  const auto tasks = AppProfile::BuildPpCardTasks(row);
  ASSERT_EQ(tasks.size(), 3u);
  EXPECT_EQ(tasks[0].Title, "Active [color=#FF9907]3/3[/color] Days");
  EXPECT_TRUE(tasks[0].IsComplete);
  EXPECT_EQ(tasks[1].Title, "Best Score [color=#FF9907]99.5/100[/color]");
  EXPECT_FALSE(tasks[1].IsComplete);
  EXPECT_TRUE(tasks[2].IsComplete);
  EXPECT_EQ(AppProfile::BuildPpCardTips(row)[2].Description, "[color=#FF0000]5[/color] Times Reward Bonus");
}

}  // namespace
}  // namespace velomir
