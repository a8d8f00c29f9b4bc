#pragma once

#include "engine/scene/object.h"
#include "engine/scene/renderers.h"

namespace velomir {

// Covers the picture of its object with a colour in its own shape, as far as the phase says: 0 is not at all,
// 1 is wholly. Nothing is seen of a change before it is applied.
class MPBFillColor : public Component {
 public:
  Color color;
  float phase = 0;

  void SetProperty(Color newColor) { color = newColor; }
  void SetProperty(float newPhase) { phase = newPhase; }
  void SetProperty(Color newColor, float newPhase) { SetProperty(newColor), SetProperty(newPhase); }
  void ApplyPropertyBlock() {
    if (auto* sprite = GetObject().Get<SpriteRenderer>()) sprite->fill = {color.r, color.g, color.b, phase};
  }
  template<class... Values>
  void ApplyPropertyBlock(Values... values) {
    SetProperty(values...);
    ApplyPropertyBlock();
  }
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
    if (sprite) spriteHalfSize = sprite->GetSize() * (0.5f / kPixelsPerUnit);
  }
  void ClearFloorHeight() { m_floorHeight = 0; }
};
using Tan30SortingOrder2D = PosSortingOrder2D;

}  // namespace velomir
