#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/ref.h"
#include "engine/time/tween.h"
#include "engine/ui/design.h"

namespace velomir {

class UiComponent;
class UiObject;

// On the way from one value to another; texts change at once.
PropertyValue MixValues(const PropertyValue& from, const PropertyValue& to, float progress);

// Changes of a component's parts over time, written in the design. Code can listen to its labelled steps and
// move their ends.
class UiTransition : public Tracked {
 public:
  UiTransition(UiComponent& component, const TransitionDesign& design);

  const std::string& GetName() const { return design_.name; }
  // From the beginning; -1 times means until it is stopped. One that is designed to loop does so by itself.
  void Play(int times = 1, Callback<> onDone = {});
  void Play(Callback<> onDone) { Play(1, std::move(onDone)); }
  // Leaves everything as it is.
  void Stop();
  bool IsPlaying() const { return bool(tween_); }

  // Called when the step of that label has ended.
  void SetHook(std::string_view label, Callback<> hook);
  // Where the step of that label ends: a place in the component, or the value of everything that it changes.
  void SetValue(std::string_view label, Vec2 position);
  void SetValue(std::string_view label, float value);
  float GetDuration() const { return duration_; }

 private:
  struct Step {
    const TransitionStep* design;
    Ref<UiObject> part;
    std::vector<PropertyValue> from, to;
    Callback<> hook;
    bool hasBegun = false, isDone = false;
  };

  Step* FindStep(std::string_view label);
  void ShowTime(float time);
  void ShowStep(Step& step, float progress);
  void Begin(Step& step);
  void End(Step& step);
  void Rewind();

  UiComponent& component_;  // owns this
  const TransitionDesign& design_;
  std::vector<Step> steps_;
  float duration_ = 0;
  float shown_ = 0;
  Ref<Tween> tween_;
};

}  // namespace velomir
