#pragma once

#include <atomic>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <string>

#include "engine/base/main_queue.h"
#include "engine/base/ref.h"

namespace velomir {

// A function that the frame goes on with, from one wait to the next:
//   Routine Table::Deal() {
//     for (Card* card : deck) {
//       Move(card);
//       co_await Seconds(0.07f);
//     }
//   }
//   Routine::Start(this, Deal());
// It runs at once up to its first wait, and dies with the object that it was started on. A routine is a
// member or a free function that takes its arguments by value, never a capturing lambda. Lambdas and records
// get a name on the line before co_await: g++ 12 frees a capturing temporary inside such an expression twice.
class Routine {
 public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
  Routine& operator=(Routine&&) = delete;
  ~Routine() {
    if (handle_) handle_.destroy();
  }

  // A running routine, as its starter sees it.
  class Run : public Tracked {
   public:
    // Stopped while it runs itself, it is freed at its next wait.
    void Stop() { isStopped_ = true; }
    bool IsStopped() const { return isStopped_; }

   private:
    friend class Routine;
    friend struct promise_type;
    friend class Awaiting;
    ~Run() override;
    enum class Wait { Frame, FrameEnd, FixedStep, GameTime, RealTime, Condition };

    bool IsReady(bool isFrameEnd) const;
    void Resume();

    Ref<Tracked> owner_;
    Handle root_;
    std::coroutine_handle<> current_;
    Wait wait_ = Wait::Frame;
    double until_ = 0;
    const std::function<bool()>* condition_ = nullptr;
    long waitingSinceFrame_ = -1;
    bool isStopped_ = false;
    bool isRunning_ = false;
    std::exception_ptr failure_;
  };

  static Run* Start(Tracked* owner, Routine routine);
  static void StopAll(const Tracked* owner);
  static int Count();
  // The frame calls it twice: with its other steps, and after drawing.
  static void StepAll(bool isFrameEnd);

  // A routine waits for another one with `co_await Other();`.
  bool await_ready() const { return !handle_ || handle_.done(); }
  std::coroutine_handle<> await_suspend(Handle waiting);
  void await_resume();

 private:
  friend struct promise_type;
  explicit Routine(Handle handle) : handle_(handle) {}
  Handle handle_;
};

struct Routine::promise_type {
  Run* run = nullptr;
  std::coroutine_handle<> waiting;  // the routine that waits for this one
  std::exception_ptr failure;

  struct Final {
    bool await_ready() noexcept { return false; }
    std::coroutine_handle<> await_suspend(Handle self) noexcept;
    void await_resume() noexcept {}
  };

  Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
  std::suspend_always initial_suspend() { return {}; }
  Final final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() { failure = std::current_exception(); }
};

// What a routine can wait for.
class Awaiting {
 public:
  bool await_ready() const { return false; }
  void await_suspend(Routine::Handle self);
  void await_resume() {}

 private:
  using Wait = Routine::Run::Wait;
  friend Awaiting WaitForNextFrame();
  friend Awaiting WaitForEndOfFrame();
  friend Awaiting WaitForFixedUpdate();
  friend Awaiting Seconds(float);
  friend Awaiting RealSeconds(float);
  friend Awaiting Until(const std::function<bool()>& condition);
  Wait wait_ = Wait::Frame;
  float seconds_ = 0;
  const std::function<bool()>* condition_ = nullptr;
};

Awaiting WaitForNextFrame();
Awaiting WaitForEndOfFrame();
Awaiting WaitForFixedUpdate();    // until a fixed step has passed
Awaiting Seconds(float seconds);  // of game time
Awaiting RealSeconds(float seconds);
// The condition is asked once a frame. It needs a name of its own, so that it lives as long as the wait.
Awaiting Until(const std::function<bool()>& condition);
Awaiting Until(std::function<bool()>&&) = delete;

// Runs work on another thread; the routine goes on with the frame after it has ended. A failure is thrown to
// the waiting routine. The work must not touch anything of the main thread.
Routine WaitForThreadedTask(std::function<void()> work);

}  // namespace velomir
