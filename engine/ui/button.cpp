/*
 * Handles the presses, the toggling and the tab role of a button. OnPointer turns pointer events
 * into isDown_, and ShowState shows that through the "state" controller and an animated size. A
 * click goes on to Click, which selects a page or flips the toggle. Once SetSelected has named a
 * controller, its onPage event updates the checked state through FollowController.
 */
#include "engine/ui/button.h"

#include <algorithm>

#include "engine/ui/services.h"

namespace velomir {
namespace {

constexpr float buttonDownEffectValue = 0.95f;  // of its size

}  // namespace

void UiButton::SetEnabled(bool isEnabled) {
  isEnabled_ = isEnabled;
  // Drops a press in progress, so a button disabled under the finger returns to full size.
  isDown_ = false;
  ShowState();
}

void UiButton::SetResting(bool isResting) {
  isResting_ = isResting;
  // The flag is passed unchanged, so the setting from before outlasts the rest.
  SetEnabled(isEnabled_);
}

void UiButton::SetChecked(bool isChecked) {
  isChecked_ = isChecked;
  if (UiController* check = FindController("check")) check->Select(isChecked ? 1 : 0);
}

void UiButton::SetSelected(UiController& controller, int page) {
  selects_ = &controller;
  selectedPage_ = page;
  controller.onPage.Add({this, &UiButton::FollowController});
  FollowController();
}

void UiButton::FollowController() {
  SetChecked(selects_->GetPage() == selectedPage_);
}

void UiButton::ShowState() {
  if (UiController* state = FindController("state")) {
    state->Select(!IsEnabled() ? "off" : isDown_ ? "down" : "up");
  } else {
    SetGrey(!IsEnabled());
  }
  if (isDown_ == isSmall_) return;
  // In mid-animation the scale is no resting one. From a rest of 1, a second press at 0.98 must
  // aim for 0.95 again and not for 0.931.
  if (isDown_ && !shrinking_) restScale_ = GetScale();
  isSmall_ = isDown_;
  if (shrinking_) shrinking_->Kill();
  shrinking_ = Tween::To(this, GetScale(), restScale_ * (isDown_ ? buttonDownEffectValue : 1),
                         isDown_ ? 0.06f : 0.12f, [this](Vec2 scale) { SetScale(scale); });
}

// Small ones can be touched a little beside them.
bool UiButton::IsHit(Vec2 point) const {
  // A width of 40 gives 14 on either side, so x counts from -14 to just under 54, 68 in all. A
  // height of 100 adds nothing.
  const Vec2 size = GetSize();
  const float beside = std::max(0.f, (kSmallestTouch - size.x) / 2);
  const float above = std::max(0.f, (kSmallestTouch - size.y) / 2);
  return point.x >= -beside && point.y >= -above && point.x < size.x + beside && point.y < size.y + above;
}

bool UiButton::OnPointer(PointerEvent& event) {
  const bool isDown = event.type == PointerEventType::Down;
  const bool isClick = event.type == PointerEventType::Click;
  if (isClick && isResting_) onTapAtRest(*this);
  // A list can be dragged by a disabled button in it.
  if (!IsEnabled()) return isDown || isClick;
  // A list that begins to scroll under the finger sends an exit.
  if (isDown || event.type == PointerEventType::Up || event.type == PointerEventType::Exit) {
    isDown_ = isDown;
    ShowState();
  }
  if (isClick) Click();
  return UiComponent::OnPointer(event);
}

void UiButton::Click() {
  if (!sound_.empty()) UiServices::Get().playSound(sound_);
  // A tab that is clicked again stays checked, because selecting the current page changes nothing.
  if (selects_) {
    selects_->Select(selectedPage_);
  } else if (isToggle_) {
    SetChecked(!isChecked_);
    onChange(*this);
  }
}

bool UiButton::Set(Property property, const PropertyValue& value) {
  switch (property) {
    case Property::Sound:
      SetSound(std::get<std::string>(value));
      return true;
    case Property::Toggle:
      isToggle_ = std::get<float>(value) != 0;
      return true;
    case Property::Checked:
      SetChecked(std::get<float>(value) != 0);
      return true;
    case Property::Enabled:
      SetEnabled(std::get<float>(value) != 0);
      return true;
    default:
      return UiComponent::Set(property, value);
  }
}

PropertyValue UiButton::Get(Property property) const {
  switch (property) {
    case Property::Checked:
      return isChecked_ ? 1.f : 0.f;
    case Property::Enabled:
      // Leaves resting out: a page change that saved the value during a rest would otherwise put
      // it back as disabled.
      return isEnabled_ ? 1.f : 0.f;
    default:
      return UiComponent::Get(property);
  }
}

}  // namespace velomir
