#pragma once

#include <string>

#include "engine/scene/object.h"
#include "reserve/media/skeleton_animation.h"

namespace velomir {

// One short call for each thing that is done with a puppet. All of them play on its first track.
struct SkeletonAnimHelper {
  using Com = SkeletonAnimation&;
  using Text = const std::string&;
  using Track = Skeleton::Playing*;  // none when there is no such animation

  static SkeletonAnimation* GetAnimCom(const SceneObject& object) { return object.Get<SkeletonAnimation>(); }

  // --- Playing
  // Nothing for an object that is no puppet.
  static void PlayDefaultAnim(const SceneObject& object) {
    if (auto* com = GetAnimCom(object)) PlayDefaultAnim(*com);
  }
  static Track PlayDefaultAnim(Com com) { return LoopPlayAnim(com, SkeletonAnimation::kDefaultAnim); }
  static Track LoopPlayAnim(Com com, Text animName) { return com.skeleton.Play(animName, true); }
  static Track PlayAnim(Com com, Text animName, int times = 1);
  // After what is playing.
  static Track AddPlayAnim(Com com, Text animName) { return com.skeleton.Queue(animName); }
  static Track AddLoopPlayAnim(Com com, Text animName) { return com.skeleton.Queue(animName, true); }
  // The puppet glides over from what it shows.
  static Track FadeInPlayAnim(Com com, Text animName, int times = 1) {
    return com.skeleton.FadeFromHere(kFadeTime), PlayAnim(com, animName, times);
  }
  static Track LoopFadeInPlayAnim(Com com, Text animName) {
    return com.skeleton.FadeFromHere(kFadeTime), LoopPlayAnim(com, animName);
  }
  // Holds what plays, and goes on with it, so many times in all.
  static void StopAnim(Com com) { HoldTrack(com, true); }
  static void ContinuePlayAnim(Com com, int times = 1);
  static Track GetCurrAnimTrack(Com com) { return com.skeleton.GetPlaying(); }
  static std::string GetCurrAnimName(Com com);
  static bool IsPlayingAnim(Com com, Text animName) { return GetCurrAnimName(com) == animName; }
  // Whether it stands at its end.
  static bool IsCompletedPlayingAnim(Com com, Text animName) {
    return IsPlayingAnim(com, animName) && GetCurAnimProgress(com) >= 1;
  }
  // Seconds of an animation, and the share of the current one that is over; 0 when there is none.
  static float GetClipLength(Com com, Text clipName);
  static float GetCurAnimProgress(Com com);

  // --- Time
  static void SetTimeScale(Com com, float timeScale) { com.skeleton.timeScale = timeScale; }
  static float GetAnimTimeScale(Com com) { return com.skeleton.timeScale; }
  static void PauseAnim(Com com) { SetTimeScale(com, 0); }
  static void ResumePlayAnim(Com com) { SetTimeScale(com, 1); }
  static constexpr float GetTimeByFrame(int keyFrameNum) { return keyFrameNum / 30.f; }
  static Track JumpToTime(Com com, float time, bool stop);
  // Holds what plays still there.
  static void StopCurrAnimJumpToFrame(Com com, float time) { JumpToTime(com, time, true); }
  static void StopCurrAnimJumpToFrame(Com com, int frame) { JumpToTime(com, GetTimeByFrame(frame), true); }

  // --- Looks
  static void ClearTracks(Com com) { com.skeleton.ClearAll(); }
  static void ClearTrack(Com com) { com.skeleton.Clear(0); }
  static void SetToSetupPose(Com com) { com.skeleton.ToSetupPose(); }
  static void ClearAnimPose(Com com) { SetToSetupPose(com), ClearTracks(com); }
  static void SetSkin(Com com, Text skinName) { com.skeleton.SetSkin(skinName); }
  // What the slots show is the new skin's, too.
  static void SwitchSkin(Com com, Text skinName) { SetSkin(com, skinName), SetToSetupPose(com); }
  static void SetAttachment(Com com, Text slot, Text attachment) {
    com.skeleton.SetAttachment(slot, attachment);
  }
  static bool GetFlipX(Com com) { return com.skeleton.isFlipped; }
  static void SetFlipX(Com com, bool isFlipX) { com.skeleton.isFlipped = isFlipX; }
  static void SetColor(Com com, Color color) { com.tint = color; }
  static void SetColorAlpha(Com com, float alpha) { com.tint = {1, 1, 1, alpha}; }
  static void SetRawColorAlpha(Com com, float alpha) { com.tint.a = alpha; }
  static void EnabledRenderer(Com com, bool enabled) { com.SetEnabled(enabled); }
  static int GetSortingOrder(Com com) { return com.sortingOrder; }
  static void SetSortingOrder(Com com, int sortingOrder) { com.sortingOrder = sortingOrder; }

  // --- Handlers get the animation's name, those of custom events the event's.
  using Handler = Event<std::string>::Listener;
  static void AddStartEvent(Com com, Handler handler) { com.skeleton.onStart.Add(std::move(handler)); }
  static void AddEndEvent(Com com, Handler handler) { com.skeleton.onEnd.Add(std::move(handler)); }
  static void AddCompleteEvent(Com com, Handler handler) { com.skeleton.onComplete.Add(std::move(handler)); }
  static void AddCustomEvent(Com com, Handler handler) { com.skeleton.onEvent.Add(std::move(handler)); }
  static void RemoveStartEvent(Com com, const Handler& handler) { com.skeleton.onStart.Remove(handler); }
  static void RemoveEndEvent(Com com, const Handler& handler) { com.skeleton.onEnd.Remove(handler); }
  static void RemoveCompleteEvent(Com com, const Handler& handler) {
    com.skeleton.onComplete.Remove(handler);
  }
  static void RemoveCustomEvent(Com com, const Handler& handler) { com.skeleton.onEvent.Remove(handler); }

 private:
  static constexpr float kFadeTime = 0.1f;
  static void HoldTrack(Com com, bool isHeld) {
    if (const Track playing = GetCurrAnimTrack(com)) playing->timeScale = isHeld ? 0 : 1;
  }
};
// There is one kind of puppet, so these are the same.
using ArmatureAnimHelper = SkeletonAnimHelper;
using AnimUtil = SkeletonAnimHelper;

}  // namespace velomir
