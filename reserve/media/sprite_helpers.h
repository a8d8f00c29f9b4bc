#pragma once

#include "engine/base/log.h"
#include "engine/scene/object.h"
#include "engine/scene/renderers.h"

namespace velomir {

// Covers the picture of its object with a colour in its own shape, as far as the phase says: 0 is not at all,
// 1 is wholly. Nothing is seen of a change before it is applied.
class MPBFillColor : public Component {
 public:
  // What its template brings; applied by `ApplyComponentPropertyBlock`.
  Color color;
  float phase = 0;

  void SetProperty(Color newColor) { block_ = {newColor.r, newColor.g, newColor.b, block_.a}; }
  void SetProperty(float newPhase) { block_.a = newPhase; }
  void SetProperty(Color newColor, float newPhase) { SetProperty(newColor), SetProperty(newPhase); }
  void ApplyPropertyBlock() {
    if (auto* sprite = GetObject().Get<SpriteRenderer>()) sprite->fill = block_;
  }
  void ApplyComponentPropertyBlock() { ApplyPropertyBlock(color, phase); }
  template<class... Values>
  void ApplyPropertyBlock(Values... values) {
    SetProperty(values...);
    ApplyPropertyBlock();
  }

 private:
  Color block_{1, 1, 1, 0};
};

// What code that sorts pictures by how far down they stand has to know of one. It measures, and sorts
// nothing.
class PosSortingOrder2D : public Component {
 public:
  static constexpr int BasicsSortingNumer = 100;
  float m_floorHeight = 0;  // of the line that it stands on, from its lower edge
  Vec2 spriteHalfSize;      // world units

  void OnStart() override {
    const auto* sprite = GetObject().Get<SpriteRenderer>();
    if (!sprite) return;
    spriteHalfSize = sprite->GetSize() * (0.5f / kPixelsPerUnit);
    for (const SceneObject* object = &GetObject(); object; object = object->GetParent()) {
      spriteHalfSize.x *= object->GetLocalScale().x;
      spriteHalfSize.y *= object->GetLocalScale().y;
    }
  }
  void ClearFloorHeight() {
    m_floorHeight = 0;
    LogUtil::Log("ClearFloorHeight");
  }
  void DebugSortingOrder() { LogUtil::Log("DebugSortingOrder"); }
};
using Tan30SortingOrder2D = PosSortingOrder2D;

}  // namespace velomir
