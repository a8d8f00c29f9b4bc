#pragma once

#include <algorithm>
#include <cstdint>

#include "engine/base/math.h"
#include "engine/draw/painter.h"

namespace velomir {

// RGBA bytes, multiplied by alpha. What glows adds its colour to what is there: it covers nothing.
inline std::uint32_t PackColor(Color color, Blend blend = Blend::Normal) {
  const float alpha = std::clamp(color.a, 0.f, 1.f) * 255;
  const auto byte = [](float value) { return static_cast<std::uint32_t>(value + 0.5f); };
  const auto channel = [&](float value) { return byte(std::clamp(value, 0.f, 1.f) * alpha); };
  return channel(color.r) | channel(color.g) << 8 | channel(color.b) << 16 |
         (blend == Blend::Add ? 0 : byte(alpha)) << 24;
}

}  // namespace velomir
