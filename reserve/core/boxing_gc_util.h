#pragma once

#include <cstdint>

#include "engine/base/payload.h"
#include "engine/time/time.h"

namespace velomir {

// Numbers for whoever takes anything. A Payload keeps them in itself, so none of them costs an allocation.
struct BoxingGCUtil {
  static Payload GetInt(int value) { return value; }
  static Payload GetUInt(std::uint32_t value) { return value; }
  static Payload GetFloat(float value) { return value; }
  static Payload GetDouble(double value) { return value; }
};

struct BoxingGCUpdateUtil {
  static Payload GetDeltaTime() { return Time::Get().delta; }
};

}  // namespace velomir
