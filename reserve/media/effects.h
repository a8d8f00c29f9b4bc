#pragma once

#include <functional>

#include "engine/base/callback.h"
#include "engine/scene/object.h"
#include "engine/time/routine.h"

namespace velomir {

// Moves its object along a curve and puts it back. Without a curve it doesn't.
class ShakePosition : public Component {
 public:
  // From the share of the time that is over to that of the way. The last one can be a little above 1.
  std::function<float(float)> shakeCurve;
  // Glides there; then it jumps back.
  static float Glide(float t) { return t < 1 ? t * t * (3 - 2 * t) : 1; }
  Vec3 direction{1, 0, 0};  // as the object is turned
  float duration = 0.5f;
  float magnitude = 0.5f;  // of the whole way, in world units

  // Nothing while it shakes already.
  void Shake();

 private:
  Routine Move();
  Ref<Routine::Run> shaking_;
};

// Does something with its object after a while; disabled before that, it doesn't.
class EffectTask : public Component {
 public:
  float duration = 2;
  Callback<SceneObject&> taskFunc;

  void OnStart() override { Execute(); }
  void OnUpdate() override;
  void OnDisabled() override { Reset(); }
  void Execute();
  void Reset();

 private:
  bool isTime_ = false;
  float currTime_ = 0;
};

class FollowTransform : public Component {
 public:
  Ref<SceneObject> target;
  void OnStart() override { OnUpdate(); }
  void OnUpdate() override {
    if (target) GetObject().SetPosition(target->GetPosition());
  }
};

// Spins its object in the plane.
class ZRotateProxy : public Component {
 public:
  float speed = -80;  // degrees a second
  int dir = 1;        // -1 the other way round
  void OnUpdate() override;
};

// Turns its object about the upright axis, 100 degrees a second.
class Rotate : public Component {
 public:
  void OnUpdate() override;
};

}  // namespace velomir
