#pragma once

#include "engine/scene/effects.h"

namespace velomir {

// A puppet of assets/skeletons in the world. It begins with the animation "Idle", if it has one.
//   object.Add<SkeletonAnimation>("MagicTap").skeleton.Play("Play");
class SkeletonAnimation : public SkeletonRenderer {
 public:
  static constexpr const char* kDefaultAnim = "Idle";
  using SkeletonRenderer::SkeletonRenderer;

  void OnStart() override {
    if (!skeleton.GetPlaying() && skeleton.FindAnimation(kDefaultAnim)) skeleton.Play(kDefaultAnim, true);
  }
};

}  // namespace velomir
