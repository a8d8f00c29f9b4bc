#pragma once

#include "framework/core/scene_mgr.h"
#include "framework/res/asset_loader.h"

namespace velomir {

// The scene that hosts the whole game. Entering it starts the game behind the loading screen, one step after
// another: assets, connection and login, the player's record, tables. Each step is started by the event that
// ends the one before.
class MainScene : public BaseScene {
 public:
  int SceneIdx() const override { return 0; }
  AssetLoader* GetLoader() override { return &sceneLoader_; }
  void OnEnter() override;
  void OnLeave() override;
  void OnSwitchSceneComplete(const Payload&) override;

 private:
  // To the phone and to the statistics.
  void TellStart();
  void InitAssets();
  void InitPermanentAssets();
  void ConnectLogin();
  void InitPreferences();
  void InitConfig();
  void Preload();
  void OnPreloaded();
  void WaitForMainPage();
  void EnterMainPage();

  AssetLoader sceneLoader_;
};

}  // namespace velomir
