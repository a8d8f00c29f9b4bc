#include "reserve/ui/event_listener.h"

#include "engine/input/pointer_system.h"
#include "engine/scene/renderers.h"
#include "engine/time/time.h"

namespace velomir {

EventListener& EventListener::GetForm2D(SceneObject& object, bool isAutoCreateCollider) {
  if (isAutoCreateCollider && !object.Get<BoxCollider>()) {
    const auto* sprite = object.Get<SpriteRenderer>();
    object.Add<BoxCollider>(sprite ? sprite->GetSize() : BoxCollider().size);
  }
  return object.GetOrAdd<EventListener>();
}

const EventListener::OnEvent* EventListener::Find(PointerEventType type) const {
  using enum PointerEventType;
  switch (type) {
    case Enter:
      return &onPointerEnter;
    case Exit:
      return &onPointerExit;
    case Down:
      return &onClickDown;
    case Up:
      return &onClickUp;
    case BeginDrag:
      return &onBeginDrag;
    case Drag:
      return &onDrag;
    case EndDrag:
      return &onEndDrag;
    case Drop:
      return &onDrop;
    case Scroll:
      return &onScroll;
    case Click:
    case LongPress:
      break;
  }
  return nullptr;
}

bool EventListener::OnPointer(PointerEvent& event) {
  using enum PointerEventType;
  const Ref<EventListener> self = this;
  const OnEvent* callback = Find(event.type);
  if (callback) (*callback)(event);
  if (!self) return true;
  if (event.type == Down) {
    isPointerDown_ = true;
    isLongPressTriggered_ = false;
    pointerDownTime_ = Time::Get().now;
  } else if (event.type == Exit) {
    isPointerDown_ = isLongPressTriggered_ = false;
  } else if (event.type == Up) {
    isPointerDown_ = false;
    if (isLongPressTriggered_) onLongPressUp(event);
  } else if (event.type == Click) {
    OnClicked(event);
  }
  // Who takes the press gets what follows it. A drop or the wheel may be meant for somebody else.
  return event.type == Down || event.type == Click || (callback && *callback);
}

void EventListener::OnClicked(PointerEvent& event) {
  const Ref<EventListener> self = this;
  if (event.clickCount == 2) onDblClick(event);
  if (self && !(onLongPress && isLongPressTriggered_)) onClick(event);
}

void EventListener::OnUpdate() {
  if (!isPointerDown_ || isLongPressTriggered_ || Time::Get().now - pointerDownTime_ < longPressDuration)
    return;
  isLongPressTriggered_ = true;
  onLongPress(GetObject());
}

bool EventPenetrater::OnPointer(PointerEvent& event) {
  using enum PointerEventType;
  if (event.type == Enter || event.type == Exit || event.type == LongPress || event.type == Drop)
    return false;
  if (event.type == Up || event.type == BeginDrag || event.type == Drag || event.type == EndDrag) {
    // Wherever the finger is now.
    if (pressed_) pressed_->OnPointer(event);
    return true;
  }
  const Ref<PointerTarget> taker = PointerSystem::Get().PassOn(event, &GetObject());
  if (event.type == Down) pressed_ = taker;
  return true;
}

}  // namespace velomir
