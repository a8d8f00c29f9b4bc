#pragma once

#include <optional>

#include "engine/base/math.h"

namespace velomir {

// Notices a finger that draws circles, one after the other, without being lifted.
class CircleGesture {
 public:
  // Where the finger is in this frame, if anywhere. True once for as many circles.
  bool Follow(std::optional<Vec2> finger, int circles);

 private:
  std::optional<Vec2> last_;
  Vec2 way_;          // from the place before to the last one
  float turned_ = 0;  // radians; the other way around they count less than 0
};

}  // namespace velomir
