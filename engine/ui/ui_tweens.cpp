/*
 * Animates one property of a screen part through its own accessors. The public functions pick a
 * getter and setter, and Change wraps them as the callbacks that Tween::To gets.
 */
#include "engine/ui/ui_tweens.h"

namespace velomir {
namespace {

template<class Value>
Tween* Change(UiObject& part, Value (UiObject::*get)() const, Value to, float duration,
              void (UiObject::*set)(Value)) {
  // With [=], naming the part itself would copy it into the callbacks; through the pointer they
  // act on the original.
  UiObject* const object = &part;
  return Tween::To(
      object, [=] { return (object->*get)(); }, to, duration, [=](Value value) { (object->*set)(value); });
}

}  // namespace

Tween* MoveTo(UiObject& part, Vec2 position, float duration) {
  return Change(part, &UiObject::GetPosition, position, duration, &UiObject::SetPosition);
}

Tween* ScaleTo(UiObject& part, Vec2 scale, float duration) {
  return Change(part, &UiObject::GetScale, scale, duration, &UiObject::SetScale);
}

Tween* RotateTo(UiObject& part, float degrees, float duration) {
  return Change(part, &UiObject::GetRotation, degrees, duration, &UiObject::SetRotation);
}

Tween* FadeTo(UiObject& part, float alpha, float duration) {
  return Change(part, &UiObject::GetAlpha, alpha, duration, &UiObject::SetAlpha);
}

}  // namespace velomir
