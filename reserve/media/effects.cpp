/*
 * Small components that change their object over time: a shake that runs as a routine, a call
 * after a wait, and steady turns scaled by the frame's time.
 */
#include "reserve/media/effects.h"

#include "engine/time/time.h"

namespace velomir {

void ShakePosition::Shake() {
  // A second shake during the first would take the displaced position for home.
  if (shakeCurve && (!shaking_ || shaking_->IsStopped())) shaking_ = Routine::Start(this, Move());
}

Routine ShakePosition::Move() {
  const Vec3 home = GetObject().GetLocalPosition();
  const float angle = GetObject().GetRotation() * kPi / 180;
  const Vec3 way = Vec3{std::cos(angle) * direction.x - std::sin(angle) * direction.y,
                        std::sin(angle) * direction.x + std::cos(angle) * direction.y, direction.z} *
                   magnitude;
  // Time grows before the curve is read, so with a duration of 0.5 a step from 0.49 to 0.51 asks
  // for 1.02.
  for (float time = 0; time <= duration;) {
    time += Time::Get().delta;
    GetObject().SetLocalPosition(home + way * shakeCurve(time / duration));
    co_await WaitForEndOfFrame();
  }
  GetObject().SetLocalPosition(home);
}

void EffectTask::Execute() {
  // Without a positive duration the function runs here, and OnUpdate has nothing left to do.
  isTime_ = duration > 0;
  if (!isTime_) taskFunc(GetObject());
}

void EffectTask::OnUpdate() {
  if (!isTime_) return;
  currTime_ += Time::Get().delta;
  if (currTime_ < duration) return;
  isTime_ = false;
  taskFunc(GetObject());
}

void EffectTask::Reset() {
  isTime_ = false;
  currTime_ = 0;
}

void ZRotateProxy::OnUpdate() {
  const float angle = speed * static_cast<float>(dir) * Time::Get().delta;
  GetObject().SetLocalRotation(GetObject().GetLocalRotation() + Vec3{0, 0, angle});
}

void Rotate::OnUpdate() {
  GetObject().SetLocalRotation(GetObject().GetLocalRotation() + Vec3{0, 100 * Time::Get().delta, 0});
}

}  // namespace velomir
