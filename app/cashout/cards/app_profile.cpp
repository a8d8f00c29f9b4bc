#include "app/cashout/cards/app_profile.h"

#include <fmt/format.h>

#include "app/session/preferences_mgr.h"
#include "app/session/qm_global_ctrl.h"

namespace velomir {
namespace {

std::string Progress(auto reached, int wanted) {
  return fmt::format("[color=#FF9907]{}/{}[/color]", reached, wanted);
}

std::string Wanted(int number) {
  return fmt::format("[color=#FF0000]{}[/color]", number);
}

}  // namespace

std::vector<PpCardTask> AppProfile::BuildPpCardTasks(const PpCardVO& row) {
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  const int days = QmGlobalCtrl::Instance()->GetLoginDays();
  const auto score = static_cast<float>(prefs.max_score);
  const int uses = prefs.propUseCount1;
  return {{"Active " + Progress(days, row.activeDays) + " Days", days >= row.activeDays},
          {"Best Score " + Progress(score, row.bestScore), score >= row.bestScore},
          {Progress(uses, row.propUseCount) + " Times Reward Bonus", uses >= row.propUseCount}};
}

std::vector<PpCardTip> AppProfile::BuildPpCardTips(const PpCardVO& row) {
  return {{"Step 1", "Active " + Wanted(row.activeDays) + " Days"},
          {"Step 2", "Best Score " + Wanted(row.bestScore)},
          {"Step 3", Wanted(row.propUseCount) + " Times Reward Bonus"}};
}

}  // namespace velomir
