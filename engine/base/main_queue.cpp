#include "engine/base/main_queue.h"

#include <condition_variable>

#include "engine/base/guard.h"

namespace velomir {
namespace {

struct Queue {
  std::mutex mutex;
  std::condition_variable changed;
  std::vector<std::function<void()>> posted;
};

// Threads may still post while the process ends.
Queue& TheQueue() {
  static Queue* queue = new Queue;
  return *queue;
}

std::vector<std::function<void()>> TakeAll() {
  std::lock_guard lock(TheQueue().mutex);
  return std::exchange(TheQueue().posted, {});
}

}  // namespace

void MainQueue::Post(std::function<void()> function) {
  std::lock_guard lock(TheQueue().mutex);
  TheQueue().posted.push_back(std::move(function));
  TheQueue().changed.notify_one();
}

void MainQueue::PostFirst(std::function<void()> function) {
  std::lock_guard lock(TheQueue().mutex);
  TheQueue().posted.insert(TheQueue().posted.begin(), std::move(function));
  TheQueue().changed.notify_one();
}

void MainQueue::Run() {
  for (auto& function : TakeAll()) Guarded("MainQueue", function);
}

void MainQueue::Wait(std::chrono::milliseconds time) {
  std::unique_lock lock(TheQueue().mutex);
  TheQueue().changed.wait_for(lock, time, [] { return !TheQueue().posted.empty(); });
}

void MainQueue::Clear() {
  TakeAll();
}

}  // namespace velomir
