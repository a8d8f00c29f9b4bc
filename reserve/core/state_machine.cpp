#include "reserve/core/state_machine.h"

#include "engine/base/log.h"

namespace velomir {

bool StateMachine::RegistState(IState* state) {
  if (!state) {
    Log::Error("State is null");
    return false;
  }
  const int id = state->GetStateID();
  if (IsRegistState(id)) {
    Log::Error("Already have this state : {}", id);
    return false;
  }
  states_[id] = state;
  return true;
}

bool StateMachine::CancelState(int stateId) {
  if (!IsRegistState(stateId)) {
    Log::Error("Dont have this state");
    return false;
  }
  if (IsInCurState(stateId)) {
    Log::Error("This state is curState");
    return false;
  }
  states_.erase(stateId);
  return true;
}

IState* StateMachine::GetState(int stateId) const {
  const auto found = states_.find(stateId);
  return found == states_.end() ? nullptr : found->second.Get();
}

bool StateMachine::SwitchState(int newStateId, const Payload& param1, const Payload& param2) {
  if (IsInCurState(newStateId)) {
    Log::Info("State of the same no switch : {}", newStateId);
    return false;
  }
  const Ref<IState> next = GetState(newStateId), previous = current_;
  if (!next) return false;
  if (previous) previous->OnLeave(next.Get(), param1, param2);
  BetweenSwitchStateCallBack(previous.Get(), next.Get(), param1, param2);
  current_ = next;
  next->OnEnter(*this, previous.Get(), param1, param2);
  return true;
}

void StateMachine::StopState(const Payload& param1, const Payload& param2) {
  if (current_) current_->OnLeave(nullptr, param1, param2);
  current_ = nullptr;
}

void StateMachine::OnUpdate() {
  if (current_) current_->OnUpdate();
}
void StateMachine::OnFixedUpdate() {
  if (current_) current_->OnFixedUpdate();
}
void StateMachine::OnLateUpdate() {
  if (current_) current_->OnLateUpdate();
}

}  // namespace velomir
