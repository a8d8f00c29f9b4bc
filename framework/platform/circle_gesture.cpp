/*
 * Adds up the signed angles between a finger's steps until they make the circles asked for;
 * lifting the finger starts over.
 */
#include "framework/platform/circle_gesture.h"

#include "engine/draw/display.h"

namespace velomir {

bool CircleGesture::Follow(std::optional<Vec2> finger, int circles) {
  constexpr float kStep = 10;  // pixels of the design; less is a tremble
  if (!finger || !last_) {
    last_ = finger;
    way_ = {};
    turned_ = 0;
    return false;
  }
  const Vec2 way = *finger - *last_;
  // last_ stays, so slow movements add up to a step.
  if (way.Length() < kStep * Display::GetScale()) return false;
  // Cross and dot product give the turn: four left or right angles make one circle.
  if (way_ != Vec2{}) turned_ += std::atan2(way_.x * way.y - way_.y * way.x, way_.x * way.x + way_.y * way.y);
  last_ = finger;
  way_ = way;
  if (std::abs(turned_) < static_cast<float>(circles) * 2 * kPi) return false;
  turned_ = 0;
  return true;
}

}  // namespace velomir
