/*
 * Ties objects to the bones of a puppet and drives what the puppet plays. A bone component looks
 * for its puppet once, at its start, and then copies the bone's place into its object in each
 * update. The playing calls share the first track and what is queued behind it.
 */
#include "reserve/media/skeleton_anim_helper.h"

#include <cmath>

namespace velomir {

void SkeletonUtilityBone::OnStart() {
  // The search begins at the parent, so a puppet on the same object is passed over and can itself
  // follow a bone.
  for (const SceneObject* above = GetObject().GetParent(); above && !puppet_; above = above->GetParent()) {
    puppet_ = above->Get<SkeletonAnimation>();
  }
}

void SkeletonUtilityBone::OnUpdate() {
  if (!puppet_) return;
  const Affine place = puppet_->skeleton.GetBonePlace(bone);  // pixels, y down
  // The angle comes from where the x axis points. Its sign turns because y goes down there: a = 0
  // and b = 1 give 90 degrees, set as -90.
  const float turn = std::atan2(place.b, place.a);
  GetObject().SetLocalPosition({place.tx / kPixelsPerUnit, -place.ty / kPixelsPerUnit});
  GetObject().SetLocalRotation({0, 0, -turn * 180 / kPi});
  GetObject().SetLocalScale({std::hypot(place.a, place.b), std::hypot(place.c, place.d), 1});
}

SceneObject* SkeletonUtility::SpawnHierarchy() {
  SceneObject* root = SceneObject::Create("SkeletonUtility", &GetObject());
  const auto* puppet = GetObject().Get<SkeletonAnimation>();
  if (!puppet) return root;
  for (const auto& bone : puppet->skeleton.GetData().bones) {
    SceneObject::Create(bone.name, root)->Add<SkeletonUtilityBone>().bone = bone.name;
  }
  return root;
}

Skeleton::Playing* SkeletonAnimHelper::PlayAnim(Com com, Text animName, int times) {
  if (times == 0) return LoopPlayAnim(com, animName);
  const Track track = com.skeleton.Play(animName);
  // Play was the first time, so 3 times queue two more.
  for (int i = 1; track && i < times; ++i) com.skeleton.Queue(animName);
  return track;
}

void SkeletonAnimHelper::ContinuePlayAnim(Com com, int times) {
  HoldTrack(com, false);
  // What is held counts as the first time. With 0 it loops, and nothing is queued.
  if (const Track playing = GetCurrAnimTrack(com)) playing->isLooping = times == 0;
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

Skeleton::Playing* SkeletonAnimHelper::JumpToTime(Track track, float time, bool stop) {
  if (!track) return nullptr;
  track->time = time;
  // The track stays current at this time; ContinuePlayAnim sets its speed back to 1.
  if (stop) track->timeScale = 0;
  return track;
}

}  // namespace velomir
