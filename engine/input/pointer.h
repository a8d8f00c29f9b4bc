#pragma once

#include <optional>
#include <vector>

#include "engine/base/math.h"
#include "engine/base/ref.h"

namespace velomir {

enum class PointerEventType {
  Enter,
  Exit,
  Down,
  Up,
  Click,
  LongPress,
  BeginDrag,
  Drag,
  EndDrag,
  Drop,
  Scroll
};

class PointerTarget;

struct PointerEvent {
  PointerEventType type = PointerEventType::Down;
  Vec2 position;  // pixels of the display, y down
  Vec2 pressedAt;
  Vec2 moved;  // since the event before; for Scroll the wheel's steps
  int pointer = 0;
  int clickCount = 1;
  Ref<PointerTarget> pressed;  // what got Down
  Ref<PointerTarget> dragged;  // what is being dragged; for Drop the thing that is dropped
  // Set by whoever takes BeginDrag and wants no click when the pointer is released, as a scrolled list does.
  bool isClickOff = false;
  // Set by whoever takes BeginDrag and wants no other finger to press anything meanwhile: a palm rests there.
  bool isAlone = false;
};

// Whatever can be touched: objects of the world and parts of screens.
class PointerTarget : public Tracked {
 public:
  // Called for the front-most target under the pointer. False means "not for me": the event goes on to the
  // target's parents, and a Down that nobody takes to the next one beneath.
  virtual bool OnPointer(PointerEvent& event) = 0;
  virtual Ref<PointerTarget> GetPointerParent() const { return {}; }
  // Where it can be found now, if a finger means this very thing, as it does a button: it clicks what it has
  // pressed though that has moved on, and nothing that has taken its place since. None if it means whatever
  // lies under it, as with cards.
  virtual std::optional<Vec2> GetTouchPoint() const { return {}; }
};

// A tree that knows what lies under a point. The screens' stage is asked before the world.
class PointerPicker : public Tracked {
 public:
  // Switched off, nothing of it can be touched.
  bool isPickingEnabled = true;
  // Adds the touchable targets under a display point, front-most first.
  virtual void Pick(Vec2 point, std::vector<Ref<PointerTarget>>& hits) = 0;
};

}  // namespace velomir
