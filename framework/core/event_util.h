#pragma once

#include "engine/input/pointer_system.h"
#include "engine/scene/world.h"

namespace velomir {

// Pointer events from the code's side.
class EventUtil {
 public:
  // Whether taps reach the objects of the world. Screens that cover the card table switch it off.
  static void Set2DRaycasterEnabled(bool enabled) { World::Get().isPickingEnabled = enabled; }

  // As if the object had been tapped.
  static void ExecuteClickEvent(PointerTarget& target) {
    PointerEvent event{.type = PointerEventType::Click, .pressed = &target};
    target.OnPointer(event);
  }

  // What lies under a point of the display, front-most first.
  static std::vector<Ref<PointerTarget>> GetPosRaycastResults(Vec2 screenPosition) {
    return PointerSystem::Get().PickAll(screenPosition);
  }
};

}  // namespace velomir
