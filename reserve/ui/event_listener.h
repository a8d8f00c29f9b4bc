#pragma once

#include "engine/base/callback.h"
#include "engine/draw/display_event.h"
#include "engine/scene/object.h"
#include "engine/scene/renderers.h"

namespace velomir {

// The handlers of input.
using VoidDataDelegate = Callback<PointerEvent&>;
using VoidGameObjectDelegate = Callback<SceneObject&>;

// What fingers do to an object of the world, for callbacks. An object that is pressed is selected until
// something else is; Enter submits it.
class PointerListener : public Component {
 public:
  VoidDataDelegate onPointerEnter, onPointerExit, onClickDown, onClickUp;
  // With the press: a drag may follow.
  VoidDataDelegate onInitializePotentialDrag;
  VoidDataDelegate onBeginDrag, onDrag, onEndDrag, onDrop, onScroll;
  VoidGameObjectDelegate onSelect, onUpdateSelect, onDeselect, onSubmit;
  // The click that ends a long press is none, if somebody listens to long presses.
  VoidDataDelegate onClick;
  VoidDataDelegate onDblClick;  // before the `onClick` of the second click
  VoidGameObjectDelegate onLongPress;
  VoidDataDelegate onLongPressUp;
  float longPressDuration = 1;  // game seconds

  PointerListener() = default;
  PointerListener(const PointerListener&) = delete;
  void ClearAllEvent();
  // One of its own, made when it is first asked for, beside any that the object has. Flat boxes serve both
  // ways of looking at it.
  BoxCollider& GetBoxCollider2D() {
    if (!boxCollider_) boxCollider_ = &AddCollider(GetObject());
    return *boxCollider_;
  }
  BoxCollider& GetBoxCollider() { return GetBoxCollider2D(); }

  bool OnPointer(PointerEvent& event) override;
  void OnStart() override;
  void OnUpdate() override;

 protected:
  // Whether it is a listener for such events at all.
  virtual bool Hears(PointerEventType) const { return true; }
  // As large as its picture.
  static BoxCollider& AddCollider(SceneObject& object) {
    const auto* sprite = object.Get<SpriteRenderer>();
    return object.Add<BoxCollider>(sprite ? sprite->GetSize() : BoxCollider().size);
  }

 private:
  const VoidDataDelegate* Find(PointerEventType type) const;
  void OnClicked(PointerEvent& event);
  void OnKey(const DisplayEvent& event);
  bool IsSelected() const;
  static void Select(PointerListener* listener);

  Ref<BoxCollider> boxCollider_;
  bool isPointerDown_ = false;
  bool isLongPressTriggered_ = false;
  double pointerDownTime_ = 0;
};

// The object's own one, made when it has none. It needs a collider to be touched, and can be given one.
//   ClickListener::GetForm2D(card).onClick = {this, &Table::OnCardClick};
template<class T>
struct ListenerOf : PointerListener {
  static T& Get(SceneObject& object) { return object.GetComponentOrAdd<T>(); }
  static T& GetForm2D(SceneObject& object, bool isAutoCreateCollider = true) {
    if (isAutoCreateCollider && !object.Get<BoxCollider>()) AddCollider(object);
    return Get(object);
  }
  static T& GetForm3D(SceneObject& object, bool isAutoCreateCollider = true) {
    return GetForm2D(object, isAutoCreateCollider);
  }
};

class EventListener : public ListenerOf<EventListener> {};

// Of presses and clicks only.
class ClickListener : public ListenerOf<ClickListener> {
 public:
  void InvokeOnClick(PointerEvent& event) { onClick(event); }

 private:
  bool Hears(PointerEventType type) const override;
};

// Of presses, clicks and drags, but not of fingers that pass by.
class DragListener : public ListenerOf<DragListener> {
  bool Hears(PointerEventType type) const override;
};

bool IsClickEvent(PointerEventType type);  // a press, its release or a click
bool IsDragEvent(PointerEventType type);
// A drag begins at what has taken the press.
inline bool StartsDrag(PointerEventType type) {
  return type == PointerEventType::Down;
}

// Lets an object be touched in place of another one.
template<class Listener>
class ConnectorTo : public Component {
 public:
  Ref<Listener> listener;
  bool OnPointer(PointerEvent& event) override {
    if (!listener) return false;
    constexpr bool kIsForDrags = std::is_same_v<Listener, DragListener>;
    if (kIsForDrags && !IsDragEvent(event.type)) return StartsDrag(event.type);
    return listener->OnPointer(event);
  }
};
using EventConnector = ConnectorTo<EventListener>;
using ClickConnector = ConnectorTo<ClickListener>;
using DragConnector = ConnectorTo<DragListener>;

// Lets what lies beneath an object have its touches.
class EventPenetrater : public Component {
 public:
  // Only the nearest thing, or else everything.
  bool isPenetrateOnce = true;

  bool OnPointer(PointerEvent& event) override;
  template<class T>
  static void Remove(SceneObject& object) {
    object.Remove(object.Get<T>());
  }

 protected:
  virtual bool PassesOn(PointerEventType type) const;

 private:
  Ref<PointerTarget> pressed_;
};

class ClickPenetrater : public EventPenetrater {
  bool PassesOn(PointerEventType type) const override { return IsClickEvent(type); }
};
class DragPenetrater : public EventPenetrater {
  bool PassesOn(PointerEventType type) const override {
    return IsDragEvent(type) || type == PointerEventType::Scroll;
  }
};

}  // namespace velomir
