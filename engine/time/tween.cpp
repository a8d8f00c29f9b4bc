/*
 * Steps values over time from one list that owns the running tweens. StepAll hands the frame's
 * time to Step, which deals with delay and loops and calls Show for a moment within one run; a
 * plain tween then applies its eased progress. A Sequence is a tween too, but its Show steps or
 * completes the tweens it holds. Killing only sets a mark, and what is over leaves the list at the
 * end of StepAll.
 */
#include "engine/time/tween.h"

#include <algorithm>

#include "engine/base/global.h"
#include "engine/base/guard.h"
#include "engine/time/time.h"

namespace velomir {
namespace {

struct Running {
  std::vector<Owned<Tween>> list;
};

std::vector<Owned<Tween>>& AllTweens() {
  return Globals::Get<Running>().list;
}

// Takes a tween out of the frame's list, for a sequence that steps it itself.
Owned<Tween> Release(Tween* tween) {
  auto& all = AllTweens();
  // It was started just now, so it stands near the end.
  const auto found = std::find_if(all.rbegin(), all.rend(), [&](const auto& t) { return t.get() == tween; });
  if (found == all.rend()) return {};
  // Leaves an empty place behind instead of erasing it: StepAll may be going through the list by
  // index just now. That is why loops over the list check for null.
  Owned<Tween> released = std::move(*found);
  return released;
}

}  // namespace

Tween* Tween::Adopt(Owned<Tween> tween) {
  // StepAll skips tweens of the current frame, which leaves time for setting them up or putting
  // them into a sequence.
  tween->madeInFrame_ = Time::Get().frame;
  AllTweens().push_back(std::move(tween));
  return AllTweens().back().get();
}

Tween* Tween::Start(Tracked* owner, float duration, Apply apply, std::function<void()> begin) {
  Owned<Tween> tween(new Tween(owner, duration));
  tween->apply_ = std::move(apply);
  tween->begin_ = std::move(begin);
  return Adopt(std::move(tween));
}

Tween* Tween::Wait(Tracked* owner, float duration, Callback<> then) {
  return Start(owner, duration, {})->OnComplete(std::move(then));
}

Tween* Tween::SetEase(Ease ease) {
  return ease_ = ease, this;
}
Tween* Tween::SetDelay(float seconds) {
  return delay_ = seconds, this;
}
Tween* Tween::SetRealTime(bool isRealTime) {
  return isRealTime_ = isRealTime, this;
}
Tween* Tween::OnUpdate(Callback<> callback) {
  return onUpdate_ = std::move(callback), this;
}
Tween* Tween::OnComplete(Callback<> callback) {
  return onComplete_ = std::move(callback), this;
}
Tween* Tween::Pause() {
  return isPaused_ = true, this;
}
Tween* Tween::Play() {
  return isPaused_ = false, this;
}
Tween* Tween::SetLoops(int count, bool isBackAndForth) {
  loops_ = count;
  isBackAndForth_ = isBackAndForth;
  return this;
}

void Tween::Kill() {
  isKilled_ = true;
}

void Tween::Complete() {
  if (IsOver()) return;
  // Completed before its delay is over, it still has to read where things stand, as `apply` may
  // build on that.
  if (!hasBegun_ && begin_) begin_();
  hasBegun_ = true;
  // Back and forth, two runs end at the start again and three at the far end.
  const bool endsAtStart = isBackAndForth_ && loops_ % 2 == 0;
  Show(endsAtStart ? 0 : duration_);
  Finish();
}

void Tween::Finish() {
  // Marked first, so that a Kill or Complete from inside the callback does nothing and it is
  // called just once.
  isKilled_ = true;
  onComplete_();
}

void Tween::Show(float time) {
  // Without a duration there is no share to work out, so it stands at its end.
  if (apply_) apply_(Eased(ease_, duration_ > 0 ? time / duration_ : 1));
}

void Tween::Step(float delta) {
  if (IsOver() || isPaused_) return;
  elapsed_ += delta;
  if (elapsed_ < delay_) return;
  if (!hasBegun_) {
    hasBegun_ = true;
    if (begin_) begin_();
  }
  const float played = static_cast<float>(elapsed_ - delay_);
  // A negative count never gets here and goes on until it is killed or its owner is gone.
  if (loops_ >= 0 && played >= duration_ * loops_) return Complete();
  const int run = duration_ > 0 ? static_cast<int>(played / duration_) : 0;
  // With a duration of 0.5 and 0.7 played, this is run 1 at 0.2; back and forth it shows 0.3.
  const float time = played - run * duration_;
  if (run != std::exchange(run_, run) && !isBackAndForth_) {
    // What stands at the very end of a run must not be skipped.
    Show(duration_);
    // Lets a sequence play its items again in the new run; a plain tween has nothing to reset.
    Rewind();
  }
  Show(isBackAndForth_ && run % 2 == 1 ? duration_ - time : time);
  // Show runs foreign code, which may have killed this tween.
  if (!IsOver()) onUpdate_();
}

void Tween::StepAll(float delta, float realDelta) {
  const long frame = Time::Get().frame;
  // Callbacks may start tweens: those wait for the next frame, and the list may move meanwhile.
  const std::size_t count = AllTweens().size();
  for (std::size_t i = 0; i < count; ++i) {
    Tween* tween = AllTweens()[i].get();
    if (!tween || tween->madeInFrame_ == frame) continue;
    // A tween whose callback fails is ended, so it doesn't fail again in the next frame.
    if (!Guarded("Tween", [&] { tween->Step(tween->isRealTime_ ? realDelta : delta); })) tween->Kill();
  }
  // Out of the list first: what a tween holds may start or kill others when it is freed.
  std::vector<Owned<Tween>> over;
  auto& all = AllTweens();
  for (auto& tween : all) {
    if (tween && tween->IsOver()) over.push_back(std::move(tween));
  }
  std::erase_if(all, [](const auto& tween) { return !tween; });
}

void Tween::KillAll(const Tracked* owner) {
  for (auto& tween : AllTweens()) {
    // Only marks them, so it can be called from a callback while the list is being stepped.
    if (tween && tween->owner_ == owner) tween->Kill();
  }
}

void Tween::KillAll() {
  for (auto& tween : AllTweens()) {
    if (tween) tween->Kill();
  }
}

int Tween::Count() {
  return static_cast<int>(
      std::count_if(AllTweens().begin(), AllTweens().end(), [](const auto& t) { return t && !t->IsOver(); }));
}

Sequence* Sequence::Start(Tracked* owner) {
  // Starts with no length; Insert and Wait make it longer.
  auto* sequence = new Sequence(owner, 0);
  Adopt(Owned<Tween>(sequence));
  return sequence;
}

Sequence* Sequence::Insert(float at, Tween* tween) {
  // Read once, so delay and loops must be set before the tween is handed over. A delay of 0.2 and
  // two runs of 0.5 take 1.2. An endless tween counts as one run.
  const float length = tween->delay_ + tween->duration_ * std::max(1, tween->loops_);
  items_.push_back({.at = at, .end = at + length, .tween = Release(tween)});
  duration_ = std::max(duration_, at + length);
  // Show stops at the first item that lies ahead, so the order must hold. Stable, so that items
  // with the same start keep the order they were added in.
  std::stable_sort(items_.begin(), items_.end(), [](const Item& a, const Item& b) { return a.at < b.at; });
  return this;
}

Sequence* Sequence::Append(Tween* tween) {
  // Remembered for Join, since Insert moves duration_ on to the new end.
  lastAt_ = duration_;
  return Insert(lastAt_, tween);
}

Sequence* Sequence::Join(Tween* tween) {
  return Insert(lastAt_, tween);
}

Sequence* Sequence::Call(Callback<> callback) {
  lastAt_ = duration_;
  items_.push_back({.at = duration_, .call = std::move(callback)});
  return this;
}

Sequence* Sequence::Wait(float seconds) {
  lastAt_ = duration_;
  duration_ += seconds;
  return this;
}

void Sequence::Show(float time) {
  // A call may kill the sequence, so this is asked again before the next item.
  for (std::size_t i = 0; i < items_.size() && !IsOver(); ++i) {
    Item& item = items_[i];
    if (item.at > time) break;
    if (item.isDone) continue;
    if (!item.tween) {
      item.isDone = true;
      item.call();
      continue;
    }
    Tween& tween = *item.tween;
    // Its own sum of steps may fall a hair short of its length.
    if (time >= item.end - 0.0001f) {
      tween.Complete();
    } else {
      // Steps by what it is behind: an item at 1 that has played 0.2 gets 0.1 more when the
      // sequence is at 1.3.
      tween.Step(static_cast<float>(time - item.at - tween.elapsed_));
    }
    item.isDone = tween.IsOver();
  }
}

void Sequence::Rewind() {
  for (Item& item : items_) {
    item.isDone = false;
    if (!item.tween) continue;
    item.tween->elapsed_ = 0;
    item.tween->run_ = 0;
    item.tween->isKilled_ = false;
    // Its `begin` runs again in the next run and reads a new start.
    item.tween->hasBegun_ = false;
    item.tween->Rewind();
  }
}

}  // namespace velomir
