#pragma once

#include <string>

namespace velomir {

enum class PlatformOSType { None, Window, Android, iOS };

// Where the game runs. The desktop plays a phone, so it counts as one.
struct PlatformOS {
#ifdef __APPLE__
  static constexpr PlatformOSType CurrType = PlatformOSType::iOS;
#else
  static constexpr PlatformOSType CurrType = PlatformOSType::Android;
#endif
};

struct DeviceConst {
  // A random number, made once for each installation. It tells nothing about the device.
  static std::string DeviceIdentifier();
};

}  // namespace velomir
