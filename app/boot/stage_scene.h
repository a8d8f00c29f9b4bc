#pragma once

#include <string>

#include "framework/core/scene_mgr.h"

namespace velomir {

// A scene of its own for the lobby or for the card table. The main scene hosts both, so nothing leads here
// yet.
class StageScene : public BaseScene {
 public:
  // The sentence stands on the loading screen while the scene opens.
  StageScene(int index, std::string name, std::string sentence)
      : index_(index), name_(std::move(name)), sentence_(std::move(sentence)) {}

  int SceneIdx() const override { return index_; }
  AssetLoader* GetLoader() override { return nullptr; }
  void OnEnter() override;
  void OnLeave() override { StopListening(); }
  void OnSwitchSceneComplete(const Payload&) override;

 private:
  void OnLoadingComplete();

  int index_;
  std::string name_, sentence_;
};

}  // namespace velomir
