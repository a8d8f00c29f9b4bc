/*
 * Turns a value in a range into the width of a bar and a page of its design; the slider also turns
 * a touch into a value. Changes of value, range and size end in ShowValue, which the slider
 * extends to move its grip. A running tween is killed before a value is set or another tween
 * starts, so that two never write the value at once.
 */
#include "engine/ui/progress.h"

#include <algorithm>

namespace velomir {

float UiProgress::GetShare() const {
  // Only the share is clamped, the value itself may lie outside the range. An empty or reversed
  // range gives 0 and avoids dividing by zero.
  return max_ > min_ ? std::clamp((value_ - min_) / (max_ - min_), 0.f, 1.f) : 0;
}

void UiProgress::SetValue(float value) {
  if (tween_) tween_->Kill();
  value_ = value;
  ShowValue();
}

void UiProgress::TweenValue(float value, float time) {
  if (tween_) tween_->Kill();
  tween_ = Tween::To(this, value_, value, time, [this](float at) {
    value_ = at;
    ShowValue();
  });
}

void UiProgress::SetRange(float min, float max) {
  min_ = min;
  max_ = max;
  ShowValue();
}

void UiProgress::ShowValue() {
  const float share = GetShare();
  if (UiObject* bar = FindPart("bar")) {
    const Rect bounds = bar->GetBounds();
    // The right margin is taken to equal the left: a width of 200 with the bar at 10 leaves 180. A
    // share of 0.05 would then be 9 wide, but a bar 20 high is shown 20 wide.
    const float room = GetSize().x - 2 * bounds.x;
    // Round ends need their room.
    bar->SetWidth(share > 0 ? std::max(room * share, std::min(room, bounds.h)) : 0);
  }
  if (UiController* state = FindController("progress")) {
    state->Select(share <= 0 ? "empty" : share >= 1 ? "full" : "partial");
  }
}

void UiProgress::OnResized(Vec2 change) {
  // The parts follow the new size first, as the bar is measured from it afterwards.
  UiComponent::OnResized(change);
  ShowValue();
}

bool UiProgress::Set(Property property, const PropertyValue& value) {
  switch (property) {
    case Property::Min:
      SetRange(std::get<float>(value), max_);
      return true;
    case Property::Max:
      SetRange(min_, std::get<float>(value));
      return true;
    case Property::Value:
      SetValue(std::get<float>(value));
      return true;
    default:
      return UiComponent::Set(property, value);
  }
}

PropertyValue UiProgress::Get(Property property) const {
  switch (property) {
    case Property::Min:
      return min_;
    case Property::Max:
      return max_;
    case Property::Value:
      return value_;
    default:
      return UiComponent::Get(property);
  }
}

void UiSlider::ShowValue() {
  UiProgress::ShowValue();
  if (UiObject* grip = FindPart("grip")) {
    grip->SetCorner({(GetSize().x - grip->GetSize().x) * GetShare(), grip->GetBounds().y});
  }
}

bool UiSlider::OnPointer(PointerEvent& event) {
  const bool isHeld = event.type == PointerEventType::Down || event.type == PointerEventType::Drag;
  if (!isHeld) return event.type == PointerEventType::BeginDrag || UiProgress::OnPointer(event);
  const UiObject* const grip = FindPart("grip");
  const float end = grip ? grip->GetSize().x / 2 : 0;
  // The middle of the grip follows the pointer: with a width of 220 and a grip of 20, x = 110
  // gives (110 - 10) / 200 = 0.5. The lower limit of 1 avoids dividing by zero when the grip is as
  // wide as the slider.
  const float share = (FromDisplay(event.position).x - end) / std::max(1.f, GetSize().x - 2 * end);
  SetValue(GetMin() + std::clamp(share, 0.f, 1.f) * (GetMax() - GetMin()));
  onChange(GetValue());
  return true;
}

}  // namespace velomir
