#pragma once

#include "engine/scene/camera.h"
#include "framework/ui/screen_const.h"

namespace velomir {

// Fits its camera to the display. Taller ones see the design's full width and more height, wider ones the
// full height and more width.
class CameraAdaptive : public Component {
 public:
  bool isOrthographic = true;  // or else it sees more the farther it stands from the world
  float orthographicSize = ScreenConst::OrthographicSize_1280H;  // half the height that the design takes

  explicit CameraAdaptive(bool isOrthographic = true) : isOrthographic(isOrthographic) {}

  // Once; between changes of the display others may move the camera nearer.
  void DoAdaptive();
  float GetAdaptedSize() const;
  static float Get3DFOV();  // degrees that are seen from the lower edge to the upper

  void OnCreated() override { DoAdaptive(); }
  void OnUpdate() override;

 private:
  Vec2 fittedTo_;
};

// Moves its camera so far away that so many units of the world's width are seen.
class Camera2DBGAdaptive : public Component {
 public:
  float devWidth = 6.4f;
  void OnStart() override;
};

// Puts its picture before the main camera, as large as the display and behind all others.
class SpriteFullAdaptive : public Component {
 public:
  void OnCreated() override { DoAdaptive(); }
  void DoAdaptive();
};

}  // namespace velomir
