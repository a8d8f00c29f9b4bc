#pragma once

#include "engine/scene/camera.h"
#include "engine/scene/object.h"
#include "framework/core/singleton.h"

namespace velomir {

// The camera of the game world, and the ways between the world, the display and the designed screens.
class CameraMgr : public BaseMgr<CameraMgr> {
 public:
  Ref<SceneObject> mainCameraGo;
  Ref<Camera> mainCamera;

  void Init() override;
  void Dispose() override;

  // Points of the display are pixels, y down; those of screens are the design's.
  Vec3 ScreenPosToWorldPos(Vec2 screenPos) const { return mainCamera->DisplayToWorld(screenPos); }
  Vec2 WorldPosToUIPos(Vec3 worldPos) const;
  Vec3 UIPosToWorldPos(Vec2 uiPos) const;
  static Vec2 GetCameraScreenHalfSize(const Camera& camera) { return camera.GetHalfSize(); }

  // Trembles for a second and ends where it was. Does nothing while it trembles already.
  void ShakeGamePlayCamera();
  void PanningFarGamePlayCamera();
  void PanningNearGamePlayCamera();

 private:
  void CreateMainCamera();
  void Fit();
  void OnShakeEnd() { isInGamePlayShake_ = false; }

  Vec2 fittedTo_;  // the size of the display
  bool isInGamePlayShake_ = false;
};

}  // namespace velomir
