#include "app/session/app_profile.h"

#include <algorithm>
#include <cmath>

#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/session/credit_service.h"
#include "app/session/preferences_mgr.h"

namespace velomir {
namespace {

PpCardTask MakeTask(const char* icon, const char* title, double reached, int needed) {
  const bool isDone = reached >= needed;
  return {icon, GetText(title),
          isDone ? GetText("Task_Reached", needed)
                 : GetText("Task_Progress", static_cast<std::int64_t>(reached), needed),
          needed > 0 ? static_cast<float>(std::clamp(reached / needed, 0., 1.)) : 1, isDone};
}

PpCardTask MakeBalanceTask(int price) {
  const double balance = CreditService::Instance()->GetPP();
  PpCardTask task = MakeTask("icon/cash", "Task_Balance", balance, price);
  task.progress = task.IsComplete ? GetText("Task_Reached", WriteMoney(price))
                                  : GetText("Task_Progress", WriteMoney(balance), WriteMoney(price));
  return task;
}

}  // namespace

std::vector<PpCardTask> AppProfile::BuildPpCardTasks(const PpCardVO& card) const {
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  return {MakeBalanceTask(card.reward),
          MakeTask("icon/calendar", "Task_Active_Days", prefs.allActiveDays, card.activeDays),
          MakeTask("icon/crown", "Task_Best_Score", prefs.max_score, card.bestScore),
          MakeTask("icon/video", "Task_Videos", prefs.allVideo, card.propUseCount)};
}

bool AppProfile::IsReached(const PpCardVO& card) const {
  return std::ranges::all_of(BuildPpCardTasks(card), &PpCardTask::IsComplete);
}

std::vector<PpCardTip> AppProfile::BuildPpCardTips(const PpCardVO& card) const {
  const std::string steps[] = {
      GetText("Tip_Active_Days", CommonVOStatic::Get().videosOfActiveDay, card.activeDays),
      GetText("Tip_Best_Score", card.bestScore), GetText("Tip_Videos", card.propUseCount)};
  std::vector<PpCardTip> tips;
  for (const std::string& step : steps) {
    const std::size_t number = tips.size() + 1;
    tips.push_back({fmt::format("Image/pp_tips_img_round_{}", number), GetText("Step", number), step});
  }
  return tips;
}

}  // namespace velomir
