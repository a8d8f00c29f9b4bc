#pragma once

#include <string>
#include <vector>

#include "framework/core/app.h"
#include "framework/core/scene_mgr.h"
#include "framework/res/asset_loader.h"

namespace velomir {

// A scene of its own for the lobby or for the card table. The main scene hosts both, so nothing leads here
// yet.
class StageScene : public BaseScene {
 public:
  // The sentence stands on the loading screen while the scene opens.
  StageScene(int index, std::string name, std::string sentence)
      : index_(index), name_(std::move(name)), sentence_(std::move(sentence)) {}

  int SceneIdx() const override { return index_; }
  int PreLoadId() const override { return index_; }
  AssetLoader* GetLoader() override { return &sceneLoader_; }
  void OnEnter() override;
  void OnLeave() override;
  void OnSwitchSceneComplete(const Payload&) override;

 private:
  void OnPreLoadProgress(int done, int total) { App::SetLoadingUIProgress(100 * done / total); }
  void OnPreLoadComplete() { App::SetLoadingUIProgressComplete(); }
  void OnLoadingComplete();

  int index_;
  std::string name_, sentence_;
  std::vector<AssetId> preLoadAssets_;  // none yet
  AssetLoader sceneLoader_;
};

}  // namespace velomir
