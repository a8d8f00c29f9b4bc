#pragma once

#include <map>

#include "engine/base/payload.h"
#include "framework/core/module.h"

namespace velomir {

class AssetLoader;

// One of the few places that the game can be in. No scene file stands behind it.
class BaseScene : public Module {
 public:
  virtual int SceneIdx() const = 0;
  virtual int PreLoadId() const { return 0; }  // its group in the load pipeline
  virtual AssetLoader* GetLoader() = 0;
  virtual void OnEnter() {}
  virtual void OnLeave() {}
  virtual void OnSwitchSceneComplete(const Payload&) {}
  virtual void Dispose() {}

  void Enter();
  void Leave() { OnLeave(); }
  void SwitchSceneComplete(const Payload& args) { OnSwitchSceneComplete(args); }
  void HideLoadingUI(bool isDelay);
};

class SceneMgr : public BaseMgr<SceneMgr> {
 public:
  static constexpr int DefaultMainSceneIdx = 0;

  // The first scene of an index stays.
  void AddScene(Owned<BaseScene> scene);
  // Enters the main scene on the first start.
  void InitialMain(const Payload& args);
  void SwitchScene(int sceneIdx, const Payload& args);

  BaseScene* GetCurrScene() const { return currScene_.Get(); }
  int GetCurrSceneIdx() const { return currScene_->SceneIdx(); }
  bool IsInThisScene(int sceneIdx) const { return currScene_ && currScene_->SceneIdx() == sceneIdx; }
  AssetLoader* GetCurrLoader() const { return currScene_->GetLoader(); }

  void Dispose() override;

 private:
  BaseScene* GetScene(int sceneIdx) const;
  bool SetCurrScene(BaseScene* scene);

  std::map<int, Owned<BaseScene>> sceneDict_;
  Ref<BaseScene> currScene_;
};

}  // namespace velomir
