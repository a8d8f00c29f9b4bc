#pragma once

#include <vector>

#include "engine/scene/component.h"

namespace velomir {

// An eye on the world, which is flat. Its object's place is the middle of the display.
class Camera : public Component {
 public:
  float halfHeight = 6.4f;  // world units from the middle to the upper edge
  int depth = 0;            // higher ones draw over lower ones
  int layers = ~0;          // bit mask of the object layers that it sees
  Color background = Color::Rgb(0x000000);
  bool clearsDisplay = true;

  // The camera on the object tagged "MainCamera", or none.
  static Camera* Main();
  // The live ones, in the order they draw in.
  static const std::vector<Camera*>& All();

  // From world units, y up, to pixels of the display, y down.
  Affine GetWorldToDisplay() const;
  Vec2 WorldToDisplay(Vec3 point) const { return GetWorldToDisplay()(point.XY()); }
  Vec3 DisplayToWorld(Vec2 point) const;
  Vec2 GetHalfSize() const;

  void OnEnabled() override;
  void OnDisabled() override;
  ~Camera() override;
};

}  // namespace velomir
