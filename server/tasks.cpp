#include <algorithm>

#include "server/info.h"
#include "server/invitation.h"
#include "server/rewards.h"
#include "server/videos.h"

// Daily tasks and achievements. The device counts them; the server knows what they take at least.

namespace velomir::server {
namespace {

constexpr int64_t kAchievement = 2;

int64_t CountPoints(const Request& request) {
  return static_cast<int64_t>(HighestScore(request));
}

// For one step of a task, however somebody plays; or the server's own count of the steps.
struct Effort {
  std::string_view task;
  int64_t videos;
  int64_t seconds;
  int64_t (*count)(const Request& request) = nullptr;
};
constexpr Effort kEfforts[] = {
    {"Watch_N_videos", 1, 0},
    {"play_N_Free_Lucky_Spin", 1, 0},
    {"Get_N_Free_Magic_wands", 1, 0},
    {"Win_N_Times_in_Common_Mode", 0, kShortestRound},
    {"Score_Reach_2200_Points_N_Times", 0, kShortestRound},
    {"Get_N_Gift_Box_Reward", 0, kShortestRound},
    {"All_Time_N_COMBO", 0, 1},
    {"Have_N_share", 0, 0},
    {"Binding_phone", 0, 0},
    {"Landing_account", 0, 0, &CountServices},
    {"Invite_N_Friends", 0, 0, &CountFriends},
    {"Top_Score_Reaches_N", 0, 0, &CountPoints},
    {"Reach_Top_Score_N", 0, 0, &CountPoints},
};

// Daily tasks begin anew at midnight where the player lives. With summer time and half hours a zone can be an
// hour off. What was done yesterday without a connection may count as done now.
Days DaysAtHome(const Request& request) {
  const auto dayOf = [&](int64_t time) { return (time + request.session.zone * 3600) / kDaySeconds; };
  const int64_t today = dayOf(request.Moment()), soon = dayOf(request.Moment() + 3600);
  Days days = {today};
  if (dayOf(request.session.regTime) != today) days.push_back(today - 1);
  if (soon != today) days.push_back(soon);
  return days;
}

bool IsPossible(const Request& request, const TableRow& task) {
  const auto effort = std::ranges::find(kEfforts, std::string_view(task.Text("taskKey")), &Effort::task);
  if (effort == std::end(kEfforts)) return false;  // a new one needs a line above
  const int64_t steps = task.Whole("value");
  if (effort->count) return steps <= effort->count(request);
  const Seen seen = SeenOn(request, task.Whole("type") == kAchievement ? kAllDays : kTodayOrBefore);
  return steps * effort->videos <= seen.videos && steps * effort->seconds <= seen.seconds;
}

}  // namespace

std::set<std::string_view> TaskNames() {
  std::set<std::string_view> names;
  for (const Effort& effort : kEfforts) names.insert(effort.task);
  return names;
}

Rewards TaskRewards(const Claim& claim) {
  const TableRow& task = claim.row;
  const char* column = claim.currency == Currency::pp ? "rewardPapal" : "reward";
  if (!claim.Is(task.Number(column)) || !IsPossible(claim.request, task)) return {};
  const bool isAchievement = task.Whole("type") == kAchievement;
  // With another target it is a new task, for the game, too.
  Reward reward{.source = (isAchievement ? "achievement " : "task ") + task.Text("taskKey") + " " +
                          std::to_string(task.Whole("value")),
                .days = DaysAtHome(claim.request),
                .byVideo = true};
  (isAchievement ? reward.ever : reward.dayTotal) = 1;
  return {reward};
}

}  // namespace velomir::server
