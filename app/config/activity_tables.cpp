#include "app/config/activity_tables.h"

#include "app/config/text.h"

namespace velomir {

int QMTaskVO::GetRecord(const Preferences& preferences, const Personal* personal) const {
  if (taskKey == "Landing_account") return personal && personal->signed_in;
  if (taskKey == "Binding_phone") return personal && !personal->mobile.empty();
  const auto& counters = isAchieve() ? preferences.life : preferences.daily;
  const auto counter = counters.find(taskKey);
  return counter == counters.end() ? 0 : counter->second;
}

bool QMTaskVO::IsClaim(const Preferences& preferences) const {
  const ClaimedTasks& claimed = isAchieve() ? preferences.claim_achievements : preferences.claim_dailytasks;
  const auto task = claimed.find(taskKey);
  return task != claimed.end() && task->second.contains(std::to_string(value));
}

std::string QMTaskVO::GetName() const {
  return GetText(taskKey, value);
}

}  // namespace velomir
