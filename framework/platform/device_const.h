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
  static constexpr int GetPlatformOSId() {
    return static_cast<int>(CurrType);
  }
};

struct PlatformUtil {
  static constexpr bool IsiOS = PlatformOS::CurrType == PlatformOSType::iOS;
  static constexpr bool IsAndroid = !IsiOS;
  static constexpr bool IsMobilePlatform = true, IsStandalone = false, IsEditor = false,
                        IsTestRelease = false;
  static constexpr const char* PlatformName = IsiOS ? "ios" : "android";  // as paths of assets have it
};

// What the device tells of itself; empty or false where it doesn't.
struct DeviceConst {
  static constexpr const char* GraphicsDeviceType = "OpenGL ES 2";
  static constexpr bool IsSupportOpenGLES2 = true, IsSupportOpenGLES3 = false, IsSupportsInstancing = false;

  // A random number, made once for each installation. It tells nothing about the device.
  static std::string DeviceIdentifier();
  static std::string DeviceModel();
  // While there is a window.
  static std::string GraphicsDeviceName();
  static bool IsAndroidSimulator() { return GraphicsDeviceName().find("MuMu") != std::string::npos; }

  static bool IsCanNetAvailable();
  static bool IsLocalAreaNetwork();
  static bool IsCarrierDataNetwork();

  static bool IsRunInMainThread();
};

}  // namespace velomir
