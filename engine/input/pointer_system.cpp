#include "engine/input/pointer_system.h"

#include <algorithm>

#include "engine/base/guard.h"
#include "engine/draw/display.h"
#include "engine/time/time.h"

namespace velomir {
namespace {

bool IsPartOf(Ref<PointerTarget> part, const Ref<PointerTarget>& whole) {
  for (; part; part = part->GetPointerParent()) {
    if (part == whole) return true;
  }
  return false;
}

bool IsIn(const std::vector<Ref<PointerTarget>>& hits, const Ref<PointerTarget>& target) {
  return target && std::ranges::any_of(hits, [&](const auto& hit) { return IsPartOf(hit, target); });
}

bool IsMeantItself(const Ref<PointerTarget>& target) {
  return target && target->GetTouchPoint();
}

void Tell(const Ref<PointerTarget>& target, PointerEvent event) {
  if (target) Guarded("Pointer", [&] { target->OnPointer(event); });
}

}  // namespace

void PointerSystem::AddPicker(PointerPicker* picker) {
  // The world is added anew with every restart.
  std::erase_if(pickers_, [&](const auto& known) { return !known || known == picker; });
  pickers_.push_back(picker);
}

std::optional<Vec2> PointerSystem::GetTouch() const {
  for (const auto& [id, pointer] : pointers_) {
    if (pointer.isDown) return pointer.position;
  }
  return {};
}

std::vector<Ref<PointerTarget>> PointerSystem::PickAll(Vec2 position) const {
  std::vector<Ref<PointerTarget>> hits;
  for (const auto& picker : pickers_) {
    if (picker && picker->isPickingEnabled) picker->Pick(position, hits);
  }
  return hits;
}

Ref<PointerTarget> PointerSystem::Bubble(Ref<PointerTarget> target, PointerEvent& event) {
  while (target) {
    // A handler may destroy its target: the parent is asked for first.
    const Ref<PointerTarget> parent = target->GetPointerParent();
    bool isTaken = false;
    Guarded("Pointer", [&] { isTaken = target->OnPointer(event); });
    if (isTaken) return target;
    target = parent;
  }
  return {};
}

Ref<PointerTarget> PointerSystem::Send(const std::vector<Ref<PointerTarget>>& hits, PointerEvent& event) {
  for (const auto& hit : hits) {
    if (const auto taker = Bubble(hit, event)) return taker;
  }
  return {};
}

Ref<PointerTarget> PointerSystem::PassOn(PointerEvent event, const PointerTarget* above) {
  const auto hits = PickAll(event.position);
  bool isBeneath = false;
  for (const auto& hit : hits) {
    if (const auto taker = isBeneath && hit ? Bubble(hit, event) : nullptr) return taker;
    if (hit == above) isBeneath = true;
  }
  return {};
}

PointerEvent PointerSystem::MakeEvent(PointerEventType type, int id, const Pointer& pointer) const {
  PointerEvent event;
  event.type = type;
  event.position = pointer.position;
  event.pressedAt = pointer.pressedAt;
  event.pointer = id;
  event.clickCount = pointer.clickCount;
  event.pressed = pointer.pressed;
  event.dragged = pointer.dragged;
  return event;
}

void PointerSystem::Hover(int id, Pointer& pointer, const std::vector<Ref<PointerTarget>>& hits) {
  const Ref<PointerTarget> front = hits.empty() ? Ref<PointerTarget>() : hits.front();
  if (front == pointer.hovered) return;
  const Ref<PointerTarget> left = std::exchange(pointer.hovered, front);
  Tell(left, MakeEvent(PointerEventType::Exit, id, pointer));
  Tell(front, MakeEvent(PointerEventType::Enter, id, pointer));
}

// Who has clicked something and taps at once, in the same place or with the other thumb, hasn't seen yet what
// came of it: they mean neither what has come since, nor what lay beneath something that has gone.
bool PointerSystem::IsRash(const std::vector<Ref<PointerTarget>>& hits, const Pointer* again) const {
  const bool isMeantItself = !hits.empty() && IsMeantItself(hits.front());
  return std::ranges::any_of(pointers_, [&](const auto& entry) {
    const Pointer& last = entry.second;
    if (IsIn(hits, last.clicked)) return false;
    if (&last == again) return last.wasMeantItself || isMeantItself;
    const bool isAtOnce = Time::Get().realNow - last.clickedAt < kReactionTime;
    return isAtOnce && last.wasMeantItself && (isMeantItself || !last.clicked);
  });
}

void PointerSystem::Press(int id, Vec2 position) {
  if (!isEnabled) return;
  Pointer& pointer = pointers_[id];
  Cancel(id, pointer);  // its release went to another window
  const double now = Time::Get().realNow;
  const bool isAgain = now - pointer.clickedAt < kDoubleClickTime &&
                       (position - pointer.pressedAt).Length() < kDoubleClickDistance * Display::GetScale();
  pointer.clickCount = isAgain ? pointer.clickCount + 1 : 1;
  pointer.isDown = true;
  pointer.isDragging = pointer.isClickOff = pointer.wasLongPressed = false;
  pointer.position = pointer.pressedAt = lastPress_ = position;
  pointer.pressedSince = now;
  const auto hits = PickAll(position);
  Hover(id, pointer, hits);
  const auto isAlone = [](const auto& entry) { return entry.second.dragged && entry.second.isAlone; };
  if (std::ranges::any_of(pointers_, isAlone) || IsRash(hits, isAgain ? &pointer : nullptr)) return;
  PointerEvent event = MakeEvent(PointerEventType::Down, id, pointer);
  pointer.pressed = Send(hits, event);
}

void PointerSystem::Move(int id, Vec2 position) {
  Pointer& pointer = pointers_[id];
  const Vec2 moved = position - pointer.position;
  pointer.position = position;
  if (!isEnabled) return;
  Hover(id, pointer, PickAll(position));
  if (!pointer.isDown) return;
  if (!pointer.isDragging && (position - pointer.pressedAt).Length() >= kDragDistance * Display::GetScale()) {
    pointer.isDragging = true;
    PointerEvent begin = MakeEvent(PointerEventType::BeginDrag, id, pointer);
    pointer.dragged = Bubble(pointer.pressed, begin);
    pointer.isClickOff = begin.isClickOff;
    pointer.isAlone = begin.isAlone;
    for (auto& [other, touch] : pointers_) {
      if (other != id && pointer.isAlone) Cancel(other, touch);
    }
  }
  PointerEvent drag = MakeEvent(PointerEventType::Drag, id, pointer);
  drag.moved = moved;
  Tell(pointer.dragged, drag);
}

void PointerSystem::Release(int id, Vec2 position) {
  Pointer& pointer = pointers_[id];
  if (!pointer.isDown) return;
  pointer.position = position;
  pointer.isDown = false;
  const auto hits = PickAll(position);
  Tell(pointer.pressed, MakeEvent(PointerEventType::Up, id, pointer));
  // A click is a press and a release on the same thing.
  bool isStillThere = IsIn(hits, pointer.pressed);
  if (!isStillThere && pointer.pressed && !pointer.isDragging) {
    const auto movedTo = pointer.pressed->GetTouchPoint();
    isStillThere = movedTo && IsIn(PickAll(*movedTo), pointer.pressed);
  }
  if (isStillThere && isEnabled && !pointer.isClickOff) {
    pointer.clickedAt = Time::Get().realNow;
    pointer.clicked = pointer.pressed;
    pointer.wasMeantItself = IsMeantItself(pointer.pressed);
    PointerEvent click = MakeEvent(PointerEventType::Click, id, pointer);
    Bubble(pointer.pressed, click);
  }
  if (pointer.dragged) {
    Tell(pointer.dragged, MakeEvent(PointerEventType::EndDrag, id, pointer));
    PointerEvent drop = MakeEvent(PointerEventType::Drop, id, pointer);
    const auto isBeneath = [&](const auto& hit) { return hit && !IsPartOf(hit, pointer.dragged); };
    const auto beneath = std::ranges::find_if(hits, isBeneath);
    if (beneath != hits.end()) Bubble(*beneath, drop);
  }
  pointer.pressed = pointer.dragged = nullptr;
}

void PointerSystem::CancelAll() {
  for (auto& [id, pointer] : pointers_) Cancel(id, pointer);
}

void PointerSystem::Cancel(int id, Pointer& pointer) {
  if (!pointer.isDown) return;
  pointer.isDown = false;
  Tell(pointer.pressed, MakeEvent(PointerEventType::Up, id, pointer));
  Tell(pointer.dragged, MakeEvent(PointerEventType::EndDrag, id, pointer));
  pointer.pressed = pointer.dragged = nullptr;
}

void PointerSystem::Scroll(Vec2 position, Vec2 steps) {
  if (!isEnabled) return;
  PointerEvent event;
  event.type = PointerEventType::Scroll;
  event.position = position;
  event.moved = steps;
  Send(PickAll(position), event);
}

void PointerSystem::Step() {
  for (auto& [id, pointer] : pointers_) {
    const bool isHeld = pointer.isDown && !pointer.isDragging && !pointer.wasLongPressed;
    if (!isHeld || Time::Get().realNow - pointer.pressedSince < kLongPressTime) continue;
    pointer.wasLongPressed = true;
    PointerEvent event = MakeEvent(PointerEventType::LongPress, id, pointer);
    Bubble(pointer.pressed, event);
  }
}

}  // namespace velomir
