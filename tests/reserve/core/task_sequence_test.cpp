/*
 * Checks steps that run one after another, each waiting until the one before reports with
 * InvokeComplete. Delays run on the timer manager, so every test initialises it first and then
 * moves time by stepping the engine.
 */
#include "reserve/core/task_sequence.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "framework/core/timer_mgr.h"

namespace velomir {
namespace {

TEST(TaskSequence, GoesOnWhenItsStepReports) {
  TimerMgr::Instance()->Init();
  std::string log;
  Tracked ear;
  // Keeps the second step so that the test can complete it later.
  Ref<TaskProcedure> waiting;
  TaskSequence sequence({&ear, [&] { log += 'f'; }});
  sequence.Add({&ear, [&](TaskProcedure& step) { log += '1', step.InvokeComplete(); }})
      .AddDelay(0.15f)
      .Add({&ear, [&](TaskProcedure& step) { log += '2', waiting = &step; }});
  sequence.Run();
  EXPECT_EQ(log, "1");
  // Four steps of 0.1 pass the delay of 0.15.
  for (int i = 0; i < 4; ++i) Engine::Get().Step(0.1f);
  // The sequence's own callback is still missing because step two has not reported.
  EXPECT_EQ(log, "12");
  waiting->InvokeComplete();
  EXPECT_EQ(log, "12f");
}

TEST(TaskSequence, StartsOnceThoughItIsToldTwice) {
  TimerMgr::Instance()->Init();
  int starts = 0;
  Tracked ear;
  TaskSequence sequence;
  // Both runs ask for a delayed start, but just one may happen.
  sequence.Add({&ear, [&](TaskProcedure&) { ++starts; }}).Run(0.1f).Run(0.1f);
  for (int i = 0; i < 4; ++i) Engine::Get().Step(0.1f);
  EXPECT_EQ(starts, 1);
}

TEST(TaskSequence, CallsWhatHasBegunWhenItIsCancelled) {
  TimerMgr::Instance()->Init();
  std::string log;
  Tracked ear;
  TaskSequence sequence({&ear, [&] { log += 'f'; }});
  sequence.Add(0.15f, {&ear, [&](TaskProcedure& step) { log += '1', step.InvokeComplete(); }});
  sequence.Add({&ear, [&](TaskProcedure&) { log += '2'; }}).Run();
  sequence.Run();  // anew
  EXPECT_FALSE(sequence.Cancel().Run());
  for (int i = 0; i < 4; ++i) Engine::Get().Step(0.1f);
  // The first step's delay had begun, so it is still called, once despite two runs. Its report
  // leads neither to step two nor to the final callback.
  EXPECT_EQ(log, "1");
}

}  // namespace
}  // namespace velomir
