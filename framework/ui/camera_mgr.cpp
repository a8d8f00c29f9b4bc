#include "framework/ui/camera_mgr.h"

#include <algorithm>

#include "engine/frame/engine.h"
#include "engine/input/pointer_system.h"
#include "engine/scene/scene_tweens.h"
#include "engine/scene/world.h"
#include "framework/core/app_obj_const.h"
#include "framework/ui/screen_const.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

constexpr Vec3 kMainCameraPos{100, 100, 0}, kUICameraPos{10000, 10000, 0};
constexpr int kDefaultLayer = 0;

// Taller displays see the design's full width and more height, wider ones the full height and more width.
float FittingSize() {
  const float taller = ScreenConst::CurrAspectRatio() / ScreenConst::StandardAspectRatio;
  return std::max(1.f, taller) * ScreenConst::OrthographicSize_1280H;
}

}  // namespace

void CameraMgr::Init() {
  SceneObject* root = SceneObject::Create(AppObjConst::CameraGoName);
  PersistUtil::SetDontDestroyOnLoad(*root);
  AppObjConst::Get().CameraGo = root;
  mainCamera = &CreateCamera("MainCamera", kMainCameraPos, kDefaultLayer);
  mainCameraGo = &mainCamera->GetObject();
  mainCameraGo->tag = "MainCamera";
  Fit();
  Engine::Get().onFrame.Add({this, &CameraMgr::Fit});
  PointerSystem::Get().AddPicker(&World::Get());
}

void CameraMgr::Dispose() {
  BaseMgr::Dispose();
  if (auto& root = AppObjConst::Get().CameraGo) root->Destroy();
}

Camera& CameraMgr::CreateCamera(const char* name, Vec3 position, int layer) {
  SceneObject* place = SceneObject::Create(std::string(name) + "Pos", AppObjConst::Get().CameraGo.Get());
  place->SetLocalPosition(position);
  Camera& camera = SceneObject::Create(name, place)->Add<Camera>();
  camera.layers = 1 << layer;
  camera.halfHeight = FittingSize();
  return camera;
}

void CameraMgr::CreateUICamera() {
  if (uiCamera) return;
  uiCamera = &CreateCamera("UICamera", kUICameraPos, UILayer);
  uiCamera->clearsDisplay = false;
}

void CameraMgr::Fit() {
  if (std::exchange(fittedTo_, Display::GetSize()) == Display::GetSize()) return;
  for (const auto& camera : {mainCamera, uiCamera}) {
    if (camera) camera->halfHeight = FittingSize();
  }
}

Vec2 CameraMgr::WorldPosToUIPos(Vec3 worldPos) const {
  return UIMgr::Instance()->GetStage().FromDisplay(mainCamera->WorldToDisplay(worldPos));
}

Vec3 CameraMgr::UIPosToWorldPos(Vec2 uiPos) const {
  return mainCamera->DisplayToWorld(UIMgr::Instance()->GetStage().ToDisplay(uiPos));
}

void CameraMgr::ShakeGamePlayCamera() {
  if (std::exchange(isInGamePlayShake_, true)) return;
  Shake(*mainCameraGo, 1, {0.2f, 0.2f, 0}, 100)->OnComplete({this, &CameraMgr::OnShakeEnd});
}

void CameraMgr::PanningFarGamePlayCamera() {
  mainCamera->halfHeight = FittingSize();
}

void CameraMgr::PanningNearGamePlayCamera() {
  Camera* camera = mainCamera.Get();
  Tween::To(camera, camera->halfHeight, FittingSize(), 0.8f, [camera](float size) {
    camera->halfHeight = size;
  })->SetEase(Ease::SineIn);
}

}  // namespace velomir
