#include "reserve/ui/ui_package_helper.h"

#include "framework/core/event_util.h"

namespace velomir {

bool UiPackageHelper::IsPointerOnUI() {
  std::vector<Ref<PointerTarget>> hits;
  if (const auto touch = PointerSystem::Get().GetTouch()) EventUtil::GetUIRaycaster().Pick(*touch, hits);
  return !hits.empty();
}

void UiPackageHelper::SetDrop(UiComponent& component, Payload param) {
  if (param.IsNone()) param = Ref<UiComponent>(&component);
  auto& onDrop = component.On(PointerEventType::Drop);
  onDrop.Clear();
  onDrop.Add({&component, [param](PointerEvent& event) {
                const auto* dropped = dynamic_cast<UiObject*>(event.dragged.Get());
                if (!dropped || !dropped->data.Is<EventObjWithParam>()) return;
                dropped->data.Get<EventObjWithParam>()->action(param);
              }});
}

}  // namespace velomir
