#include "framework/core/heavy_timer.h"

#include <algorithm>

#include "engine/base/guard.h"
#include "engine/base/log.h"
#include "engine/time/time.h"

namespace velomir {

bool HeavyTimer::AddTimer(const std::string& key, float duration, Callback<> handler) {
  if (duration <= 0) {
    handler();
    return false;
  }
  added_[key] = {duration, false, std::move(handler), Time::Get().now + duration};
  return true;
}

bool HeavyTimer::AddRepeatTimer(const std::string& key, float duration, Callback<> handler) {
  if (duration <= 0) {
    Log::Error("[HeavyTimer]{} can't repeat every {} seconds", key, duration);
    return false;
  }
  added_[key] = {duration, true, std::move(handler), Time::Get().now + duration};
  return true;
}

bool HeavyTimer::RemoveTimer(const std::string& key) {
  const auto task = tasks_.find(key);
  if (task == tasks_.end()) return false;
  task->second.isOver = true;
  return true;
}

float HeavyTimer::GetTimerLeft(const std::string& key) const {
  const auto task = tasks_.find(key);
  if (task == tasks_.end()) return 0;
  const double now = task->second.pausedAt < 0 ? Time::Get().now : task->second.pausedAt;
  return static_cast<float>(std::max(0.0, task->second.endsAt - now));
}

void HeavyTimer::BreakTimer(const std::string& key) {
  const auto task = tasks_.find(key);
  if (task != tasks_.end() && task->second.pausedAt < 0) task->second.pausedAt = Time::Get().now;
}

void HeavyTimer::ResumeTimer(const std::string& key) {
  const auto task = tasks_.find(key);
  if (task == tasks_.end() || task->second.pausedAt < 0) return;
  task->second.endsAt += Time::Get().now - task->second.pausedAt;
  task->second.pausedAt = -1;
}

template<class Action>
void HeavyTimer::ForPrefix(const std::string& prefix, Action action) {
  for (auto task = tasks_.lower_bound(prefix); task != tasks_.end() && task->first.starts_with(prefix);
       ++task) {
    action(task->first);
  }
}

void HeavyTimer::BreakTimerWithPrefix(const std::string& prefix) {
  ForPrefix(prefix, [this](const std::string& key) { BreakTimer(key); });
}
void HeavyTimer::ResumeTimerWithPrefix(const std::string& prefix) {
  ForPrefix(prefix, [this](const std::string& key) { ResumeTimer(key); });
}
void HeavyTimer::ClearTimerWithPrefix(const std::string& prefix) {
  ForPrefix(prefix, [this](const std::string& key) { RemoveTimer(key); });
}

void HeavyTimer::ClearAll() {
  added_.clear();
  for (auto& [key, task] : tasks_) task.isOver = true;
}

void HeavyTimer::OnUpdate() {
  std::erase_if(tasks_, [](const auto& entry) { return entry.second.isOver; });
  for (auto& [key, task] : std::exchange(added_, {})) tasks_[key] = std::move(task);
  const double now = Time::Get().now;
  for (auto& [key, task] : tasks_) {
    if (task.isOver || task.pausedAt >= 0 || task.endsAt > now) continue;
    task.endsAt = now + task.duration;
    task.isOver = !task.isRepeated;
    Guarded("HeavyTimer", [&task = task] { task.handler(); });
  }
}

}  // namespace velomir
