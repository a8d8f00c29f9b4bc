#pragma once

#include <string>

namespace velomir {

// What the game runs on, for the log. Nothing here tells one device from another of its kind. What the system
// doesn't tell is empty, or 0.
struct DeviceFacts {
  std::string system;  // and its version
  std::string processor;
  int processors = 0;
  int megahertz = 0;
  int memory = 0;                        // megabytes
  std::string graphics, graphicsVendor;  // while there is a window
  float battery = 0;                     // up to 1
  std::string batteryStatus;

  static DeviceFacts Read();
};

}  // namespace velomir
