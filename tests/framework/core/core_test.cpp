#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "engine/time/time.h"
#include "framework/core/dispatcher.h"
#include "framework/core/module_mgr.h"
#include "framework/core/timer_mgr.h"
#include "support/expect_error.h"

namespace velomir {
namespace {

class CoreTest : public testing::Test {
 protected:
  static void Frames(int count, float seconds = 0.1f) {
    for (int i = 0; i < count; ++i) Engine::Get().Step(seconds);
  }
};

struct Ear : Tracked {
  explicit Ear(std::string* log, char letter) : log(log), letter(letter) {}
  std::string* log;
  char letter;
  void Hear() { *log += letter; }
  void HearNumber(int number) { *log += std::to_string(number); }
  void Fail() { throw std::runtime_error("on purpose"); }
};

TEST_F(CoreTest, CallsPriorityThenOrdinaryThenOnceListeners) {
  std::string log;
  Ear a(&log, 'a'), b(&log, 'b'), c(&log, 'c');
  auto& hub = *CtrlDispatcher::Instance();
  hub.AddOnceListener(7, {&c, &Ear::Hear});
  hub.AddListener(7, {&b, &Ear::Hear});
  hub.AddListener(7, {&b, &Ear::HearNumber});
  hub.AddPriorityListener(7, {&a, &Ear::Hear});
  hub.Dispatch(7, 5);
  hub.Dispatch(7, 6);
  EXPECT_EQ(log, "ab5cab6");
  hub.RemoveListener(7, {&b, &Ear::Hear});
  ExpectError("its receiver expects int");
  hub.Dispatch(7, "no number");
  EXPECT_EQ(log, "ab5cab6a");
}

TEST_F(CoreTest, AListenerMayFailOrRemoveOthersOrEndWhileTheEventRuns) {
  std::string log;
  auto& hub = *CtrlDispatcher::Instance();
  Owned<Ear> first(new Ear(&log, 'a')), second(new Ear(&log, 'b')), third(new Ear(&log, 'c'));
  ExpectError("on purpose");
  ExpectError("on purpose");
  hub.AddListener(7, {first.get(), &Ear::Fail});
  hub.AddListener(7, {third.get(), [&] {
                        hub.RemoveListener(7, {third.get(), &Ear::Hear});
                        second.reset();
                      }});
  hub.AddListener(7, {second.get(), &Ear::Hear});
  hub.AddListener(7, {third.get(), &Ear::Hear});
  hub.Dispatch(7);
  EXPECT_EQ(log, "c");
  hub.Dispatch(7);
  EXPECT_EQ(log, "c");
  EXPECT_TRUE(hub.HasListener(7));
}

TEST_F(CoreTest, MainThreadEventsArriveWithTheNextFrameInTheirOrder) {
  std::string log;
  Ear ear(&log, 'x');
  auto& hub = *ChannelDispatcher::Instance();
  hub.Dispatch(1, 1);  // nobody listens: dropped
  hub.AddListener(1, {&ear, &Ear::HearNumber});
  for (int i = 2; i < 5; ++i) hub.Dispatch(1, i);
  EXPECT_EQ(log, "");
  Frames(1);
  EXPECT_EQ(log, "234");
}

struct CounterModel : BaseModel {
  int count = 0;
  void AddListener() override { Listen(AppMsg::App_Pause_True, &CounterModel::OnPause); }
  void OnPause() { ++count; }
};

TEST_F(CoreTest, AModuleListensUntilItIsDisposed) {
  auto& modules = *ModuleMgr::Instance();
  modules.Add<CounterModel>();
  Raise(AppMsg::App_Pause_True);
  EXPECT_EQ(Find<CounterModel>()->count, 1);
  modules.ResetModel("CounterModel");
  Raise(AppMsg::App_Pause_True);
  EXPECT_EQ(Find<CounterModel>()->count, 2);
  modules.DisposeAllModule();
  EXPECT_FALSE(HasListener(AppMsg::App_Pause_True));
}

TEST_F(CoreTest, TimersRepeatPauseAndEnd) {
  TimerMgr::Instance()->Init();
  std::string log;
  Ear ear(&log, 't');
  Timer& timer = *TimerUtil::GlobalTimer();
  timer.AddRepeatTimer(0.25f, 3, {&ear, &Ear::Hear});
  Ref<TimerInfo> loop = timer.AddLoopTimer(0.25f, {&ear, [&log](TimerInfo&) { log += 'l'; }});
  Frames(4);
  EXPECT_EQ(log, "tl");
  loop->SetActive(false);
  Frames(12);
  EXPECT_EQ(log, "tltt");
  loop->SetActive(true);
  Frames(3);
  EXPECT_EQ(log, "tlttl");
  loop->Dispose();
  Frames(4);
  EXPECT_FALSE(loop);
  EXPECT_EQ(timer.GetCount(), 0);
}

TEST_F(CoreTest, ASimpleTimerHoldsOneEntryForACallback) {
  TimerMgr::Instance()->Init();
  std::string log;
  Ear ear(&log, 's');
  SimpleTimer& timer = *TimerUtil::GlobalSimpleTimer();
  timer.AddTimer(0.15f, {&ear, &Ear::Hear});
  timer.AddTimer(0.35f, {&ear, &Ear::Hear});
  Frames(3);
  EXPECT_EQ(log, "");
  Frames(3);
  EXPECT_EQ(log, "s");

  // Both are due in one frame, and the first sets the second anew.
  timer.AddTimer(0.15f, {&ear, [&] { timer.AddTimer(0.25f, {&ear, &Ear::Hear}); }});
  timer.AddTimer(0.15f, {&ear, &Ear::Hear});
  Frames(3);
  EXPECT_EQ(log, "s");
  Frames(4);
  EXPECT_EQ(log, "ss");
}

// Each call asks for the next one.
struct Again : Tracked {
  int simple = 0, single = 0, named = 0;
  void OnSimple() {
    if (++simple < 3) TimerUtil::GlobalSimpleTimer()->AddTimer(0.15f, {this, &Again::OnSimple});
  }
  void OnSingle() {
    if (++single < 3) TimerUtil::GlobalTimer()->AddTimer(0.15f, {this, &Again::OnSingle});
  }
  void OnNamed() {
    if (++named < 3) TimerMgr::Instance()->GlobalHeavyTimer()->AddTimer("ad", 0.15f, {this, &Again::OnNamed});
  }
};

TEST_F(CoreTest, ATimerMayStartItselfAgain) {
  TimerMgr::Instance()->Init();
  Again again;
  again.OnSimple(), again.OnSingle(), again.OnNamed();
  Frames(1);
  EXPECT_EQ(again.simple + again.single + again.named, 3);
  Frames(2);
  EXPECT_EQ(again.simple + again.single + again.named, 6);
  Frames(10);
  EXPECT_EQ(again.simple + again.single + again.named, 9);
}

TEST_F(CoreTest, ANamedTimerKeepsItsRestWhilePaused) {
  TimerMgr::Instance()->Init();
  std::string log;
  Ear ear(&log, 'n');
  HeavyTimer& timer = *TimerMgr::Instance()->GlobalHeavyTimer();
  timer.AddTimer("ad/one", 0.45f, {&ear, &Ear::Hear});
  Frames(3);
  timer.BreakTimerWithPrefix("ad/");
  Frames(10);
  EXPECT_EQ(log, "");
  EXPECT_NEAR(timer.GetTimerLeft("ad/one"), 0.15f, 0.001f);
  timer.ResumeTimerWithPrefix("ad/");
  Frames(3);
  EXPECT_EQ(log, "n");
  EXPECT_FALSE(timer.IsRunning("ad/one"));
}

TEST_F(CoreTest, ATimerMayClearAllOthers) {
  TimerMgr::Instance()->Init();
  std::string log;
  Tracked ear;
  HeavyTimer& named = *TimerUtil::GlobalHeavyTimer();
  SimpleTimer& simple = *TimerUtil::GlobalSimpleTimer();
  const HeavyTimer::ArgsHandler first(&ear, [&](const HeavyTimer::Args& args) {
    log += *args.at(0).Get<std::string>();
    EXPECT_EQ(named.GetTimerLeft("a"), 0);
    named.ClearAll();
    EXPECT_FALSE(named.IsRunning("b"));
  });
  EXPECT_TRUE(named.AddTimer("a", 0.05f, first, {"a"}));
  EXPECT_TRUE(named.AddTimer("b", 0.05f, {&ear, [&] { log += 'b'; }}));
  EXPECT_FALSE(named.AddTimer("", 0.05f, {&ear, [&] { log += 'x'; }}));
  simple.AddTimer(0.05f, {&ear, [&] { log += 's', simple.ClearAll(); }});
  simple.AddTimer(0.05f, {&ear, [&] { log += 't'; }});
  Frames(4);
  std::sort(log.begin(), log.end());
  EXPECT_EQ(log, "as");
}

}  // namespace
}  // namespace velomir
