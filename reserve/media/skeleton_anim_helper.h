#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/scene/object.h"
#include "reserve/media/skeleton_animation.h"

namespace velomir {

// Goes along with a bone of the puppet that it hangs below, as a hat does that is a puppet, too.
class SkeletonUtilityBone : public Component {
 public:
  std::string bone;
  void OnStart() override;
  void OnUpdate() override;

 private:
  Ref<SkeletonAnimation> puppet_;
};

class SkeletonUtility : public Component {
 public:
  // An object below the puppet for each bone, which goes along with it; returns what holds them.
  SceneObject* SpawnHierarchy();
};

// One short call for each thing that is done with a puppet. All of them play on its first track, so many
// times; 0 is for ever.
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
  // Once, from its beginning, and whatever was queued is forgotten.
  static Track ClearPlayAnim(Com com, Text animName) { return ClearTrack(com), PlayAnim(com, animName); }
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
  // None while it doesn't play.
  static Track GetAnimState(Com com, Text animName) {
    return IsPlayingAnim(com, animName) ? GetCurrAnimTrack(com) : nullptr;
  }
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
  static void SetAnimTimeScale(Com com, float timeScale) { SetTimeScale(com, timeScale); }
  static float GetAnimTimeScale(Com com) { return com.skeleton.timeScale; }
  static void PauseAnim(Com com) { SetTimeScale(com, 0); }
  static void ResumePlayAnim(Com com) { SetTimeScale(com, 1); }
  static constexpr float GetTimeByFrame(int keyFrameNum) { return keyFrameNum / 30.f; }
  static constexpr float GetAnimTimeByAnimFrame(int keyFrame, int animRate) {
    return static_cast<float>(keyFrame) / animRate;
  }
  static Track JumpToTime(Track track, float time, bool stop);
  static Track JumpToTime(Com com, int trackNumber, float time, bool stop) {
    return JumpToTime(com.skeleton.GetPlaying(trackNumber), time, stop);
  }
  // Holds what plays still there.
  static void StopCurrAnimJumpToFrame(Com com, float time) { JumpToTime(com, 0, time, true); }
  static void StopCurrAnimJumpToFrame(Com com, int frame) { JumpToTime(com, 0, GetTimeByFrame(frame), true); }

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
  // None for a name that the puppet doesn't know.
  static const SkeletonData::Slot* GetSlot(Com com, Text name) {
    return Find(com.skeleton.GetData().slots, name);
  }
  static const SkeletonData::Bone* GetBone(Com com, Text name) {
    return Find(com.skeleton.GetData().bones, name);
  }
  // A slot has one display, with the index 0.
  static void ReplaceSelfSlotDisplay(Com com, Text slotName, Text displayName, int displayIndex = 0) {
    if (displayIndex == 0 && GetSlot(com, slotName)) SetAttachment(com, slotName, displayName);
  }
  static SkeletonUtility& AddSkeletonUtility(Com com) {
    return com.GetObject().GetComponentOrAdd<SkeletonUtility>();
  }
  static SkeletonUtilityBone& AddSkeletonUtilityBone(Com com) {
    return com.GetObject().GetComponentOrAdd<SkeletonUtilityBone>();
  }
  static SceneObject* SkeletonSpawnHierarchy(Com com) { return AddSkeletonUtility(com).SpawnHierarchy(); }
  static bool GetFlipX(Com com) { return com.skeleton.isFlipped; }
  static void SetFlipX(Com com, bool isFlipX) { com.skeleton.isFlipped = isFlipX; }
  static void SetColor(Com com, Color color) { com.tint = color; }
  static void SetColorAlpha(Com com, float alpha) { com.tint = {1, 1, 1, alpha}; }
  static void SetRawColorAlpha(Com com, float alpha) { com.tint.a = alpha; }
  static Renderer& GetRenderer(Com com) { return com; }
  static void EnabledRenderer(Com com, bool enabled) { com.SetEnabled(enabled); }
  static int GetSortingOrder(Com com) { return com.sortingOrder; }
  static void SetSortingOrder(Com com, int sortingOrder) { com.sortingOrder = sortingOrder; }
  static void SetSortingOrder(const SceneObject& object, int sortingOrder) {
    if (auto* renderer = object.Get<Renderer>()) renderer->sortingOrder = sortingOrder;
  }
  // Also of everything below it.
  static void SetAllSortingOrder(SceneObject& object, int sortingOrder) {
    object.Walk([=](SceneObject& part) { SetSortingOrder(part, sortingOrder); });
  }
  static void DeleteAnim(Com com) { com.GetObject().Remove(&com); }
  static void DeleteAnim(SceneObject& object) {
    if (auto* com = GetAnimCom(object)) DeleteAnim(*com);
  }

  // --- Handlers get the animation's name, those of custom events the event's, those of sounds the sound's.
  using Handler = Event<std::string>::Listener;
  static void AddStartEvent(Com com, Handler handler) { com.skeleton.onStart.Add(std::move(handler)); }
  static void AddEndEvent(Com com, Handler handler) { com.skeleton.onEnd.Add(std::move(handler)); }
  static void AddCompleteEvent(Com com, Handler handler) { com.skeleton.onComplete.Add(std::move(handler)); }
  static void AddCustomEvent(Com com, Handler handler) { com.skeleton.onEvent.Add(std::move(handler)); }
  // Of each turn, and of what an animation tells at one of its frames.
  static void AddLoopCompleteEvent(Com com, Handler handler) { AddCompleteEvent(com, std::move(handler)); }
  static void AddFrameEvent(Com com, Handler handler) { AddCustomEvent(com, std::move(handler)); }
  static void RemoveLoopCompleteEvent(Com com, const Handler& handler) { RemoveCompleteEvent(com, handler); }
  static void AddSoundEvent(Com com, Handler handler) { com.skeleton.onSound.Add(std::move(handler)); }
  static void RemoveSoundEvent(Com com, const Handler& handler) { com.skeleton.onSound.Remove(handler); }
  static void RemoveFrameEvent(Com com, const Handler& handler) { RemoveCustomEvent(com, handler); }
  static void RemoveStartEvent(Com com, const Handler& handler) { com.skeleton.onStart.Remove(handler); }
  static void RemoveEndEvent(Com com, const Handler& handler) { com.skeleton.onEnd.Remove(handler); }
  static void RemoveCompleteEvent(Com com, const Handler& handler) {
    com.skeleton.onComplete.Remove(handler);
  }
  static void RemoveCustomEvent(Com com, const Handler& handler) { com.skeleton.onEvent.Remove(handler); }

 private:
  template<class Part>
  static const Part* Find(const std::vector<Part>& parts, Text name) {
    const auto found =
        std::find_if(parts.begin(), parts.end(), [&](const Part& one) { return one.name == name; });
    return found == parts.end() ? nullptr : &*found;
  }
  static constexpr float kFadeTime = 0.1f;
  static void HoldTrack(Com com, bool isHeld) {
    if (const Track playing = GetCurrAnimTrack(com)) playing->timeScale = isHeld ? 0 : 1;
  }
};
// There is one kind of puppet, so these are the same.
using ArmatureAnimHelper = SkeletonAnimHelper;
using AnimUtil = SkeletonAnimHelper;

}  // namespace velomir
