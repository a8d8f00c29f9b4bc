#include "reserve/ui/event_listener.h"

#include "engine/frame/engine.h"
#include "engine/input/pointer_system.h"
#include "engine/time/time.h"
#include "framework/core/event_util.h"

namespace velomir {

namespace {

struct Selected {
  Ref<PointerListener> listener;
};

}  // namespace

bool IsClickEvent(PointerEventType type) {
  using enum PointerEventType;
  return type == Down || type == Up || type == Click;
}

bool IsDragEvent(PointerEventType type) {
  using enum PointerEventType;
  return type == BeginDrag || type == Drag || type == EndDrag;
}

bool ClickListener::Hears(PointerEventType type) const {
  return IsClickEvent(type) || type == PointerEventType::Enter || type == PointerEventType::Exit;
}

bool DragListener::Hears(PointerEventType type) const {
  return IsClickEvent(type) || IsDragEvent(type) || type == PointerEventType::Drop;
}

const VoidDataDelegate* PointerListener::Find(PointerEventType type) const {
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

bool PointerListener::OnPointer(PointerEvent& event) {
  using enum PointerEventType;
  if (!Hears(event.type)) return false;
  const Ref<PointerListener> self = this;
  const VoidDataDelegate* callback = Find(event.type);
  if (callback) (*callback)(event);
  if (self && event.type == Down) onInitializePotentialDrag(event);
  if (self && event.type == Down) Select(this);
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
  const bool isDragged = event.type == BeginDrag && (onDrag || onEndDrag);
  return event.type == Down || event.type == Click || isDragged || (callback && *callback);
}

void PointerListener::OnClicked(PointerEvent& event) {
  const Ref<PointerListener> self = this;
  if (event.clickCount == 2) onDblClick(event);
  if (self && !(onLongPress && isLongPressTriggered_)) onClick(event);
}

void PointerListener::ClearAllEvent() {
  for (VoidDataDelegate* one :
       {&onPointerEnter, &onPointerExit, &onClickDown, &onClickUp, &onInitializePotentialDrag, &onBeginDrag,
        &onDrag, &onEndDrag, &onDrop, &onScroll, &onClick, &onDblClick, &onLongPressUp}) {
    *one = {};
  }
  for (VoidGameObjectDelegate* one : {&onSelect, &onUpdateSelect, &onDeselect, &onSubmit, &onLongPress})
    *one = {};
}

bool PointerListener::IsSelected() const {
  return Globals::Get<Selected>().listener == this;
}

void PointerListener::Select(PointerListener* listener) {
  auto& selected = Globals::Get<Selected>().listener;
  if (selected == listener) return;
  const Ref<PointerListener> before = std::exchange(selected, listener), now = selected;
  if (before) before->onDeselect(before->GetObject());
  if (now) now->onSelect(now->GetObject());
}

void PointerListener::OnKey(const DisplayEvent& event) {
  const bool isEnter = event.type == DisplayEvent::Type::KeyDown && event.key == Key::Enter;
  if (isEnter && !event.isRepeated && IsSelected()) onSubmit(GetObject());
}

void PointerListener::OnStart() {
  Engine::Get().onKey.Add({this, &PointerListener::OnKey});
}

void PointerListener::OnUpdate() {
  const Ref<PointerListener> self = this;
  if (IsSelected()) {
    const bool isElsewhere = PointerSystem::Get().GetTouch() && !isPointerDown_;
    isElsewhere ? Select(nullptr) : onUpdateSelect(GetObject());
  }
  if (!self) return;
  if (!isPointerDown_ || isLongPressTriggered_ || Time::Get().now - pointerDownTime_ < longPressDuration)
    return;
  isLongPressTriggered_ = true;
  onLongPress(GetObject());
}

bool EventPenetrater::PassesOn(PointerEventType type) const {
  return IsClickEvent(type) || IsDragEvent(type) || type == PointerEventType::Scroll;
}

bool EventPenetrater::OnPointer(PointerEvent& event) {
  using enum PointerEventType;
  if (!PassesOn(event.type)) return PassesOn(BeginDrag) && StartsDrag(event.type);
  if (!isPenetrateOnce) {
    const auto passOn =
        IsClickEvent(event.type) ? &EventUtil::PenetrateExecuteClick : &EventUtil::PenetrateExecuteDrag;
    passOn(event, &GetObject(), false);
    return true;
  }
  const bool isFirst = event.type == (PassesOn(Down) ? Down : BeginDrag);
  if (!isFirst && (event.type == Up || IsDragEvent(event.type))) {
    // Wherever the finger is now.
    if (pressed_) pressed_->OnPointer(event);
    return true;
  }
  const Ref<PointerTarget> taker = PointerSystem::Get().PassOn(event, &GetObject());
  if (isFirst) pressed_ = taker;
  return true;
}

}  // namespace velomir
