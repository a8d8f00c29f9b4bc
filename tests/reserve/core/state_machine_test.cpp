/*
 * Checks how a state machine registers, switches and stops states. The callbacks write to one
 * shared log, so a single text proves their order: the old state leaves, the callback between them
 * runs, and the new state enters.
 */
#include "reserve/core/state_machine.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "support/expect_error.h"

namespace velomir {
namespace {

// A dash stands for no state, before the first switch and after a stop.
std::string NameOf(IState* state) {
  return state ? std::to_string(state->GetStateID()) : "-";
}

struct State : IState {
  State(int id, std::string& log) : id(id), log(log) {}
  int GetStateID() const override { return id; }
  void OnEnter(StateMachine& machine, IState* from, const Payload& value, const Payload&) override {
    // The machine already names the new state as current during OnEnter. A missing value is
    // written as 0.
    log += fmt::format("{}>{}({}) ", NameOf(from), NameOf(machine.GetCurState()), value.Or(0));
  }
  void OnLeave(IState* to, const Payload&, const Payload&) override {
    log += fmt::format("{}|{} ", id, NameOf(to));
  }
  void OnUpdate() override { log += fmt::format("u{} ", id); }
  int id;
  std::string& log;
};

TEST(StateMachine, SwitchesAndStops) {
  std::string log;
  State one(1, log), two(2, log);
  StateMachine machine;
  EXPECT_EQ(machine.GetCurStateID(), StateMachine::NullStateID);
  machine.RegistState(&one);
  machine.RegistState(&two);
  machine.BetweenSwitchStateCallBack = decltype(machine.BetweenSwitchStateCallBack)::Detached(
      [&](IState* from, IState* to, const Payload&, const Payload&) {
        log += NameOf(from) + "~" + NameOf(to) + " ";
      });
  EXPECT_TRUE(machine.SwitchState(1, 5));
  // State 1 is already current and 3 is not registered; neither attempt leaves a trace in the log.
  EXPECT_FALSE(machine.SwitchState(1));
  EXPECT_FALSE(machine.SwitchState(3));
  EXPECT_TRUE(machine.SwitchState(2));
  machine.OnUpdate();
  machine.StopState();
  machine.OnUpdate();
  // Entering 1 carries the value 5, entering 2 carries none. Stopping calls OnLeave with no next
  // state and skips the callback between states, and the update after it reaches nobody.
  EXPECT_EQ(log, "-~1 ->1(5) 1|2 1~2 1>2(0) u2 2|- ");
}

TEST(StateMachine, RefusesWhatMakesNoSense) {
  std::string log;
  // Two objects with the same number, so the second cannot be registered beside the first.
  State one(1, log), again(1, log);
  StateMachine machine;
  ExpectError("State is null");
  EXPECT_FALSE(machine.RegistState(nullptr));
  EXPECT_TRUE(machine.RegistState(&one));
  ExpectError("Already have this state : 1");
  EXPECT_FALSE(machine.RegistState(&again));
  ExpectError("Dont have this state");
  EXPECT_FALSE(machine.CancelState(2));
  machine.SwitchState(1);
  ExpectError("This state is curState");
  EXPECT_FALSE(machine.CancelState(1));
  // The current state cannot be cancelled until the machine has stopped.
  machine.StopState();
  EXPECT_TRUE(machine.CancelState(1));
}

}  // namespace
}  // namespace velomir
