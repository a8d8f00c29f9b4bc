#include "support/run_until.h"

#include "engine/base/main_queue.h"

namespace velomir {

bool RunUntil(const std::function<bool()>& condition) {
  using std::chrono::steady_clock;
  const auto end = steady_clock::now() + std::chrono::seconds(60);
  while (!condition()) {
    if (steady_clock::now() > end) return false;
    MainQueue::Wait(std::chrono::milliseconds(1));
    MainQueue::Run();
  }
  return true;
}

}  // namespace velomir
