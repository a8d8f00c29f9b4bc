#include "app/session/app_profile.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/session/credit_service.h"
#include "app/session/preferences_mgr.h"
#include "app/session/reward_requests.h"

namespace velomir {
namespace {

PpCardTask MakeTask(const char* icon, const char* title, double reached, int needed, std::string missing) {
  const bool isDone = reached >= needed;
  return {icon,
          GetText(title),
          isDone ? GetText("Task_Reached", needed)
                 : GetText("Task_Progress", static_cast<std::int64_t>(reached), needed),
          std::move(missing),
          needed > 0 ? static_cast<float>(std::clamp(reached / needed, 0., 1.)) : 1,
          isDone};
}

PpCardTask MakeBalanceTask(int price) {
  const double balance = CreditService::Instance()->GetShown(RewardAniType::cash);
  PpCardTask task = MakeTask("icon/cash", "Task_Balance", balance, price,
                             GetText("Cash_Missing", WriteMoney(price - balance), WriteMoney(price)));
  task.progress = task.IsComplete ? GetText("Task_Reached", WriteMoney(price))
                                  : GetText("Task_Progress", WriteMoney(balance), WriteMoney(price));
  return task;
}

// Also that some of them have to be watched on one day.
std::string WriteMissingVideos(const PpCardVO& card) {
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  const std::string price = WriteMoney(card.reward);
  const int ofDay = CommonVOStatic::Get().videosOfActiveDay;
  const int videos = card.propUseCount - prefs.allVideo, days = card.activeDays - prefs.allActiveDays;
  if (days <= 0) return GetText("Cash_Videos", price, videos);
  return videos > days * ofDay ? GetText("Cash_Videos_Days", price, videos, ofDay, days)
                               : GetText("Cash_Days", price, days, ofDay);
}

}  // namespace

std::vector<PpCardTask> AppProfile::BuildPpCardTasks(const PpCardVO& card) const {
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  const std::string missingVideos = WriteMissingVideos(card);
  return {MakeBalanceTask(card.reward),
          MakeTask("icon/calendar", "Task_Active_Days", prefs.allActiveDays, card.activeDays, missingVideos),
          MakeTask("icon/crown", "Task_Best_Score", prefs.max_score, card.bestScore,
                   GetText("Cash_Score", WriteMoney(card.reward), card.bestScore)),
          MakeTask("icon/video", "Task_Videos", prefs.allVideo, card.propUseCount, missingVideos)};
}

bool AppProfile::IsReached(const PpCardVO& card) const {
  return std::ranges::all_of(BuildPpCardTasks(card), &PpCardTask::IsComplete);
}

PpCardTask AppProfile::FindNext(const PpCardVO& card) const {
  const auto tasks = BuildPpCardTasks(card);
  // Videos take longest, and their sentence names the days, too. The balance stands on every screen.
  for (const PpCardTask& task : tasks | std::views::reverse) {
    if (!task.IsComplete) return task;
  }
  return tasks.front();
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
