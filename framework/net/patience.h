#pragma once

#include <algorithm>

#include "engine/base/global.h"

namespace velomir {

// How long the game waits for an answer until it takes the connection for dead, in seconds. A server that has
// turned out to be slow gets more.
class Patience {
 public:
  static float Get() { return Globals::Get<Patience>().seconds_; }
  // So long one took.
  static void NoteAnswer(double seconds) {
    Globals::Get<Patience>().seconds_ = std::clamp(2 * static_cast<float>(seconds), kLeast, kMost);
  }
  // So long there was none.
  static void NoteSilence(double seconds) {
    if (2 * seconds > Get()) NoteAnswer(seconds);
  }

 private:
  static constexpr float kLeast = 12, kMost = 60;

  float seconds_ = kLeast;
};

}  // namespace velomir
