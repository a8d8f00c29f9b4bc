#pragma once

#include "engine/ui/component.h"

namespace velomir {

// A bar from "min" to "max": its part named "bar" is as wide as the value says, and its design can react to
// the pages "empty", "partial" and "full".
class UiProgress : public UiComponent {
 public:
  float GetValue() const { return value_; }
  void SetValue(float value);
  // Gets there in time.
  void TweenValue(float value, float time);
  void SetRange(float min, float max);
  float GetMin() const { return min_; }
  float GetMax() const { return max_; }
  float GetShare() const;

  bool Set(Property property, const PropertyValue& value) override;
  PropertyValue Get(Property property) const override;

 protected:
  void OnBuilt() override { ShowValue(); }
  void OnResized(Vec2 change) override;
  virtual void ShowValue();

 private:
  float min_ = 0, max_ = 100, value_ = 0;
  Ref<Tween> tween_;
};

// A progress bar whose part named "grip" can be dragged.
class UiSlider : public UiProgress {
 public:
  Event<float> onChange;

  bool OnPointer(PointerEvent& event) override;

 protected:
  bool WantsTouch() const override { return true; }
  void ShowValue() override;
};

}  // namespace velomir
