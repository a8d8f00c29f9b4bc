/*
 * Plays keyed animations on a tree of bones and draws the pictures that hang on them. Update moves
 * each track's time on, which tells listeners and swaps attachments, and then PlaceBones turns the
 * tracks' poses into joints that Draw reads. Listeners run in the middle of this and may change
 * the tracks, so tracks are looked up again after they were told. The code relies on data that
 * SkeletonData::Mend has put in order: parents before children, keys by time, durations above
 * zero.
 */
#include "engine/draw/skeleton.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/time/ease.h"

namespace velomir {
namespace {

// Scales first, then turns, then moves. At 90 degrees the bone's x axis points down.
Affine PlaceOf(const Pose& pose) {
  const float angle = pose.rotation * kPi / 180, c = std::cos(angle), s = std::sin(angle);
  return {c * pose.scaleX, s * pose.scaleX, -s * pose.scaleY, c * pose.scaleY, pose.x, pose.y};
}

// Rotation is mixed as a plain number, so halfway from 350 to 10 is 180 and not the short way
// round.
Pose Between(const Pose& a, const Pose& b, float t) {
  return {Lerp(a.x, b.x, t),           Lerp(a.y, b.y, t),           Lerp(a.rotation, b.rotation, t),
          Lerp(a.scaleX, b.scaleX, t), Lerp(a.scaleY, b.scaleY, t), Lerp(a.alpha, b.alpha, t)};
}

Pose Joined(const Pose& a, const Pose& b) {
  return {a.x + b.x,           a.y + b.y,           a.rotation + b.rotation,
          a.scaleX * b.scaleX, a.scaleY * b.scaleY, a.alpha * b.alpha};
}

// Before the first key its pose holds, after the last key that one's, and without keys a neutral
// pose. For keys at 1 and 3, time 1.5 gives 0.25 before easing. The divisor can't be zero, since
// next is later than time and before isn't.
Pose PoseAt(const std::vector<SkeletonData::Key>& keys, float time) {
  const auto next = std::find_if(keys.begin(), keys.end(), [&](const auto& key) { return key.time > time; });
  if (next == keys.begin()) return keys.empty() ? Pose{} : next->pose;
  const auto& before = *(next - 1);
  if (next == keys.end()) return before.pose;
  return Between(before.pose, next->pose,
                 Eased(Ease::SineInOut, (time - before.time) / (next->time - before.time)));
}

}  // namespace

Skeleton::Skeleton(std::shared_ptr<const SkeletonData> data) : data_(std::move(data)) {
  ToSetupPose();
}

const SkeletonData::Animation* Skeleton::FindAnimation(const std::string& name) const {
  const auto found = data_->animations.find(name);
  return found == data_->animations.end() ? nullptr : &found->second;
}

Skeleton::Playing Skeleton::Make(const std::string& name, bool isLooping) const {
  const auto* animation = FindAnimation(name);
  if (!animation) LogUtil::LogError("[Skeleton]there is no animation {}", name);
  return {.name = name, .animation = animation, .isLooping = isLooping};
}

Skeleton::Playing* Skeleton::Play(const std::string& name, bool isLooping, int track) {
  Playing playing = Make(name, isLooping);
  if (!playing.animation) return nullptr;
  // The new track is in place before anyone is told, so listeners see it. Only the front one gets
  // onEnd, as those queued behind it never started.
  const Track before = std::exchange(tracks_[track], Track{std::move(playing)});
  if (!before.empty()) onEnd(before.front().name);
  onStart(name);
  PlaceBones();
  // Looked up again because a listener may have changed the track, so this can be none.
  return GetPlaying(track);
}

Skeleton::Playing* Skeleton::Queue(const std::string& name, bool isLooping, int track) {
  if (!GetPlaying(track)) return Play(name, isLooping, track);
  Playing playing = Make(name, isLooping);
  return playing.animation ? &tracks_[track].emplace_back(std::move(playing)) : nullptr;
}

Skeleton::Playing* Skeleton::GetPlaying(int track) {
  const auto found = tracks_.find(track);
  return found == tracks_.end() || found->second.empty() ? nullptr : &found->second.front();
}

// Call it before Play, which places the bones anew and would overwrite the poses to fade from.
void Skeleton::FadeFromHere(float seconds) {
  fadingPoses_ = poses_;
  fadeTime_ = 0;
  fadeLength_ = seconds;
}

void Skeleton::ToSetupPose() {
  // Gives every slot an entry, which Draw relies on. Tracks stay, so whatever still plays goes on
  // moving the bones.
  for (const auto& slot : data_->slots) attachments_[slot.name] = slot.attachment;
  PlaceBones();
}

void Skeleton::SetAttachment(const std::string& slot, const std::string& attachment) {
  attachments_[slot] = attachment;
}

Affine Skeleton::GetBonePlace(const std::string& bone) const {
  const auto found = joints_.find(bone);
  return found == joints_.end() ? Affine{} : found->second.place;
}

void Skeleton::Update(float seconds) {
  fadeTime_ += seconds * timeScale;
  std::vector<int> numbers;
  for (const auto& [number, track] : tracks_) numbers.push_back(number);
  // A listener may change the tracks.
  for (const int number : numbers) Advance(number, seconds * timeScale);
  PlaceBones();
}

// Spends the seconds across as many turns or queued animations as they reach. With duration 1,
// time 0.9 and 0.3 seconds, the turn ends at 1 and the 0.2 left over go to the next one. The loop
// ends because a duration is never zero after Mend.
void Skeleton::Advance(int number, float seconds) {
  while (Playing* playing = GetPlaying(number)) {
    const float from = playing->time, duration = playing->animation->duration;
    if (from < duration) {
      const float to = from + seconds * playing->timeScale;
      playing->time = std::min(to, duration);
      // A copy, since a listener may remove the original while its name is still needed.
      const Playing now = *playing;
      Tell(*now.animation, from, to);
      if (to < duration) return;
      onComplete(now.name);
      // Whoever was told may have started something else, which has its own time.
      playing = GetPlaying(number);
      if (!playing || playing->animation != now.animation || playing->time != now.time) return;
      // Back to unscaled seconds, because the next animation has a timeScale of its own.
      seconds = (to - duration) / now.timeScale;
    }
    if (tracks_[number].size() > 1) {
      const std::string last = playing->name;
      tracks_[number].pop_front();
      const std::string next = tracks_[number].front().name;
      onEnd(last);
      onStart(next);
    } else if (playing->isLooping) {
      playing->time = 0;
    } else {
      return;
    }
  }
}

// What happens at a time is told when that time has passed.
void Skeleton::Tell(const SkeletonData::Animation& animation, float from, float to) {
  // The end of a step is left to the next one, so nothing is told twice: a signal at 0.5 is
  // skipped from 0.4 to 0.5 and told from 0.5 to 0.6. The last step has no successor and takes in
  // the end too.
  const auto isDue = [&](float time) { return time >= from && (time < to || to >= animation.duration); };
  for (const auto& change : animation.changes) {
    if (isDue(change.time)) SetAttachment(change.slot, change.attachment);
  }
  for (const auto& signal : animation.events) {
    if (isDue(signal.time)) onEvent(signal.name);
  }
  for (const auto& sound : animation.sounds) {
    if (isDue(sound.time)) onSound(sound.name);
  }
}

void Skeleton::PlaceBones() {
  for (const auto& bone : data_->bones) {
    Pose pose = bone.pose;
    // Tracks come in rising order and each starts from the bone's own pose, so a higher one
    // replaces a lower one instead of adding to it.
    for (const auto& [number, track] : tracks_) {
      if (track.empty()) continue;
      const auto keys = track.front().animation->bones.find(bone.name);
      if (keys != track.front().animation->bones.end()) {
        pose = Joined(bone.pose, PoseAt(keys->second, track.front().time));
      }
    }
    if (fadeTime_ < fadeLength_) pose = Between(fadingPoses_[bone.name], pose, fadeTime_ / fadeLength_);
    poses_[bone.name] = pose;
    // The parent comes earlier in the list, so its joint is already up to date.
    const Joint parent = bone.parent.empty() ? Joint{} : joints_[bone.parent];
    joints_[bone.name] = {parent.place * PlaceOf(pose), parent.alpha * pose.alpha};
  }
}

const SkeletonData::Attachment* Skeleton::FindAttachment(const std::string& name) const {
  for (const std::string& skin : {skin_, std::string("default")}) {
    const auto attachments = data_->skins.find(skin);
    if (attachments == data_->skins.end()) continue;
    const auto found = attachments->second.find(name);
    if (found != attachments->second.end()) return &found->second;
  }
  return nullptr;
}

void Skeleton::Draw(Painter& painter, const Affine& place, Color tint) const {
  const Affine whole = place * Affine{isFlipped ? -1.f : 1.f, 0, 0, 1, 0, 0};
  for (const auto& slot : data_->slots) {
    const auto* attachment = FindAttachment(attachments_.at(slot.name));
    if (!attachment) continue;
    const Joint& joint = joints_.at(slot.bone);
    const Picture& picture = Pictures::Get(attachment->picture);
    // Moves the picture's middle to the origin, so that it turns and scales about it: 100 by 40
    // shifts by -50 and -20.
    const Affine middle{1, 0, 0, 1, -picture.size.x / 2, -picture.size.y / 2};
    painter.DrawPicture(picture, whole * joint.place * PlaceOf(attachment->pose) * middle,
                        tint * Color{1, 1, 1, joint.alpha * attachment->pose.alpha});
  }
}

}  // namespace velomir
