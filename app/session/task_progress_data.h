#pragma once

#include <cstdint>
#include <string>

#include "app/session/preferences_mgr.h"

namespace velomir {

// Counts what tasks and achievements measure, once for today and once for ever. The tables name the counters.
class TaskProgressData : public Singleton<TaskProgressData> {
 public:
  PrefsLink prefs;

  // Daily tasks begin anew at midnight where the player is. A journey to the west makes their day longer.
  static std::int64_t GetEndOfDay();
  static bool IsToday(std::int64_t time);

  void AddCounter(const std::string& key, int count);
  // These two also light the red dot of the task button when a task is finished.
  void AddCounterAndNotify(const std::string& key, int count);
  void SetCounter(const std::string& key, int value);
  // Keeps what is higher.
  void RaiseCounter(const std::string& key, int value);

  void RecordAchievementClaim(const std::string& key, int target, const TaskRewardData& reward);
  void RecordDailyTaskClaim(const std::string& key, int target, const TaskRewardData& reward);

  bool AnyTaskFinished() const;

 private:
  void NotifyWhenFinished() const;
};

}  // namespace velomir
