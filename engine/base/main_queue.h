#pragma once

#include <chrono>
#include <functional>
#include <mutex>
#include <vector>

namespace velomir {

// The one way from other threads to the main thread. The frame runs what was posted before its other hooks.
class MainQueue {
 public:
  // From any thread. The function runs once; it must not count on any object still being there.
  static void Post(std::function<void()> function);
  // Before all that wait: for what has to see the frame as it ended.
  static void PostFirst(std::function<void()> function);
  // Runs what had been posted when it was called. Main thread only.
  static void Run();
  // Returns when something is posted or the time is up, for a loop that has nothing else to do.
  static void Wait(std::chrono::milliseconds time);
  static void Clear();
};

}  // namespace velomir
