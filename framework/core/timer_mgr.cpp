/*
 * Delays callbacks by comparing stored due times with the clock on each frame update. One kind of
 * timer holds plain callbacks that run once and are told apart by equality; the other hands out
 * records that can repeat, pause and stop. Stopping such a record only marks it over, and a later
 * pass erases it, so callbacks may stop timers while a pass is running. The manager puts the timer
 * components under named child objects, and the game-play set is made on first request.
 */
#include "framework/core/timer_mgr.h"

#include <algorithm>
#include <limits>

#include "engine/base/guard.h"

namespace velomir {

void SimpleTimer::AddTimer(float interval, Callback<> func) {
  if (!func) return;
  if (interval <= 0) return func();
  const double time = Time::Get().now + interval;
  const auto waiting = std::find_if(intervalDic_.begin(), intervalDic_.end(),
                                    [&](const Entry& entry) { return entry.func == func; });
  // A callback has at most one entry. Added at 10 with interval 5 and again at 12, it runs once,
  // at 17.
  if (waiting != intervalDic_.end()) {
    waiting->time = time;
  } else {
    intervalDic_.push_back({time, std::move(func)});
  }
}

void SimpleTimer::RemoveTimer(const Callback<>& func) {
  std::erase_if(intervalDic_, [&](const Entry& entry) { return entry.func == func; });
}

bool SimpleTimer::HasTimer(const Callback<>& func) const {
  return std::any_of(intervalDic_.begin(), intervalDic_.end(),
                     [&](const Entry& entry) { return entry.func == func; });
}

void SimpleTimer::OnUpdate() {
  const double now = Time::Get().now;
  // Due callbacks are gathered first and run afterwards, because a running callback may add or
  // remove entries and so invalidate an iterator over this list.
  for (const Entry& entry : intervalDic_) {
    if (entry.time <= now) triggers_.push_back(entry.func);
  }
  // The size is checked afresh each round: a callback that calls ClearAll empties this list and so
  // ends the loop. The copy below keeps the running callback alive in that case.
  for (std::size_t i = 0; i < triggers_.size(); ++i) {
    const Callback<> func = triggers_[i];
    // Another one may have moved or removed it. Out of the list first: it may add itself again.
    const auto isDue = [&](const Entry& entry) { return entry.func == func && entry.time <= now; };
    if (std::erase_if(intervalDic_, isDue) > 0) Guarded("SimpleTimer", [&] { func(); });
  }
  triggers_.clear();
}

void TimerInfo::SetActive(bool isActive) {
  if (isActive == isActive_) return;
  isActive_ = isActive;
  if (!isActive) return;
  // The due time starts afresh from now. Passes leave inactive timers out of nextTime_, so it has
  // to be lowered here, or the timer could be passed over until some later one is due.
  time_ = Timer::GetTriggerTime(interval);
  if (timer_) timer_->nextTime_ = std::min(timer_->nextTime_, time_);
}

void TimerInfo::Dispose() {
  if (timer_) timer_->RemoveTimer(this);
}

TimerInfo* Timer::AddRepeatTimer(float interval, int repeatCount, Callback<TimerInfo&> onCallBack,
                                 std::vector<Payload> args) {
  Owned<TimerInfo> info(new TimerInfo);
  info->interval = interval;
  info->repeatCount = repeatCount;
  info->onCallBack = std::move(onCallBack);
  info->args = std::move(args);
  return AddTimer(std::move(info));
}

TimerInfo* Timer::AddTimer(Owned<TimerInfo> timerInfo) {
  if (!timerInfo) return nullptr;
  TimerInfo* const info = timerInfos_.emplace_back(std::move(timerInfo)).get();
  info->timer_ = this;
  info->time_ = GetTriggerTime(info->interval);
  nextTime_ = std::min(nextTime_, info->time_);
  if (info->interval > 0) return info;
  // Marked over before the call, so no pass fires it again. The record stays in the list until a
  // pass erases it, which keeps the returned pointer valid until then.
  info->isOver_ = true;
  info->onCallBack(*info);
  return info;
}

void Timer::RemoveTimer(TimerInfo* info) {
  if (info) info->isOver_ = true;
  // Zero makes the next update do a full pass, which erases the record even when no other timer is
  // due.
  nextTime_ = 0;
}

void Timer::ClearAll() {
  for (auto& info : timerInfos_) info->isOver_ = true;
  nextTime_ = 0;
}

int Timer::GetCount() const {
  return static_cast<int>(
      std::count_if(timerInfos_.begin(), timerInfos_.end(), [](const auto& info) { return !info->isOver_; }));
}

void Timer::OnUpdate() {
  const double now = Time::Get().now;
  if (now < nextTime_) return;
  // The earliest due time is rebuilt from the timers visited below. Timers added by callbacks
  // lower it as well, so they aren't missed although this pass doesn't visit them.
  nextTime_ = std::numeric_limits<double>::max();
  // What a callback adds waits for the next frame.
  const std::size_t count = timerInfos_.size();
  for (std::size_t i = 0; i < count; ++i) {
    // The reference survives additions made by a callback, since the vector holds owners and its
    // growth moves only those, not the records.
    TimerInfo& info = *timerInfos_[i];
    if (info.isOver_ || !info.isActive_) continue;
    if (info.time_ <= now) {
      // Counted from this frame and not from the missed due time: with interval 1, a timer due at
      // 10 that fires at 10.3 is next due at 11.3. It therefore fires at most once per update,
      // however long the frame took.
      info.time_ = now + info.interval;
      // A count of 3 falls to 2, 1 and 0, and the third firing ends the timer. An endless one is
      // never counted down.
      if (info.repeatCount != INFINITE_LOOP && --info.repeatCount == 0) info.isOver_ = true;
      Guarded("Timer", [&] { info.onCallBack(info); });
    }
    nextTime_ = std::min(nextTime_, info.time_);
  }
  std::erase_if(timerInfos_, [](const auto& info) { return info->isOver_; });
}

void TimerMgr::Init() {
  globalSimpleTimer_ = CreateSimpleTimer();
  globalTimer_ = CreateTimer();
  globalHeavyTimer_ = CreateHeavyTimer();
}

// Looks the child up before creating it, so timers of one kind gather under the same object.
SceneObject& TimerMgr::Root(const char* name) {
  SceneObject* root = GetObject().Find(name);
  return root ? *root : *SceneObject::Create(name, &GetObject());
}

namespace {

struct GamePlayTimers {
  Ref<SimpleTimer> simple;
  Ref<Timer> timer;
  Ref<HeavyTimer> heavy;
};

}  // namespace

SimpleTimer* TimerUtil::GamePlaySimpleTimer() {
  auto& timer = Globals::Get<GamePlayTimers>().simple;
  // Created when the reference reads as none, either before first use or after the setter was
  // given null.
  if (!timer) timer = TimerMgr::Instance()->CreateSimpleTimer();
  return timer.Get();
}

Timer* TimerUtil::GamePlayTimer() {
  auto& timer = Globals::Get<GamePlayTimers>().timer;
  if (!timer) timer = TimerMgr::Instance()->CreateTimer();
  return timer.Get();
}

HeavyTimer* TimerUtil::GamePlayHeavyTimer() {
  auto& timer = Globals::Get<GamePlayTimers>().heavy;
  if (!timer) timer = TimerMgr::Instance()->CreateHeavyTimer();
  return timer.Get();
}

// Replaces only the stored reference. The component that was in use isn't destroyed here.
void TimerUtil::GamePlaySimpleTimer(SimpleTimer* timer) {
  Globals::Get<GamePlayTimers>().simple = timer;
}
void TimerUtil::GamePlayTimer(Timer* timer) {
  Globals::Get<GamePlayTimers>().timer = timer;
}
void TimerUtil::GamePlayHeavyTimer(HeavyTimer* timer) {
  Globals::Get<GamePlayTimers>().heavy = timer;
}

}  // namespace velomir
