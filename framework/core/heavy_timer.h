#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/payload.h"
#include "engine/scene/component.h"

namespace velomir {

// Timers with names, which can be paused and keep the time that was left, alone or all that share a prefix.
// What is added or removed counts from the next frame on.
class HeavyTimer : public Component {
 public:
  HeavyTimer() = default;
  HeavyTimer(const HeavyTimer&) = delete;

  // For handlers that take arguments.
  using Args = std::vector<Payload>;
  using ArgsHandler = Callback<const Args&>;

  // True when it waits now. Without a duration above 0 a single one runs at once; a repeated one is refused,
  // as is one without a name.
  bool AddTimer(const std::string& key, float duration, Callback<> handler);
  bool AddRepeatTimer(const std::string& key, float duration, Callback<> handler);
  bool AddTimer(const std::string& key, float duration, ArgsHandler handler, Args args) {
    return AddTimer(key, duration, Bind(std::move(handler), std::move(args)));
  }
  bool AddRepeatTimer(const std::string& key, float duration, ArgsHandler handler, Args args) {
    return AddRepeatTimer(key, duration, Bind(std::move(handler), std::move(args)));
  }
  bool RemoveTimer(const std::string& key);

  bool IsRunning(const std::string& key) const { return timerList_.contains(key); }
  float GetTimerLeft(const std::string& key) const;
  // Of the first one.
  float GetTimerLeftWithPrefix(const std::string& prefix) const;
  void BreakTimer(const std::string& key);
  void ResumeTimer(const std::string& key);

  void BreakTimerWithPrefix(const std::string& prefix);
  void ResumeTimerWithPrefix(const std::string& prefix);
  void ClearTimerWithPrefix(const std::string& prefix);
  void ClearAll();

  void OnUpdate() override;

 private:
  struct TimerTask {
    float duration = 0;
    bool isRepeated = false;
    Callback<> handler;
    double endsAt = 0;
    double pausedAt = -1;  // below 0 while it runs
    bool isOver = false;
  };
  static Callback<> Bind(ArgsHandler handler, Args args);
  template<class Action>
  void ForPrefix(const std::string& prefix, Action action);

  std::map<std::string, TimerTask> addTimerList_, timerList_;
};

}  // namespace velomir
