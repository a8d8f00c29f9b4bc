#pragma once

#include <string>

#include "engine/scene/effects.h"

namespace velomir {

// A puppet of assets/skeletons in the world. It begins with the animation "Idle", if it has one.
//   object.Add<SkeletonAnimation>("MagicTap").skeleton.Play("Play");
class SkeletonAnimation : public SkeletonRenderer {
 public:
  using SkeletonRenderer::SkeletonRenderer;

  void PlayDefaultAnim() { skeleton.Play("Idle", true); }
  bool IsPlayingAnim(const std::string& animName);
  // Holds what plays still at that frame; there are 30 in a second.
  void StopCurrAnimJumpToFrame(int frame);

  void OnStart() override;
};

}  // namespace velomir
