#pragma once

#include <vector>

#include "engine/base/callback.h"
#include "engine/time/time.h"
#include "framework/core/heavy_timer.h"
#include "framework/core/singleton.h"

namespace velomir {

// Delayed calls, each once. Adding a callback that is waiting already moves its time.
class SimpleTimer : public Component {
 public:
  // At once when the interval isn't above 0.
  void AddTimer(float interval, Callback<> func);
  void RemoveTimer(const Callback<>& func);
  bool HasTimer(const Callback<>& func) const;
  void ClearAll() {
    intervalDic_.clear();
    triggers_.clear();
  }
  void OnUpdate() override;

 private:
  struct Entry {
    double time;
    Callback<> func;
  };
  std::vector<Entry> intervalDic_;
  std::vector<Callback<>> triggers_;  // in this frame
};

class Timer;

// One running timer, as its owner holds it.
class TimerInfo : public Tracked {
 public:
  int repeatCount = 1;  // firings still to come; -1 goes on for ever
  float interval = 0;
  Callback<TimerInfo&> onCallBack;
  std::vector<Payload> args;  // whatever the callback needs
  bool IsActive() const { return isActive_; }
  // Switched on again, it waits a full interval.
  void SetActive(bool isActive);
  void Dispose();

 private:
  friend class Timer;
  Ref<Timer> timer_;
  double time_ = 0;
  bool isActive_ = true;
  bool isOver_ = false;
};

// Timers that repeat and can be paused. Keep a Ref<TimerInfo> to stop one; it reads as none once the timer is
// over.
class Timer : public Component {
 public:
  static constexpr int INFINITE_LOOP = -1;

  Timer() = default;
  Timer(const Timer&) = delete;

  TimerInfo* AddTimer(float interval, Callback<TimerInfo&> onCallBack, std::vector<Payload> args = {}) {
    return AddRepeatTimer(interval, 1, std::move(onCallBack), std::move(args));
  }
  TimerInfo* AddLoopTimer(float interval, Callback<TimerInfo&> onCallBack, std::vector<Payload> args = {}) {
    return AddRepeatTimer(interval, INFINITE_LOOP, std::move(onCallBack), std::move(args));
  }
  // Without an interval above 0 it fires once, at once, and is over.
  TimerInfo* AddRepeatTimer(float interval, int repeatCount, Callback<TimerInfo&> onCallBack,
                            std::vector<Payload> args = {});
  TimerInfo* AddTimer(Owned<TimerInfo> timerInfo);
  void RemoveTimer(TimerInfo* info);
  void ClearAll();
  int GetCount() const;
  // When an interval that begins now is over.
  static double GetTriggerTime(float interval) { return Time::Get().now + interval; }
  void OnUpdate() override;

 private:
  std::vector<Owned<TimerInfo>> timerInfos_;
  double nextTime_ = 0;  // nothing is due before
  friend class TimerInfo;
};

class TimerMgr : public BaseMonoMgr<TimerMgr> {
 public:
  void Init() override;

  SimpleTimer* GlobalSimpleTimer() const { return globalSimpleTimer_.Get(); }
  Timer* GlobalTimer() const { return globalTimer_.Get(); }
  HeavyTimer* GlobalHeavyTimer() const { return globalHeavyTimer_.Get(); }

  SimpleTimer* CreateSimpleTimer() { return &Root("SimpleTimers").Add<SimpleTimer>(); }
  Timer* CreateTimer() { return &Root("Timers").Add<Timer>(); }
  HeavyTimer* CreateHeavyTimer() { return &Root("HeavyTimers").Add<HeavyTimer>(); }

 private:
  SceneObject& Root(const char* name);

  Ref<SimpleTimer> globalSimpleTimer_;
  Ref<Timer> globalTimer_;
  Ref<HeavyTimer> globalHeavyTimer_;
};

// The global timers, and a second set for the card table that a new round may throw away. One of these that
// is set to none is made anew when it is next asked for.
struct TimerUtil {
  static SimpleTimer* GlobalSimpleTimer() { return TimerMgr::Instance()->GlobalSimpleTimer(); }
  static Timer* GlobalTimer() { return TimerMgr::Instance()->GlobalTimer(); }
  static HeavyTimer* GlobalHeavyTimer() { return TimerMgr::Instance()->GlobalHeavyTimer(); }
  static SimpleTimer* GamePlaySimpleTimer();
  static Timer* GamePlayTimer();
  static HeavyTimer* GamePlayHeavyTimer();
  static void GamePlaySimpleTimer(SimpleTimer* timer);
  static void GamePlayTimer(Timer* timer);
  static void GamePlayHeavyTimer(HeavyTimer* timer);
};

}  // namespace velomir
