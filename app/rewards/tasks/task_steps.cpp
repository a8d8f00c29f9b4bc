#include "app/rewards/tasks/task_steps.h"

#include <algorithm>

#include "app/base/events/invite.h"
#include "app/base/events/login.h"
#include "app/base/events/settings.h"
#include "app/base/events/spin.h"
#include "app/config/activity_tables.h"
#include "app/session/doors.h"
#include "app/session/info_model.h"
#include "app/session/preferences_mgr.h"
#include "framework/core/config_mgr.h"
#include "framework/core/module_mgr.h"

namespace velomir {
namespace {

bool IsIn(TaskGroup group, const QMTaskVO& step) {
  return step.isAchieve() == (group == TaskGroup::achievements);
}

struct TaskWay {
  std::string_view task;
  Entrance there;
};
constexpr TaskWay kTaskWays[] = {{"play_N_Free_Lucky_Spin", To<CtrlMsg::OpenSpin>},
                                 {"Invite_N_Friends", To<UICtrlMsg::C_OpenInviteUI>},
                                 {"Have_N_share", To<UICtrlMsg::C_OpenInviteUI>},
                                 {"Landing_account", To<UICtrlMsg::C_OpenLoginUI>},
                                 {"Binding_phone", To<CtrlMsg::OpenSetting>}};

bool CanBeDone(const QMTaskVO& step) {
  const Entrance* there = FindEntrance(step.taskKey);
  return !there || there->isOpen() || GetProgress(step) >= 1;
}

// The first step of each task that isn't claimed.
std::vector<const QMTaskVO*> FindOpenSteps(TaskGroup group) {
  std::vector<const QMTaskVO*> steps;
  for (const QMTaskVO& step : BaseVOModel<QMTaskVO>::Instance()->GetList()) {
    const bool isListed = std::ranges::count(steps, step.taskKey, &QMTaskVO::taskKey) > 0;
    if (IsIn(group, step) && !isListed && !step.IsClaim(*PreferencesMgr::Instance())) steps.push_back(&step);
  }
  std::erase_if(steps, [](const QMTaskVO* step) { return !CanBeDone(*step); });
  return steps;
}

}  // namespace

const Entrance* FindEntrance(const std::string& task) {
  const TaskWay* way = std::ranges::find(kTaskWays, task, &TaskWay::task);
  return way == std::end(kTaskWays) ? nullptr : &way->there;
}

int GetRecord(const QMTaskVO& step) {
  return step.GetRecord(*PreferencesMgr::Instance(), &Find<InfoModel>()->GetPersonal());
}

float GetProgress(const QMTaskVO& step) {
  return step.value > 0 ? std::min(1.f, static_cast<float>(GetRecord(step)) / static_cast<float>(step.value))
                        : 1;
}

std::vector<std::string> FindOpenTasks(TaskGroup group) {
  std::vector<const QMTaskVO*> steps = FindOpenSteps(group);
  std::ranges::stable_partition(steps, [](const QMTaskVO* step) { return GetProgress(*step) >= 1; });
  std::vector<std::string> tasks;
  for (const QMTaskVO* step : steps) tasks.push_back(step->taskKey);
  return tasks;
}

const QMTaskVO* FindStep(TaskGroup group, const std::string& task) {
  const auto& steps = BaseVOModel<QMTaskVO>::Instance()->GetList();
  const auto next = std::ranges::find_if(steps, [&](const QMTaskVO& step) {
    return IsIn(group, step) && step.taskKey == task && !step.IsClaim(*PreferencesMgr::Instance());
  });
  return next == steps.end() ? nullptr : &*next;
}

bool HasClaimableTask(TaskGroup group) {
  return std::ranges::any_of(FindOpenSteps(group),
                             [](const QMTaskVO* step) { return GetProgress(*step) >= 1; });
}

}  // namespace velomir
