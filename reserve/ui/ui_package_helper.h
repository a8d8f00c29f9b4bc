#pragma once

#include "engine/ui/component.h"

namespace velomir {

// What a dragged part of a screen carries as its `data`, to learn what it is dropped on.
struct EventObjWithParam {
  Callback<const Payload&> action;
};

struct UiPackageHelper {
  // While a finger touches a part of a screen.
  static bool IsPointerOnUI();
  // Whatever is dropped on the component and carries an action gets `param`, or the component as a
  // Ref<UiComponent>. Takes the place of an earlier one.
  static void SetDrop(UiComponent& component, Payload param = {});
};

}  // namespace velomir
