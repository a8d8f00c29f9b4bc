#pragma once

#include "engine/base/ref.h"

namespace velomir {

// Takes what is over while somebody may be in the middle of one of its functions. Refs to it are none at
// once; it is freed when the frame has ended.
class Disposed {
 public:
  static void Add(Owned<Tracked> object);
  // The frame calls it.
  static void Free();
};

}  // namespace velomir
