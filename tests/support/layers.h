#pragma once

#include <vector>

#include "framework/ui/ui_mgr.h"

namespace velomir {

// All that lies on the layers: screens, their masks, and parts that were lifted out of them.
inline std::vector<const UiObject*> ListParts() {
  std::vector<const UiObject*> parts;
  for (int i = 0; i <= static_cast<int>(UILayerType::System); ++i) {
    const UiComponent& layer = UIMgr::Instance()->GetLayer(static_cast<UILayerType>(i));
    for (int k = 0; k < layer.GetPartCount(); ++k) parts.push_back(&layer.GetPart(k));
  }
  return parts;
}

// How much of it the masks leave to what is beneath them all.
inline float GetLight() {
  float light = 1;
  for (const UiObject* part : ListParts()) {
    const auto* mask = dynamic_cast<const UiGraph*>(part);
    if (mask && mask->IsShown()) light *= 1 - mask->GetColor().a * mask->GetAlpha();
  }
  return light;
}

}  // namespace velomir
