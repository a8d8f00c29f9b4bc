#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/math.h"
#include "engine/base/ref.h"
#include "engine/time/ease.h"

namespace velomir {

// A value's way from here to there. Start one with a function below; the frame steps it until it ends, is
// killed, or its owner is gone. Keep a Ref to it to stop it, and set it up in one go:
//   Tween::To(this, 0.f, 1.f, 0.3f, [this](float v) { SetAlpha(v); })->SetEase(Ease::QuadOut);
// Tweens started in one frame with equal length end in the order they were started in.
class Tween : public Tracked {
 public:
  using Apply = std::function<void(float progress)>;

  // `apply` gets the eased progress, 0 to 1; `begin` runs when the delay is over, to read where things stand.
  static Tween* Start(Tracked* owner, float duration, Apply apply, std::function<void()> begin = {});

  template<class Value, class Set>
  static Tween* To(Tracked* owner, Value from, Value to, float duration, Set set) {
    return Start(owner, duration, [=](float t) mutable { set(Mix(from, to, t)); });
  }
  // As above, but it starts from what `get` says when it begins: for tweens that wait in a sequence.
  template<class Get, class Value, class Set>
  requires std::is_invocable_v<Get>
  static Tween* To(Tracked* owner, Get get, Value to, float duration, Set set) {
    auto from = std::make_shared<Value>(to);
    return Start(
        owner, duration, [=](float t) mutable { set(Mix(*from, to, t)); }, [=]() mutable { *from = get(); });
  }
  static Tween* Wait(Tracked* owner, float duration, Callback<> then);

  virtual ~Tween() = default;

  Tween* SetEase(Ease ease);
  Tween* SetDelay(float seconds);
  // Counts the first run too; -1 goes on for ever. Back and forth turns every second run around.
  Tween* SetLoops(int count, bool isBackAndForth = false);
  Tween* SetRealTime(bool isRealTime = true);
  Tween* OnUpdate(Callback<> callback);
  Tween* OnComplete(Callback<> callback);

  Tween* Pause();
  Tween* Play();
  // Ends it where it is, without its completion; also from inside a callback of its own.
  void Kill();
  // Goes to its end at once and completes.
  void Complete();
  float GetDuration() const { return duration_; }

  static void KillAll(const Tracked* owner);
  static void KillAll();
  static int Count();
  // Steps all of them. The frame calls it.
  static void StepAll(float delta, float realDelta);

  static float Mix(float a, float b, float t) { return a + (b - a) * t; }
  static Vec2 Mix(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
  static Vec3 Mix(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }
  static Color Mix(Color a, Color b, float t) {
    return {Mix(a.r, b.r, t), Mix(a.g, b.g, t), Mix(a.b, b.b, t), Mix(a.a, b.a, t)};
  }

 protected:
  friend class Sequence;
  Tween(Tracked* owner, float duration) : owner_(owner), duration_(duration), hasOwner_(owner != nullptr) {}
  static Tween* Adopt(Owned<Tween> tween);

  // Shows the state at a time of one run, 0 to its duration.
  virtual void Show(float time);
  virtual void Rewind() {}

 private:
  bool IsOver() const { return isKilled_ || (hasOwner_ && !owner_); }
  void Step(float delta);
  void Finish();

  Ref<Tracked> owner_;
  Apply apply_;
  std::function<void()> begin_;
  Callback<> onUpdate_, onComplete_;
  float duration_ = 0;
  float delay_ = 0;
  double elapsed_ = 0;
  int loops_ = 1;
  int run_ = 0;
  long madeInFrame_ = 0;
  Ease ease_ = Ease::QuadOut;
  bool hasOwner_ = false;
  bool isBackAndForth_ = false;
  bool isRealTime_ = false;
  bool isPaused_ = false;
  bool isKilled_ = false;
  bool hasBegun_ = false;
};

// Tweens one after another and side by side, as one. What is given to it is stepped by it alone.
//   Sequence::Start(this)->Append(Grow())->Join(Turn())->Call({this, &Card::OnGrown})->Append(Shrink());
class Sequence : public Tween {
 public:
  static Sequence* Start(Tracked* owner);

  Sequence* Append(Tween* tween);  // after all before it
  Sequence* Join(Tween* tween);    // together with the one appended last
  Sequence* Insert(float at, Tween* tween);
  Sequence* Call(Callback<> callback);
  Sequence* Wait(float seconds);

 protected:
  void Show(float time) override;
  void Rewind() override;

 private:
  using Tween::Tween;
  struct Item {
    float at = 0, end = 0;
    Owned<Tween> tween;  // none for a call
    Callback<> call;
    bool isDone = false;
  };
  std::vector<Item> items_;
  float lastAt_ = 0;
};

}  // namespace velomir
