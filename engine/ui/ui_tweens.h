#pragma once

#include "engine/time/tween.h"
#include "engine/ui/object.h"

namespace velomir {

// Tweens of parts of screens. Each starts from where the part is when the tween begins.
Tween* MoveTo(UiObject& part, Vec2 position, float duration);
Tween* ScaleTo(UiObject& part, Vec2 scale, float duration);
Tween* RotateTo(UiObject& part, float degrees, float duration);  // with as many turns as the number says
Tween* FadeTo(UiObject& part, float alpha, float duration);

}  // namespace velomir
