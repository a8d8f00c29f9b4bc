#include "framework/ui/camera_mgr.h"

#include "engine/input/pointer_system.h"
#include "engine/scene/scene_tweens.h"
#include "engine/scene/world.h"
#include "framework/core/app_obj_const.h"
#include "framework/core/dispatcher.h"
#include "framework/core/event_util.h"
#include "framework/ui/camera_adaptive.h"
#include "framework/ui/layer_mask_const.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {

void CameraMgr::Init() {
  SceneObject* root = SceneObject::Create(AppObjConst::CameraGoName);
  PersistUtil::SetDontDestroyOnLoad(*root);
  AppObjConst::Get().CameraGo = root;
  mainCamera = &CreateCamera("MainCamera", CameraConst::MainCameraPos, LayerMaskConst::Default);
  mainCameraGo = &mainCamera->GetObject();
  mainCameraGo->tag = "MainCamera";
  PointerSystem::Get().AddPicker(&World::Get());
}

void CameraMgr::Dispose() {
  BaseMgr::Dispose();
  if (auto& root = AppObjConst::Get().CameraGo) root->Destroy();
}

Camera& CameraMgr::CreateCamera(const char* name, Vec3 position, int layer, bool isOrthographic) {
  SceneObject* place = SceneObject::Create(std::string(name) + "Pos", AppObjConst::Get().CameraGo.Get());
  place->SetLocalPosition(position);
  Camera& camera = SceneObject::Create(name, place)->Add<Camera>();
  camera.layers = 1 << layer;
  camera.GetObject().Add<CameraAdaptive>(isOrthographic);
  return camera;
}

void CameraMgr::CreateUICamera() {
  if (uiCamera) return;
  uiCamera = &CreateCamera("UICamera", CameraConst::UICameraPos, LayerMaskConst::UI);
  uiCamera->depth = CameraConst::UICameraDepth;
  uiCamera->clearsDisplay = false;
}

Camera& CameraMgr::CreateOtherCamera(Vec3 position, Vec3 rotation) {
  if (otherCamera) otherCamera->GetObject().GetParent()->Destroy();
  otherCamera = &CreateCamera("OtherCamera", position, LayerMaskConst::Default, false);
  otherCamera->clearsDisplay = false;
  otherCamera->GetObject().GetParent()->SetLocalRotation(rotation);
  return *otherCamera;
}

float CameraMgr::GetAdaptedSize() const {
  return mainCameraGo->Get<CameraAdaptive>()->GetAdaptedSize();
}

Vec2 CameraMgr::WorldPosToUIPos(Vec3 worldPos) const {
  return UIMgr::Instance()->GetStage().FromDisplay(mainCamera->WorldToDisplay(worldPos));
}

Vec3 CameraMgr::UIPosToWorldPos(Vec2 uiPos) const {
  return mainCamera->DisplayToWorld(UIMgr::Instance()->GetStage().ToDisplay(uiPos));
}

Vec2 CameraMgr::UIPosToViewportPoint(Vec3 pos) const {
  const Vec2 point = uiCamera->WorldToDisplay(pos), size = Display::GetSize();
  return {point.x / size.x, 1 - point.y / size.y};
}

void CameraMgr::SetWorldRaycasterEnabled(bool enabled) {
  EventUtil::Set2DRaycasterEnabled(enabled);
  Raise(AppMsg::WorldRaycast_EnableChange, enabled);
}

void CameraMgr::ShakeGamePlayCamera() {
  if (std::exchange(isInGamePlayShake_, true)) return;
  Shake(*mainCameraGo, 1, {0.2f, 0.2f, 0}, 100)->OnComplete({this, &CameraMgr::OnShakeEnd});
}

void CameraMgr::PanningFarGamePlayCamera() {
  mainCamera->halfHeight = GetAdaptedSize();
}

void CameraMgr::PanningNearGamePlayCamera() {
  Camera* camera = mainCamera.Get();
  Tween::To(camera, camera->halfHeight, GetAdaptedSize(), 0.8f, [camera](float size) {
    camera->halfHeight = size;
  })->SetEase(Ease::SineIn);
}

}  // namespace velomir
