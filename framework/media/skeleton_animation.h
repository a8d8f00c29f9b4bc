#pragma once

#include <string>

#include "engine/draw/skeleton.h"
#include "engine/scene/renderers.h"

namespace velomir {

// A puppet of assets/skeletons in the world. It begins with the animation "Idle", if it has one.
//   object.Add<SkeletonAnimation>("MagicTap").skeleton.Play("Play");
class SkeletonAnimation : public Renderer {
 public:
  explicit SkeletonAnimation(const std::string& name) : skeleton(SkeletonData::Load(name)) {}

  Skeleton skeleton;

  void PlayDefaultAnim() { skeleton.Play("Idle", true); }
  bool IsPlayingAnim(const std::string& animName);
  // Holds what plays still at that frame; there are 30 in a second.
  void StopCurrAnimJumpToFrame(int frame);

  void OnStart() override;
  void OnUpdate() override;
  void Draw(Painter& painter, const Affine& place) const override { skeleton.Draw(painter, place, tint); }
};

}  // namespace velomir
