#include "app/session/task_progress_data.h"

#include <algorithm>
#include <cstdlib>

#include "app/base/events/tasks.h"
#include "app/config/activity_tables.h"
#include "app/session/info_model.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"

namespace velomir {

std::int64_t TaskProgressData::GetEndOfDay() {
  const int date = std::atoi(PreferencesMgr::Instance()->date.c_str());
  return static_cast<std::int64_t>(
      DateTimeMgr::GetTimeStamp({date / 10000, date / 100 % 100, date % 100 + 1}));
}

bool TaskProgressData::IsToday(std::int64_t time) {
  const DateTime now = DateTimeMgr::GetServerCurrDateTime();
  return static_cast<double>(time) >= DateTimeMgr::GetTimeStamp({now.year, now.month, now.day});
}

void TaskProgressData::AddCounter(const std::string& key, int count) {
  prefs->daily[key] += count;
  prefs->life[key] += count;
}

void TaskProgressData::AddCounterAndNotify(const std::string& key, int count) {
  AddCounter(key, count);
  NotifyWhenFinished();
}

void TaskProgressData::SetCounter(const std::string& key, int value) {
  prefs->daily[key] = prefs->life[key] = value;
  NotifyWhenFinished();
}

void TaskProgressData::RaiseCounter(const std::string& key, int value) {
  if (value <= 0) return;
  for (auto* counters : {&prefs->daily, &prefs->life}) {
    int& counter = (*counters)[key];
    counter = std::max(counter, value);
  }
}

void TaskProgressData::RecordAchievementClaim(const std::string& key, int target,
                                              const TaskRewardData& reward) {
  prefs->claim_achievements[key].try_emplace(std::to_string(target), reward);
}

void TaskProgressData::RecordDailyTaskClaim(const std::string& key, int target,
                                            const TaskRewardData& reward) {
  prefs->claim_dailytasks[key].try_emplace(std::to_string(target), reward);
}

bool TaskProgressData::AnyTaskFinished() const {
  const auto info = Find<InfoModel>();
  const Personal* personal = info ? &info->GetPersonal() : nullptr;
  return std::ranges::any_of(BaseVOModel<QMTaskVO>::Instance()->GetList(), [&](const QMTaskVO& task) {
    return task.IsFinish(*prefs, personal) && !task.IsClaim(*prefs);
  });
}

void TaskProgressData::NotifyWhenFinished() const {
  if (AnyTaskFinished()) Raise(UICtrlMsg::TaskRed_Update);
}

}  // namespace velomir
