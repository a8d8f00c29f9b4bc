#pragma once

#include "engine/base/callback.h"
#include "engine/time/routine.h"
#include "framework/core/singleton.h"

namespace velomir {

// Runs routines for code that has no object of its own in the scene.
class CoroutineMgr : public BaseMonoMgr<CoroutineMgr> {
 public:
  Routine::Run* StartRoutine(Routine routine) { return Routine::Start(this, std::move(routine)); }
  void StopRoutine(Ref<Routine::Run> run) {
    if (run) run->Stop();
  }
  void StopAllRoutine() { Routine::StopAll(this); }
  // At once for no frames.
  void WaitForFrames(int frames, Callback<> func) { StartRoutine(Count(frames, std::move(func))); }

 private:
  static Routine Count(int frames, Callback<> func) {
    for (int i = 0; i < frames; ++i) co_await WaitForNextFrame();
    func();
  }
};

}  // namespace velomir
