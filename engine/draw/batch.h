#pragma once

#include <cstdint>
#include <memory>

#include "engine/base/math.h"

namespace velomir {

class Texture;

// Four of these, clockwise from the left upper one, make a quad: all that is ever drawn.
struct Corner {
  float x, y;           // pixels of the display
  std::uint32_t color;  // RGBA bytes, multiplied by alpha
  float u, v;           // on the texture, from 0 to 1
  bool operator==(const Corner&) const = default;
};

// Quads that are drawn in one go.
struct Batch {
  std::shared_ptr<Texture> texture;
  Rect clip;  // of no size: the whole display
  int first = 0;
  bool isShape = false;  // in plain colours, where the texture covers
  bool operator==(const Batch&) const = default;
};

}  // namespace velomir
