/*
 * Keeps the started coroutines in one list and resumes those whose wait is over. A co_await on an
 * Awaiting writes the wait into the Run and gives control back to Resume; StepAll later asks
 * IsReady and resumes current_, the innermost routine. A routine that awaits another one shares
 * its Run, and control passes between the two without a frame in between. A failure travels
 * outwards the same way, up to Guarded.
 */
#include "engine/time/routine.h"

#include <algorithm>
#include <thread>
#include <vector>

#include "engine/base/global.h"
#include "engine/base/guard.h"
#include "engine/time/time.h"

namespace velomir {
namespace {

struct Runs {
  std::vector<Owned<Routine::Run>> list;
};

std::vector<Owned<Routine::Run>>& All() {
  return Globals::Get<Runs>().list;
}

}  // namespace

Routine::Run::~Run() {
  // The frame of the root holds the routines it is waiting for, so they are freed along with it.
  if (root_) root_.destroy();
}

bool Routine::Run::IsReady(bool isFrameEnd) const {
  const Time& time = Time::Get();
  // A wait for the end of the frame is met only in the pass after drawing, the others only in the
  // other pass.
  if (isFrameEnd != (wait_ == Wait::FrameEnd)) return false;
  switch (wait_) {
    case Wait::FrameEnd:
      return true;
    case Wait::Frame:
      return time.frame > waitingSinceFrame_;
    case Wait::FixedStep:
      return time.fixedSteps > static_cast<long>(until_);
    case Wait::GameTime:
      // The frame must have changed as well, so a wait of 0 seconds still lasts until the next
      // frame.
      return time.frame > waitingSinceFrame_ && time.now >= until_;
    case Wait::RealTime:
      return time.frame > waitingSinceFrame_ && time.realNow >= until_;
    case Wait::Condition:
      return (*condition_)();
  }
  return true;
}

void Routine::Run::Resume() {
  isRunning_ = true;
  current_.resume();
  isRunning_ = false;
  // Not done means that it has reached another wait, here or in an inner routine.
  if (!root_.done()) return;
  isStopped_ = true;
  if (root_.promise().failure) std::rethrow_exception(root_.promise().failure);
}

Routine::Run* Routine::Start(Tracked* owner, Routine routine) {
  Owned<Run> run(new Run);
  run->owner_ = owner;
  // The Run owns the coroutine from here on; a handle left behind would be destroyed a second time
  // with `routine`.
  run->root_ = std::exchange(routine.handle_, nullptr);
  run->root_.promise().run = run.get();
  run->current_ = run->root_;
  Run* started = run.get();
  All().push_back(std::move(run));
  Guarded("Routine", [&] { started->Resume(); });
  return started;
}

void Routine::StepAll(bool isFrameEnd) {
  // Resumed routines may start others, which Start has already run up to their first wait. The
  // fixed count leaves them for the next pass, and the index stays good when the list grows.
  const std::size_t count = All().size();
  for (std::size_t i = 0; i < count; ++i) {
    Run* run = All()[i].get();
    if (run->isStopped_ || run->isRunning_ || !run->owner_) continue;
    const bool wentWell = Guarded("Routine", [&] {
      if (run->IsReady(isFrameEnd)) run->Resume();
    });
    if (!wentWell) run->isStopped_ = true;
  }
  // Out of the list first: freeing a routine frees what it holds, which may start or stop others.
  std::vector<Owned<Run>> over;
  auto& all = All();
  for (auto& run : all) {
    // One that is still running is on the call stack, so its frame can't be freed yet.
    if (!run->isRunning_ && (run->isStopped_ || !run->owner_)) over.push_back(std::move(run));
  }
  std::erase_if(all, [](const auto& run) { return !run; });
}

void Routine::StopAll(const Tracked* owner) {
  for (auto& run : All()) {
    if (run && run->owner_ == owner) run->Stop();
  }
}

int Routine::Count() {
  return static_cast<int>(std::count_if(
      All().begin(), All().end(), [](const auto& run) { return run && !run->isStopped_ && run->owner_; }));
}

std::coroutine_handle<> Routine::await_suspend(Handle waiting) {
  promise_type& promise = handle_.promise();
  promise.run = waiting.promise().run;
  promise.waiting = waiting;
  promise.run->current_ = handle_;
  // Returning the handle resumes the inner routine at once, within the same Resume.
  return handle_;
}

void Routine::await_resume() {
  if (handle_ && handle_.promise().failure) std::rethrow_exception(handle_.promise().failure);
}

std::coroutine_handle<> Routine::promise_type::Final::await_suspend(Handle self) noexcept {
  promise_type& promise = self.promise();
  // The root has nobody waiting: control goes back to Resume, which finds it done.
  if (!promise.waiting) return std::noop_coroutine();
  promise.run->current_ = promise.waiting;
  return promise.waiting;
}

void Awaiting::await_suspend(Routine::Handle self) {
  Routine::Run& run = *self.promise().run;
  const Time& time = Time::Get();
  run.wait_ = wait_;
  run.waitingSinceFrame_ = time.frame;
  // At 12.5 game seconds, a wait of 0.5 is over at 13.
  run.until_ = (wait_ == Wait::RealTime ? time.realNow : time.now) + seconds_;
  // Holds a count here, not a time: set at step 100, the wait ends once step 101 is counted.
  if (wait_ == Wait::FixedStep) run.until_ = static_cast<double>(time.fixedSteps);
  run.condition_ = condition_;
}

Awaiting WaitForNextFrame() {
  return {};
}

Awaiting WaitForEndOfFrame() {
  Awaiting wait;
  wait.wait_ = Awaiting::Wait::FrameEnd;
  return wait;
}

Awaiting WaitForFixedUpdate() {
  Awaiting wait;
  wait.wait_ = Awaiting::Wait::FixedStep;
  return wait;
}

Awaiting Seconds(float seconds) {
  Awaiting wait;
  wait.wait_ = Awaiting::Wait::GameTime;
  wait.seconds_ = seconds;
  return wait;
}

Awaiting RealSeconds(float seconds) {
  Awaiting wait;
  wait.wait_ = Awaiting::Wait::RealTime;
  wait.seconds_ = seconds;
  return wait;
}

Awaiting Until(const std::function<bool()>& condition) {
  Awaiting wait;
  wait.wait_ = Awaiting::Wait::Condition;
  wait.condition_ = &condition;
  return wait;
}

struct BackgroundResult {
  std::atomic<bool> isDone = false;
  std::exception_ptr failure;
};

Routine WaitForThreadedTask(std::function<void()> work) {
  // Shared with the thread, which may outlive this routine when its owner is gone.
  const auto result = std::make_shared<BackgroundResult>();
  std::thread([result, work = std::move(work)] {
    try {
      work();
    } catch (...) {
      result->failure = std::current_exception();
    }
    // Set last: whoever reads true here can also read the failure.
    result->isDone = true;
  }).detach();
  // Until keeps only a pointer, so the condition has to live in this coroutine's frame.
  const std::function<bool()> isDone = [&result] { return result->isDone.load(); };
  co_await Until(isDone);
  if (result->failure) std::rethrow_exception(result->failure);
}

}  // namespace velomir
