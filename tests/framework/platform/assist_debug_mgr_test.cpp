/*
 * Simulates a finger on the pointer system to check when the debug console opens, and checks when
 * the profiler object appears. Both depend on flags in AppConst and take effect as the engine is
 * stepped.
 */
#include "framework/platform/assist_debug_mgr.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "engine/input/pointer_system.h"
#include "framework/core/app_const.h"

namespace velomir {
namespace {

// Lets a finger draw circles, and tells how often the console was asked for.
int Draw(float circles, bool isLifted = false) {
  int asked = 0;
  auto& onConsole = AssistDebugMgr::Instance()->onConsole;
  const auto listener = Callback<>::Detached([&] { ++asked; });
  onConsole.Add(listener);
  PointerSystem& pointers = PointerSystem::Get();
  const auto at = [](int step) {
    // Sixteen steps make one circle of radius 100 around (360, 600).
    return Vec2{360 + 100 * std::cos(step * kPi / 8), 600 + 100 * std::sin(step * kPi / 8)};
  };
  pointers.Press(0, at(0));
  for (int step = 0; step <= circles * 16; ++step) {
    pointers.Move(0, at(step));
    Engine::Get().Step(0.03f);
    // Step 80 ends the fifth circle. Of twelve circles seven remain after the lift, too few if
    // counting starts anew.
    if (isLifted && step == 80) {
      pointers.Release(0, at(step));
      Engine::Get().Step(0.03f);
      pointers.Press(0, at(step));
    }
  }
  pointers.Release(0, at(0));
  Engine::Get().Step(0.03f);
  // The listener refers to a local variable, so it has to be removed before returning.
  onConsole.Remove(listener);
  return asked;
}

TEST(AssistDebugMgr, OpensTheConsoleForAFingerThatDrawsManyCircles) {
  AppConst::Get().IsDebugVersion = true;
  // The limit lies between 9 and 10.5 circles in a debug version, and between 49 and 50.5
  // otherwise.
  EXPECT_EQ(Draw(9), 0);
  EXPECT_EQ(Draw(10.5f), 1);
  EXPECT_EQ(Draw(12, true), 0);
  AppConst::Get().IsDebugVersion = false;
  EXPECT_EQ(Draw(49), 0);
  EXPECT_EQ(Draw(50.5f), 1);
}

TEST(AssistDebugMgr, ShowsTheProfilerWhenItIsSwitchedOn) {
  const auto isThere = [] {
    AssistDebugMgr::Instance()->StartUp();
    Engine::Get().Step(0.1f);
    return AssistDebugMgr::Instance()->GetObject().Find("AssistAppProfiler") != nullptr;
  };
  EXPECT_FALSE(isThere());
  AppConst::Get().IsEnableGUI = AppConst::Get().IsEnableAssistAppProfiler = true;
  // The flags are enough only together with another StartUp, which isThere calls before it looks.
  EXPECT_TRUE(isThere());
}

}  // namespace
}  // namespace velomir
