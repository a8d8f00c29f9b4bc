#pragma once

#include "engine/scene/object.h"
#include "engine/time/tween.h"

namespace velomir {

// Tweens of scene objects. Each starts from where the object is when the tween begins.
Tween* MoveTo(SceneObject& object, Vec3 position, float duration);  // in the world
Tween* ScaleTo(SceneObject& object, Vec3 scale, float duration);
Tween* RotateTo(SceneObject& object, Vec3 degrees, float duration);  // the shortest way round
// Trembles about its local place and ends on it.
Tween* Shake(SceneObject& object, float duration, Vec3 strength, int vibrato = 10, bool isFading = true);
// The alpha of everything that is drawn of the object and below it.
Tween* FadeTo(SceneObject& object, float alpha, float duration);

}  // namespace velomir
