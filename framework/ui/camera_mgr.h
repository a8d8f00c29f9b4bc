#pragma once

#include "engine/scene/camera.h"
#include "engine/scene/object.h"
#include "framework/core/singleton.h"

namespace velomir {

// The cameras of the game world, and the ways between the world, the display and the designed screens.
class CameraMgr : public BaseMgr<CameraMgr> {
 public:
  // The layer of objects that only the second camera sees.
  static constexpr int UILayer = 5;

  Ref<SceneObject> mainCameraGo;
  Ref<Camera> mainCamera;
  Ref<Camera> uiCamera;

  void Init() override;
  void Dispose() override;
  // A second camera, for what is drawn over everything else of the world. It has a place of its own.
  void CreateUICamera();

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
  static Camera& CreateCamera(const char* name, Vec3 position, int layer);
  void Fit();
  void OnShakeEnd() { isInGamePlayShake_ = false; }

  Vec2 fittedTo_;  // the size of the display
  bool isInGamePlayShake_ = false;
};

}  // namespace velomir
