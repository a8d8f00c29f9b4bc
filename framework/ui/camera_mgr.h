#pragma once

#include "engine/scene/camera.h"
#include "engine/scene/object.h"
#include "framework/core/singleton.h"

namespace velomir {

struct CameraConst {
  // Higher ones draw over lower ones.
  static constexpr int MainDepth = 0, UICameraDepth = 10;
  // So far apart that neither sees what stands before the other.
  static constexpr Vec3 MainCameraPos{100, 100, 0}, UICameraPos{10000, 10000, 0};
};

// The cameras of the game world, and the ways between the world, the display and the designed screens.
class CameraMgr : public BaseMgr<CameraMgr> {
 public:
  Ref<SceneObject> mainCameraGo;
  Ref<Camera> mainCamera;
  Ref<Camera> uiCamera;
  Ref<Camera> otherCamera;

  void Init() override;
  void Dispose() override;
  // A second camera, for the layer "UI", which is drawn over everything else of the world.
  void CreateUICamera();
  // One more eye on what the main camera sees: from another place, turned by so many degrees about each axis,
  // and with perspective, so that it sees more the farther its z is from the world.
  Camera& CreateOtherCamera(Vec3 position, Vec3 rotation);

  // Points of the display are pixels, y down; those of screens are the design's.
  Vec3 ScreenPosToWorldPos(Vec2 screenPos) const { return mainCamera->DisplayToWorld(screenPos); }
  Vec2 ScreenPosToWorldPosV2(Vec2 screenPos) const { return ScreenPosToWorldPos(screenPos).XY(); }
  Vec2 WorldPosToUIPos(Vec3 worldPos) const;
  Vec3 UIPosToWorldPos(Vec2 uiPos) const;
  // Where the second camera sees a place: (0, 0) is the lower left corner of the display, (1, 1) the upper
  // right.
  Vec2 UIPosToViewportPoint(Vec3 pos) const;
  static Vec2 GetCameraScreenHalfSize(const Camera& camera) { return camera.GetHalfSize(); }

  // Whether the objects of the world can be touched. Screens ask the UIMgr, which counts them.
  void SetWorldRaycasterEnabled(bool enabled);

  // Trembles for a second and ends where it was. Does nothing while it trembles already.
  void ShakeGamePlayCamera();
  void PanningFarGamePlayCamera();
  void PanningNearGamePlayCamera();

 private:
  static Camera& CreateCamera(const char* name, Vec3 position, int layer, bool isOrthographic = true);
  float GetAdaptedSize() const;
  void OnShakeEnd() { isInGamePlayShake_ = false; }

  bool isInGamePlayShake_ = false;
};

}  // namespace velomir
