// What an event and ten thousand timers cost, the event beside the same with Boost.Signals2. Measured in
// turn.
#include <fmt/core.h>

#include <algorithm>
#include <boost/signals2.hpp>
#include <chrono>
#include <vector>

#include "engine/time/time.h"
#include "framework/core/dispatcher.h"
#include "framework/core/timer_mgr.h"

using namespace velomir;

namespace {

struct Listener : Tracked {
  long heard = 0;
  void Hear(const Payload&) { ++heard; }
};

template<class Work>
double Nanoseconds(int times, Work work) {
  const auto start = std::chrono::steady_clock::now();
  for (int i = 0; i < times; ++i) work();
  const std::chrono::duration<double, std::nano> taken = std::chrono::steady_clock::now() - start;
  return taken.count() / times;
}

void MeasureEvents() {
  constexpr int kTimes = 200'000;
  std::vector<Listener> listeners(10);
  boost::signals2::signal<void(const Payload&)> signal;
  for (Listener& listener : listeners) {
    CtrlDispatcher::Instance()->AddListener(1, {&listener, &Listener::Hear});
    signal.connect([&listener](const Payload& payload) { listener.Hear(payload); });
  }
  double ours = 1e9, theirs = 1e9;
  for (int round = 0; round < 9; ++round) {
    ours = std::min(ours, Nanoseconds(kTimes, [] { CtrlDispatcher::Instance()->Dispatch(1, 7); }));
    theirs = std::min(theirs, Nanoseconds(kTimes, [&] { signal(Payload(7)); }));
  }
  fmt::print("an event with ten listeners: {:.0f} ns, Boost.Signals2 {:.0f} ns, ratio {:.2f}\n", ours, theirs,
             ours / theirs);
}

void MeasureTimers() {
  TimerMgr::Instance()->Init();
  Timer& timer = *TimerUtil::GlobalTimer();
  Listener owner;
  for (int i = 0; i < 10'000; ++i) {
    timer.AddLoopTimer(1 + i * 0.001f, {&owner, [&owner](TimerInfo&) { ++owner.heard; }});
  }
  const double frame = Nanoseconds(600, [&] {
    Time::Get().Advance(1 / 60.f);
    timer.OnUpdate();
  });
  fmt::print("a frame of ten thousand running timers: {:.3f} ms\n", frame / 1e6);
}

}  // namespace

int main() {
  MeasureEvents();
  MeasureTimers();
  Globals::Clear();
}
