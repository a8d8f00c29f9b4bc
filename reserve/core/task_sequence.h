#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/ref.h"

namespace velomir {

class TaskSequence;

// One step of a sequence. Its function must report when it is done; until then the next step waits.
class TaskProcedure : public Tracked, public std::enable_shared_from_this<TaskProcedure> {
 public:
  void InvokeComplete();
  void DelayInvokeComplete(float delayTime);

 private:
  friend class TaskSequence;
  Callback<TaskProcedure&> onTaskFunc_;
  Ref<TaskSequence> sequence_;
  std::size_t index_ = 0;
  float delay_ = 0;  // before the function is called
  bool isDelayOnly_ = false;
  int starts_ = 0;
  void Start();
  void Call();
};

// Steps that take their time, one after another: dialogs, replies, effects.
//   sequence.Add({this, &Flow::AskForName}).AddDelay(0.5f).Add({this, &Flow::Welcome}).Run();
class TaskSequence : public Tracked {
 public:
  using Func = Callback<TaskProcedure&>;

  explicit TaskSequence(Callback<> onFinish = {}) : onFinish_(std::move(onFinish)) {}

  TaskSequence& Add(Func taskFunc) { return Append(std::move(taskFunc), 0); }
  TaskSequence& Add(bool result, Func trueTaskFunc) { return result ? Add(std::move(trueTaskFunc)) : *this; }
  TaskSequence& Add(bool result, Func trueTaskFunc, Func falseTaskFunc) {
    return Add(result ? std::move(trueTaskFunc) : std::move(falseTaskFunc));
  }
  TaskSequence& Add(float delayTime, Func taskFunc) { return Append(std::move(taskFunc), delayTime); }
  TaskSequence& AddDelay(float delayTime);

  // Starts the first step within the call. None when it was cancelled.
  TaskSequence* Run();
  TaskSequence& Run(float delayTime);
  // Forgets all steps; one that is in progress ends the sequence with its completion. A function whose delay
  // has begun is still called.
  TaskSequence& Clear();
  // As above, and it never runs again.
  TaskSequence& Cancel();

 private:
  friend class TaskProcedure;
  TaskSequence& Append(Func taskFunc, float delayTime);
  void StartStep(std::size_t index);
  void OnDelayOver() { Run(); }

  Callback<> onFinish_;
  std::vector<std::shared_ptr<TaskProcedure>> taskList_;
  bool isCancel_ = false;
};

}  // namespace velomir
