/*
 * Controls the animation that the skeleton is playing and starts the default one if none plays
 * yet.
 */
#include "framework/media/skeleton_animation.h"

namespace velomir {

bool SkeletonAnimation::IsPlayingAnim(const std::string& animName) {
  const auto* playing = skeleton.GetPlaying();
  return playing && playing->name == animName;
}

void SkeletonAnimation::StopCurrAnimJumpToFrame(int frame) {
  auto* playing = skeleton.GetPlaying();
  if (!playing) return;
  // Frame 45 becomes 1.5 seconds; the time scale of 0 then keeps it there.
  playing->time = frame / 30.f;
  playing->timeScale = 0;
}

void SkeletonAnimation::OnStart() {
  if (!skeleton.GetPlaying()) PlayDefaultAnim();
}

}  // namespace velomir
