#pragma once

#include "engine/draw/particles.h"
#include "engine/draw/skeleton.h"
#include "engine/scene/renderers.h"
#include "engine/time/time.h"

namespace velomir {

// Particles around an object's place, in game time.
class ParticleRenderer : public Renderer {
 public:
  explicit ParticleRenderer(ParticleStyle style, int order = 0) : particles(std::move(style)) {
    sortingOrder = order;
  }

  Particles particles;
  bool isPaused = false;
  void OnUpdate() override {
    if (!isPaused) particles.Update(Time::Get().delta);
  }
  void Draw(Painter& painter, const Affine& place) const override { particles.Draw(painter, place, tint); }
};

// A puppet of the assets, its root on the object's place, in game time.
class SkeletonRenderer : public Renderer {
 public:
  explicit SkeletonRenderer(const std::string& name, int order = 0) : skeleton(SkeletonData::Load(name)) {
    sortingOrder = order;
  }

  Skeleton skeleton;
  void OnUpdate() override { skeleton.Update(Time::Get().delta); }
  void Draw(Painter& painter, const Affine& place) const override { skeleton.Draw(painter, place, tint); }
};

}  // namespace velomir
