#pragma once

#include <vector>

#include "engine/scene/component.h"

namespace velomir {

// An orthographic eye on the world. Its object's place is the middle of the display.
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

// The display's size in pixels, for everything that fits itself to it. Without a window it can be any size.
struct DisplaySize {
  Vec2 pixels{720, 1280};
  Rect safeArea{0, 0, 720, 1280};  // without notches and rounded corners
  static DisplaySize& Get();
  void Set(Vec2 size) {
    pixels = size;
    safeArea = {0, 0, size.x, size.y};
  }
};

}  // namespace velomir
