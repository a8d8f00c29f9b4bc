#include "reserve/media/skeleton_anim_helper.h"

namespace velomir {

Skeleton::Playing* SkeletonAnimHelper::PlayAnim(Com com, Text animName, int times) {
  const Track track = com.skeleton.Play(animName);
  for (int i = 1; track && i < times; ++i) com.skeleton.Queue(animName);
  return track;
}

void SkeletonAnimHelper::ContinuePlayAnim(Com com, int times) {
  HoldTrack(com, false);
  const std::string animName = GetCurrAnimName(com);
  for (int i = 1; !animName.empty() && i < times; ++i) com.skeleton.Queue(animName);
}

std::string SkeletonAnimHelper::GetCurrAnimName(Com com) {
  const Track playing = GetCurrAnimTrack(com);
  return playing ? playing->name : "";
}

float SkeletonAnimHelper::GetClipLength(Com com, Text clipName) {
  const auto* clip = com.skeleton.FindAnimation(clipName);
  return clip ? clip->duration : 0;
}

float SkeletonAnimHelper::GetCurAnimProgress(Com com) {
  const Track playing = GetCurrAnimTrack(com);
  return playing ? playing->time / playing->animation->duration : 0;
}

Skeleton::Playing* SkeletonAnimHelper::JumpToTime(Com com, float time, bool stop) {
  const Track playing = GetCurrAnimTrack(com);
  if (!playing) return nullptr;
  playing->time = time;
  if (stop) playing->timeScale = 0;
  return playing;
}

}  // namespace velomir
