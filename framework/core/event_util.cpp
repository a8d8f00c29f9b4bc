#include "framework/core/event_util.h"

#include "engine/base/guard.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

void Penetrate(PointerEvent event, const PointerTarget* receiver, bool isOnce,
               Ref<PointerTarget> PointerEvent::*role) {
  for (const auto& target : EventUtil::GetPosRaycastResults(event.position)) {
    if (!target || target == receiver) continue;
    event.*role = target;
    Guarded("EventUtil", [&] { target->OnPointer(event); });
    if (isOnce) return;
  }
}

}  // namespace

PointerPicker& EventUtil::GetUIRaycaster() {
  return UIMgr::Instance()->GetStage();
}

void EventUtil::ExecuteClickEvent(PointerTarget& target) {
  PointerEvent event{.type = PointerEventType::Click, .pressed = &target};
  target.OnPointer(event);
}

void EventUtil::PenetrateExecuteClick(const PointerEvent& data, const PointerTarget* receiver,
                                      bool isPenetrateOnce) {
  Penetrate(data, receiver, isPenetrateOnce, &PointerEvent::pressed);
}

void EventUtil::PenetrateExecuteDrag(const PointerEvent& data, const PointerTarget* receiver,
                                     bool isPenetrateOnce) {
  Penetrate(data, receiver, isPenetrateOnce, &PointerEvent::dragged);
}

EventUtil::Target EventUtil::GetTopRaycastResult() {
  const auto touch = PointerSystem::Get().GetTouch();
  const auto hits = touch ? GetPosRaycastResults(*touch) : std::vector<Target>();
  return hits.empty() ? nullptr : hits.front();
}

}  // namespace velomir
