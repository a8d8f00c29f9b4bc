#pragma once

#include <map>

#include "engine/base/callback.h"
#include "engine/base/payload.h"
#include "engine/base/ref.h"

namespace velomir {

class StateMachine;

class IState : public Tracked {
 public:
  virtual int GetStateID() const = 0;
  // The other state is none at the machine's first start and at its stop.
  virtual void OnEnter(StateMachine&, IState* /*prevState*/, const Payload&, const Payload&) {}
  virtual void OnLeave(IState* /*nextState*/, const Payload&, const Payload&) {}
  virtual void OnUpdate() {}
  virtual void OnFixedUpdate() {}
  virtual void OnLateUpdate() {}
};

// Knows the states, which others own, and which of them is the current one. The owner calls it every frame.
class StateMachine {
 public:
  static constexpr int NullStateID = -1;
  using BetweenSwitchState = Callback<IState*, IState*, const Payload&, const Payload&>;

  // Runs between leaving one state and entering the next.
  BetweenSwitchState BetweenSwitchStateCallBack;

  // False, with a word in the log, for none and for a number that is taken.
  bool RegistState(IState* state);
  // False, with a word in the log, for an unknown state and for the current one.
  bool CancelState(int stateId);
  IState* GetState(int stateId) const;
  bool IsRegistState(int stateId) const { return GetState(stateId) != nullptr; }

  IState* GetCurState() const { return curState_.Get(); }
  int GetCurStateID() const { return curState_ ? curState_->GetStateID() : NullStateID; }
  bool IsInCurState(int stateId) const { return curState_ && GetCurStateID() == stateId; }

  // False for an unknown state and for the current one. The old state is current until the new one is
  // entered.
  bool SwitchState(int newStateId, const Payload& param1 = {}, const Payload& param2 = {});
  void StopState(const Payload& param1 = {}, const Payload& param2 = {});

  void OnUpdate();
  void OnFixedUpdate();
  void OnLateUpdate();

 private:
  std::map<int, Ref<IState>> dictState_;
  Ref<IState> curState_;
};

}  // namespace velomir
