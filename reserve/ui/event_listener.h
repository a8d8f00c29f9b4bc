#pragma once

#include "engine/base/callback.h"
#include "engine/scene/object.h"

namespace velomir {

// Calls back what fingers do to an object of the world:
//   EventListener::GetForm2D(card).onClick = {this, &Table::OnCardClick};
class EventListener : public Component {
 public:
  using OnEvent = Callback<PointerEvent&>;

  OnEvent onPointerEnter, onPointerExit, onClickDown, onClickUp, onBeginDrag, onDrag, onEndDrag, onDrop,
      onScroll;
  // The click that ends a long press is none, if somebody listens to long presses.
  OnEvent onClick;
  OnEvent onDblClick;  // before the `onClick` of the second click
  Callback<SceneObject&> onLongPress;
  OnEvent onLongPressUp;
  float longPressDuration = 1;  // game seconds

  // The object's listener. It needs a collider to be touched, and can be given one as large as its picture.
  static EventListener& GetForm2D(SceneObject& object, bool isAutoCreateCollider = true);

  bool OnPointer(PointerEvent& event) override;
  void OnUpdate() override;

 private:
  const OnEvent* Find(PointerEventType type) const;
  void OnClicked(PointerEvent& event);

  bool isPointerDown_ = false;
  bool isLongPressTriggered_ = false;
  double pointerDownTime_ = 0;
};

// Lets an object be touched in place of another one.
class EventConnector : public Component {
 public:
  Ref<EventListener> listener;
  bool OnPointer(PointerEvent& event) override { return listener && listener->OnPointer(event); }
};

// Lets what lies beneath an object have its touches.
class EventPenetrater : public Component {
 public:
  bool OnPointer(PointerEvent& event) override;

 private:
  Ref<PointerTarget> pressed_;
};

}  // namespace velomir
