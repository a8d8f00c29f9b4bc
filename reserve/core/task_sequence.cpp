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
  TimerUtil::GlobalSimpleTimer()->AddTimer(delay_, {this, &TaskProcedure::Call});
}

void TaskProcedure::Call() {
  const auto func = onTaskFunc_;
  func(*this);
}

TaskSequence& TaskSequence::Append(Func taskFunc, float delayTime) {
  Owned<TaskProcedure> step(new TaskProcedure);
  step->onTaskFunc_ = std::move(taskFunc);
  step->sequence_ = this;
  step->index_ = taskList_.size();
  step->delay_ = delayTime;
  taskList_.push_back(std::move(step));
  return *this;
}

TaskSequence& TaskSequence::AddDelay(float delayTime) {
  Append({}, delayTime);
  taskList_.back()->isDelayOnly_ = true;
  return *this;
}

void TaskSequence::Run() {
  if (!isCancel_ && !taskList_.empty()) StartStep(0);
}

void TaskSequence::Run(float delayTime) {
  TimerUtil::GlobalSimpleTimer()->AddTimer(delayTime,
                                           {this, static_cast<void (TaskSequence::*)()>(&TaskSequence::Run)});
}

void TaskSequence::StartStep(std::size_t index) {
  if (index < taskList_.size()) return taskList_[index]->Start();
  const auto onFinish = onFinish_;
  onFinish();
}

void TaskSequence::Clear() {
  onFinish_ = nullptr;
  // A step may be clearing its own sequence.
  for (auto& step : taskList_) {
    step->sequence_ = nullptr;
    Disposed::Add(std::move(step));
  }
  taskList_.clear();
}

void TaskSequence::Cancel() {
  isCancel_ = true;
  Clear();
}

}  // namespace velomir
