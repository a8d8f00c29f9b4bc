#include "framework/core/heavy_timer.h"

#include <algorithm>

#include "engine/base/guard.h"
#include "engine/base/log.h"
#include "engine/time/time.h"

namespace velomir {

Callback<> HeavyTimer::Bind(ArgsHandler handler, Args args) {
  return Callback<>::Detached(
      [handler = std::move(handler), args = std::move(args)] { handler(Args(args)); });
}

bool HeavyTimer::AddTimer(const std::string& key, float duration, Callback<> handler) {
  if (key.empty()) return false;
  if (duration <= 0) {
    handler();
    return false;
  }
  addTimerList_[key] = {duration, false, std::move(handler), Time::Get().now + duration};
  return true;
}

bool HeavyTimer::AddRepeatTimer(const std::string& key, float duration, Callback<> handler) {
  if (key.empty()) return false;
  if (duration <= 0) {
    LogUtil::LogError("[HeavyTimer]Add Repeat Timer Error: Time is Not Greater Than Zero");
    return false;
  }
  addTimerList_[key] = {duration, true, std::move(handler), Time::Get().now + duration};
  return true;
}

bool HeavyTimer::RemoveTimer(const std::string& key) {
  const auto task = timerList_.find(key);
  if (task == timerList_.end()) return false;
  task->second.isOver = true;
  return true;
}

float HeavyTimer::GetTimerLeft(const std::string& key) const {
  const auto task = timerList_.find(key);
  if (task == timerList_.end()) return 0;
  const double now = task->second.pausedAt < 0 ? Time::Get().now : task->second.pausedAt;
  return static_cast<float>(std::max(0.0, task->second.endsAt - now));
}

float HeavyTimer::GetTimerLeftWithPrefix(const std::string& prefix) const {
  const auto task = timerList_.lower_bound(prefix);
  return task != timerList_.end() && task->first.starts_with(prefix) ? GetTimerLeft(task->first) : 0;
}

void HeavyTimer::BreakTimer(const std::string& key) {
  const auto task = timerList_.find(key);
  if (task != timerList_.end() && task->second.pausedAt < 0) task->second.pausedAt = Time::Get().now;
}

void HeavyTimer::ResumeTimer(const std::string& key) {
  const auto task = timerList_.find(key);
  if (task == timerList_.end() || task->second.pausedAt < 0) return;
  task->second.endsAt += Time::Get().now - task->second.pausedAt;
  task->second.pausedAt = -1;
}

template<class Action>
void HeavyTimer::ForPrefix(const std::string& prefix, Action action) {
  for (auto task = timerList_.lower_bound(prefix);
       task != timerList_.end() && task->first.starts_with(prefix); ++task) {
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
  addTimerList_.clear();
  timerList_.clear();
}

void HeavyTimer::OnUpdate() {
  std::erase_if(timerList_, [](const auto& entry) { return entry.second.isOver; });
  for (auto& [key, task] : std::exchange(addTimerList_, {})) timerList_[key] = std::move(task);
  const double now = Time::Get().now;
  const auto isDue = [now](const TimerTask& task) {
    return !task.isOver && task.pausedAt < 0 && task.endsAt <= now;
  };
  std::vector<std::string> due;
  for (const auto& [key, task] : timerList_) {
    if (isDue(task)) due.push_back(key);
  }
  for (const std::string& key : due) {
    const auto found = timerList_.find(key);  // those before it may have ended it, or all
    if (found == timerList_.end() || !isDue(found->second)) continue;
    TimerTask& task = found->second;
    if (task.isRepeated) task.endsAt = now + task.duration;
    task.isOver = !task.isRepeated;
    const Callback<> handler = task.handler;
    Guarded("HeavyTimer", [&] { handler(); });
  }
}

}  // namespace velomir
