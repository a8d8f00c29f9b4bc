#pragma once

#include <deque>
#include <map>

#include "engine/base/event.h"
#include "engine/draw/painter.h"
#include "engine/draw/skeleton_data.h"

namespace velomir {

// A puppet that plays named animations. Tracks play side by side: a higher one decides for the bones it
// moves.
class Skeleton {
 public:
  explicit Skeleton(std::shared_ptr<const SkeletonData> data);

  struct Playing {
    std::string name;
    const SkeletonData::Animation* animation = nullptr;
    bool isLooping = false;
    float time = 0;
    float timeScale = 1;
  };
  // At once, in place of what the track plays and has queued; none for a name that the puppet doesn't know.
  Playing* Play(const std::string& name, bool isLooping = false, int track = 0);
  // After what the track has queued; a looping one ends at its next turn.
  Playing* Queue(const std::string& name, bool isLooping = false, int track = 0);
  // None when the track is empty. An animation that isn't looping keeps its last pose.
  Playing* GetPlaying(int track = 0);
  // None for a name that the puppet doesn't know.
  const SkeletonData::Animation* FindAnimation(const std::string& name) const;
  // What plays from now on takes over from the present pose little by little.
  void FadeFromHere(float seconds);
  void Clear(int track) { tracks_.erase(track); }
  void ClearAll() { tracks_.clear(); }

  // How it was before any animation: bones, and what the slots show.
  void ToSetupPose();
  void SetSkin(const std::string& skin) { skin_ = skin; }
  // An empty name shows nothing.
  void SetAttachment(const std::string& slot, const std::string& attachment);
  // From the bone to the place of the whole.
  Affine GetBonePlace(const std::string& bone) const;
  const SkeletonData& GetData() const { return *data_; }

  void Update(float seconds);
  void Draw(Painter& painter, const Affine& place, Color tint = {}) const;

  float timeScale = 1;
  bool isFlipped = false;
  // With the animation's name. A looping one completes at every turn, and ends when another takes its place.
  Event<std::string> onStart, onComplete, onEnd;
  // With the name of what the animation tells, or of a sound that belongs to it.
  Event<std::string> onEvent, onSound;

 private:
  using Track = std::deque<Playing>;
  struct Joint {
    Affine place;
    float alpha = 1;
  };
  Playing Make(const std::string& name, bool isLooping) const;
  void Advance(int number, float seconds);
  void Tell(const SkeletonData::Animation& animation, float from, float to);
  void PlaceBones();
  const SkeletonData::Attachment* FindAttachment(const std::string& name) const;

  std::shared_ptr<const SkeletonData> data_;
  std::map<int, Track> tracks_;
  std::map<std::string, Joint> joints_;
  std::map<std::string, Pose> poses_, fadingPoses_;  // by bone, within their parents
  float fadeTime_ = 0, fadeLength_ = 0;
  std::map<std::string, std::string> attachments_;  // by slot
  std::string skin_ = "default";
};

}  // namespace velomir
