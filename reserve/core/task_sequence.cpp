#include "reserve/core/task_sequence.h"

#include "framework/core/timer_mgr.h"

namespace velomir {

void TaskProcedure::InvokeComplete() {
  if (sequence_) sequence_->StartStep(index_ + 1);
}

void TaskProcedure::DelayInvokeComplete(float delayTime) {
  TimerUtil::GlobalSimpleTimer()->AddTimer(delayTime, {this, &TaskProcedure::InvokeComplete});
}

void TaskProcedure::Start() {
  if (isDelayOnly_) return DelayInvokeComplete(delay_);
  if (delay_ <= 0) return Call();
  // Started again meanwhile, it waits anew.
  const auto call = [self = shared_from_this(), start = ++starts_] {
    if (start == self->starts_) self->Call();
  };
  TimerUtil::GlobalSimpleTimer()->AddTimer(delay_, Callback<>::Detached(call));
}

void TaskProcedure::Call() {
  const auto self = shared_from_this();  // the function may clear its own sequence
  onTaskFunc_(*this);
}

TaskSequence& TaskSequence::Append(Func taskFunc, float delayTime) {
  const std::shared_ptr<TaskProcedure> step(Owned<TaskProcedure>(new TaskProcedure));
  step->onTaskFunc_ = std::move(taskFunc);
  step->sequence_ = this;
  step->index_ = taskList_.size();
  step->delay_ = delayTime;
  taskList_.push_back(step);
  return *this;
}

TaskSequence& TaskSequence::AddDelay(float delayTime) {
  Append({}, delayTime);
  taskList_.back()->isDelayOnly_ = true;
  return *this;
}

TaskSequence* TaskSequence::Run() {
  if (isCancel_) return nullptr;
  if (!taskList_.empty()) StartStep(0);
  return this;
}

TaskSequence& TaskSequence::Run(float delayTime) {
  TimerUtil::GlobalSimpleTimer()->AddTimer(delayTime, {this, &TaskSequence::OnDelayOver});
  return *this;
}

void TaskSequence::StartStep(std::size_t index) {
  if (index < taskList_.size()) {
    const auto step = taskList_[index];
    return step->Start();
  }
  const auto onFinish = onFinish_;
  onFinish();
}

TaskSequence& TaskSequence::Clear() {
  onFinish_ = nullptr;
  for (const auto& step : taskList_) step->sequence_ = nullptr;
  taskList_.clear();
  return *this;
}

TaskSequence& TaskSequence::Cancel() {
  isCancel_ = true;
  return Clear();
}

}  // namespace velomir
