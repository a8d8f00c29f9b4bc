#include "reserve/core/state_machine.h"

#include "engine/base/log.h"

namespace velomir {

bool StateMachine::RegistState(IState* state) {
  if (!state) {
    LogUtil::LogError("State is null");
    return false;
  }
  const int id = state->GetStateID();
  if (IsRegistState(id)) {
    LogUtil::LogError("Already have this state : {}", id);
    return false;
  }
  dictState_[id] = state;
  return true;
}

bool StateMachine::CancelState(int stateId) {
  if (!IsRegistState(stateId)) {
    LogUtil::LogError("Dont have this state");
    return false;
  }
  if (IsInCurState(stateId)) {
    LogUtil::LogError("This state is curState");
    return false;
  }
  dictState_.erase(stateId);
  return true;
}

IState* StateMachine::GetState(int stateId) const {
  const auto found = dictState_.find(stateId);
  return found == dictState_.end() ? nullptr : found->second.Get();
}

bool StateMachine::SwitchState(int newStateId, const Payload& param1, const Payload& param2) {
  if (IsInCurState(newStateId)) {
    LogUtil::Log("State of the same no switch : {}", newStateId);
    return false;
  }
  const Ref<IState> next = GetState(newStateId), previous = curState_;
  if (!next) return false;
  if (previous) previous->OnLeave(next.Get(), param1, param2);
  BetweenSwitchStateCallBack(previous.Get(), next.Get(), param1, param2);
  curState_ = next;
  next->OnEnter(*this, previous.Get(), param1, param2);
  return true;
}

void StateMachine::StopState(const Payload& param1, const Payload& param2) {
  if (curState_) curState_->OnLeave(nullptr, param1, param2);
  curState_ = nullptr;
}

void StateMachine::OnUpdate() {
  if (curState_) curState_->OnUpdate();
}
void StateMachine::OnFixedUpdate() {
  if (curState_) curState_->OnFixedUpdate();
}
void StateMachine::OnLateUpdate() {
  if (curState_) curState_->OnLateUpdate();
}

}  // namespace velomir
