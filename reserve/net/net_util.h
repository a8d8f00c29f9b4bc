#pragma once

#include <string>

#include "framework/platform/device_const.h"

namespace velomir {

// What a server may be told to know this device again. Hardware addresses stay unknown.
struct NetUtil {
  static constexpr unsigned GetVerificationCode() { return 0; }
  static std::string GetToServerdMac() { return DeviceConst::DeviceIdentifier(); }
};

}  // namespace velomir
