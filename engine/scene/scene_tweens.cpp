#include "engine/scene/scene_tweens.h"

#include "engine/scene/renderers.h"

namespace velomir {
namespace {

// Degrees from one angle to another, the short way.
float ShortWay(float from, float to) {
  return std::remainder(to - from, 360.f);
}

void WalkTints(SceneObject& object, const std::function<void(Color&)>& change) {
  object.Walk([&](SceneObject& part) {
    if (auto* renderer = part.Get<Renderer>()) change(renderer->tint);
  });
}

}  // namespace

Tween* MoveTo(SceneObject& object, Vec3 position, float duration) {
  SceneObject* self = &object;
  return Tween::To(
      self, [self] { return self->GetPosition(); }, position, duration,
      [self](Vec3 p) { self->SetPosition(p); });
}

Tween* ScaleTo(SceneObject& object, Vec3 scale, float duration) {
  SceneObject* self = &object;
  return Tween::To(
      self, [self] { return self->GetLocalScale(); }, scale, duration,
      [self](Vec3 s) { self->SetLocalScale(s); });
}

Tween* RotateTo(SceneObject& object, Vec3 degrees, float duration) {
  SceneObject* self = &object;
  struct Way {
    Vec3 from, turn;
  };
  const auto way = std::make_shared<Way>();
  return Tween::Start(
      self, duration,
      [self, way, degrees](float t) { self->SetLocalRotation(t == 1 ? degrees : way->from + way->turn * t); },
      [self, way, degrees] {
        way->from = self->GetLocalRotation();
        way->turn = {ShortWay(way->from.x, degrees.x), ShortWay(way->from.y, degrees.y),
                     ShortWay(way->from.z, degrees.z)};
      });
}

Tween* Shake(SceneObject& object, float duration, Vec3 strength, int vibrato, bool isFading) {
  SceneObject* self = &object;
  const auto home = std::make_shared<Vec3>();
  return Tween::Start(
             self, duration,
             [=](float t) {
               const float force = t == 1 ? 0 : (isFading ? 1 - t : 1);
               const float phase = t * vibrato * duration * 2 * kPi;
               self->SetLocalPosition(*home + Vec3(strength.x * std::sin(phase),
                                                   strength.y * std::sin(phase * 1.3f),
                                                   strength.z * std::sin(phase * 0.7f)) *
                                                  force);
             },
             [=] { *home = self->GetLocalPosition(); })
      ->SetEase(Ease::Linear);
}

Tween* FadeTo(SceneObject& object, float alpha, float duration) {
  SceneObject* self = &object;
  const auto from = std::make_shared<float>(1.f);
  return Tween::Start(
      self, duration,
      [=](float t) { WalkTints(*self, [&](Color& tint) { tint.a = Lerp(*from, alpha, t); }); },
      [=] {
        if (auto* renderer = self->GetBelow<Renderer>()) *from = renderer->tint.a;
      });
}

}  // namespace velomir
