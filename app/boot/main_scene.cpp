#include "app/boot/main_scene.h"

#include "app/boot/events.h"
#include "app/session/info_ctrl.h"
#include "app/session/login_ctrl.h"
#include "app/session/preferences_mgr.h"
#include "framework/core/app.h"
#include "framework/core/config_mgr.h"
#include "framework/core/timer_mgr.h"
#include "framework/media/audio_mgr.h"
#include "framework/net/app_global.h"

namespace velomir {

void MainScene::OnEnter() {
  Listen(AppMsg::System_AssetsInitComplete, &MainScene::InitPermanentAssets);
  Listen(AppMsg::System_PermanentAssetsInitComplete, &MainScene::ConnectLogin);
  Listen(CtrlMsg::Login_Succeed, &MainScene::InitPreferences);
  Listen(CtrlMsg::Preferences_Inited, &MainScene::InitConfig);
  Listen(AppMsg::System_ConfigInitComplete, &MainScene::Preload);
  Listen(AppMsg::UI_LoadingUIProgressComplete, &MainScene::WaitForMainPage);
  App::SetLoadingUI("Starting the game", 0);
}

void MainScene::OnLeave() {
  StopListening();
}

void MainScene::OnSwitchSceneComplete(const Payload&) {
  Log::Info("[MainScene]Start Up App Process");
  InitAssets();
}

void MainScene::InitAssets() {
  Log::Info("[MainScene]Init Assets");
  App::SetLoadingUI("Shuffling the cards", 20);
  Raise(AppMsg::System_AssetsInitComplete);
}

void MainScene::InitPermanentAssets() {
  App::SetLoadingUI("Shuffling the cards", 25);
  AudioMgr::Instance()->InitPermanentAudioClip();
  Raise(AppMsg::System_PermanentAssetsInitComplete);
}

void MainScene::ConnectLogin() {
  App::SetLoadingUI("Connecting", 30);
  LoginCtrl::Instance()->ConnectLogin();
}

void MainScene::InitPreferences() {
  App::SetLoadingUI("Fetching your progress", 60);
  PreferencesMgr::Instance()->InitPreferences();
}

void MainScene::InitConfig() {
  App::SetLoadingUI("Setting the table", 70);
  ConfigMgr::Instance()->ParseAllConfig();
}

void MainScene::Preload() {
  App::SetLoadingUI("Dealing", 100);
  App::SetLoadingUIProgressComplete();
}

void MainScene::WaitForMainPage() {
  TimerUtil::GlobalSimpleTimer()->AddTimer(0.5f, {this, &MainScene::EnterMainPage});
}

void MainScene::EnterMainPage() {
  AudioMgr::Instance()->InitDefaultButtonSound("ui_ButtonDefault");
  AudioMgr::Instance()->PlayBGM("bgm_MainScene");
  Log::Info("[MainScene]ShowScene");
  InfoCtrl::Instance()->SendFirebaseToken();
  AppGlobal::Get().IsGameStart = true;
  Raise(CtrlMsg::Game_StartBefore);
  Raise(CtrlMsg::Game_Start);
  HideLoadingUI(false);
}

}  // namespace velomir
