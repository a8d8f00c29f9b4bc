#include "framework/core/scene_mgr.h"

#include "framework/core/app.h"
#include "framework/res/scene_switch_mgr.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {

void BaseScene::Enter() {
  App::DisplayLoadingUI();
  OnEnter();
}

void BaseScene::HideLoadingUI(bool isDelay) {
  App::HideLoadingUI(isDelay);
}

void SceneMgr::AddScene(Owned<BaseScene> scene) {
  const int sceneIdx = scene->SceneIdx();
  sceneDict_.try_emplace(sceneIdx, std::move(scene));
}

BaseScene* SceneMgr::GetScene(int sceneIdx) const {
  const auto found = sceneDict_.find(sceneIdx);
  if (found != sceneDict_.end()) return found->second.get();
  LogUtil::LogError("[SceneMgr]No Have This Scene: {}", sceneIdx);
  return nullptr;
}

bool SceneMgr::SetCurrScene(BaseScene* scene) {
  if (!scene || currScene_ == scene) {
    LogUtil::LogError("[SceneMgr]Set Scene Failed: {}", scene ? "Switch Repetitive Scene" : "Scene Is Null");
    return false;
  }
  if (currScene_) currScene_->Leave();
  currScene_ = scene;
  scene->Enter();
  return true;
}

void SceneMgr::InitialMain(const Payload& args) {
  if (sceneDict_.empty()) return;
  LogUtil::Log("[SceneMgr]Start To Init Main Scene {} Idx", DefaultMainSceneIdx);
  if (!SetCurrScene(GetScene(DefaultMainSceneIdx))) return;
  SceneSwitchMgr::Instance()->SwitchInitialScene({currScene_.Get(), &BaseScene::SwitchSceneComplete}, args);
}

void SceneMgr::SwitchScene(int sceneIdx, const Payload& args) {
  LogUtil::Log("[SceneMgr]Switch Scene To {} Idx", sceneIdx);
  if (!SetCurrScene(GetScene(sceneIdx))) return;
  UIMgr::Instance()->SwitchSceneCloseAllUI();
  SceneSwitchMgr::Instance()->SwitchScene({currScene_.Get(), &BaseScene::SwitchSceneComplete}, args);
}

void SceneMgr::Dispose() {
  BaseMgr::Dispose();
  for (auto& [index, scene] : sceneDict_) scene->Dispose();
  sceneDict_.clear();
}

}  // namespace velomir
