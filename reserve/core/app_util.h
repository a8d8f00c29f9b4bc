#pragma once

#include <thread>

namespace velomir {

// How much a device can do at once.
struct AppUtil {
  static int GetProcessorCount() { return static_cast<int>(std::thread::hardware_concurrency()); }
  static int GetMaxLoadCount() { return GetProcessorCount() + 1; }
};

}  // namespace velomir
