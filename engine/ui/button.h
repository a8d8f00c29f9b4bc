#pragma once

#include "engine/ui/component.h"

namespace velomir {

// A component that is pressed, and shrinks a little under the finger. Its design can react to the pages "up",
// "down" and "off" of its state and, for a toggle, to "unchecked" and "checked".
class UiButton : public UiComponent {
 public:
  // Disabled ones keep touches to themselves and do nothing, and so do those that rest: for a while, whatever
  // the screen says about them meanwhile.
  bool IsEnabled() const { return isEnabled_ && !isResting_; }
  void SetEnabled(bool isEnabled);
  void SetResting(bool isResting);
  Event<UiObject&> onTapAtRest;

  // A toggle changes with every click, and tells it before it tells the click.
  bool IsChecked() const { return isChecked_; }
  void SetChecked(bool isChecked);
  Event<UiButton&> onChange;

  // A click selects that page, and the button is checked while it is selected: tabs are made of this.
  void SetSelected(UiController& controller, int page);

  void SetSound(std::string name) { sound_ = std::move(name); }

  bool Set(Property property, const PropertyValue& value) override;
  PropertyValue Get(Property property) const override;
  bool OnPointer(PointerEvent& event) override;

  static constexpr const char* kClickSound = "Click";
  static constexpr float kSmallestTouch = 68;

 protected:
  bool IsSolid() const override { return true; }
  bool WantsTouch() const override { return true; }
  bool IsHit(Vec2 point) const override;

 private:
  void ShowState();
  void Click();
  void FollowController();

  Ref<UiController> selects_;
  int selectedPage_ = 0;
  std::string sound_ = kClickSound;
  Ref<Tween> shrinking_;
  Vec2 restScale_{1, 1};
  bool isEnabled_ = true;
  bool isResting_ = false;
  bool isDown_ = false;
  bool isSmall_ = false;
  bool isToggle_ = false;
  bool isChecked_ = false;
};

}  // namespace velomir
