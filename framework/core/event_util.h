#pragma once

#include "engine/input/pointer_system.h"
#include "engine/scene/world.h"

namespace velomir {

// Pointer events from the code's side.
class EventUtil {
 public:
  using Target = Ref<PointerTarget>;

  // What finds the touched things of the world, and those of the screens.
  static PointerPicker& Get2DRaycaster() { return World::Get(); }
  static PointerPicker& GetUIRaycaster();
  // Whether taps reach the objects of the world. Screens that cover the card table switch it off.
  static void Set2DRaycasterEnabled(bool enabled) { Get2DRaycaster().isPickingEnabled = enabled; }
  static void SetUIRaycasterEnabled(bool enabled) { GetUIRaycaster().isPickingEnabled = enabled; }

  // As if the object had been tapped.
  static void ExecuteClickEvent(PointerTarget& target);

  // Hands an event of its receiver on to what lies beneath: to the next thing, or to everything in turn,
  // whether it wants the event or not. A press, release or click counts as theirs, and so does a drag.
  static void PenetrateExecuteClick(const PointerEvent& data, const PointerTarget* receiver,
                                    bool isPenetrateOnce);
  static void PenetrateExecuteDrag(const PointerEvent& data, const PointerTarget* receiver,
                                   bool isPenetrateOnce);

  // What lies under a point of the display, front-most first.
  static std::vector<Target> GetPosRaycastResults(Vec2 screenPosition) {
    return PointerSystem::Get().PickAll(screenPosition);
  }
  // --- The same for the first finger that touches the display. Without one nothing lies there.
  // True when there is nothing.
  static bool HasRaycastResult() { return !GetTopRaycastResult(); }
  static Target GetTopRaycastResult();
  static bool IsPointerOnEventObj() { return !HasRaycastResult(); }
};

}  // namespace velomir
