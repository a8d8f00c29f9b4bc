#pragma once

#include "engine/base/global.h"

namespace velomir {

// The frame's clock. Everything in one frame sees the same time.
struct Time {
  double now = 0;  // game seconds; stands still while the scale is 0
  double realNow = 0;
  float delta = 0;  // game seconds since the frame before
  float realDelta = 0;
  float scale = 1;
  long frame = 0;
  long fixedSteps = 0;  // so far
  int targetFrameRate = 60;

  static Time& Get() { return Globals::Get<Time>(); }
  static constexpr float kFixedStep = 1.f / 50;
  static constexpr float kLongestFrame = 1.f / 4;  // after a stall the game goes on where it was

  void Advance(float seconds) {
    realDelta = seconds;
    delta = (seconds < kLongestFrame ? seconds : kLongestFrame) * scale;
    realNow += realDelta;
    now += delta;
    ++frame;
  }
};

}  // namespace velomir
