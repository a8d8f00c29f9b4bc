#include "app/boot/main_scene.h"

#include <fmt/format.h>

#include "app/base/events/login.h"
#include "app/base/events/start.h"
#include "app/boot/project_application.h"
#include "app/config/item_tables.h"
#include "app/config/text.h"
#include "app/game/table/game_play_define.h"
#include "app/game/themes/skins.h"
#include "app/session/channel_mgr.h"
#include "app/session/info_ctrl.h"
#include "app/session/login/login_ctrl.h"
#include "app/session/preferences_mgr.h"
#include "app/session/statistic_const.h"
#include "engine/draw/picture.h"
#include "framework/core/app.h"
#include "framework/core/app_const.h"
#include "framework/core/config_mgr.h"
#include "framework/core/timer_mgr.h"
#include "framework/media/audio_mgr.h"
#include "framework/net/app_global.h"
#include "framework/platform/bugly_sdk.h"
#include "framework/platform/channel.h"
#include "framework/res/load_pipeline_mgr.h"
#include "framework/res/res_mgr.h"
#include "framework/res/version_update_mgr.h"

namespace velomir {
namespace {

constexpr double kLongestLoading = 120'000;  // milliseconds that count

// How much of the start is done when a step begins, in percent.
struct LoadStep {
  enum {
    VersionUpdate = 0,
    AssetsInit = 20,
    PermanentAssetsInit = 25,
    ConnectLogin = 30,
    PreferencesInit = 60,
    ConfigInit = 70,
    PreloadStart = 80,
    ShowScene = 100
  };
};

void HideSplashPage() {
  Channel::Current().hideSplashPage();
}

// What the statistics hear of the first run, they hear by a second name too.
bool IsNewInstall() {
  return ProjectApplication::Instance()->isNewInstall;
}

// Other threads read the pictures of the player's skins and of the first dialogs before they are drawn.
void PrepareTable() {
  Skins::RevertLapsedTrialSkins();
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  Pictures::Prepare(GetBackgroundPicture(prefs.currentSkinBg));
  Pictures::Prepare(fmt::format("Atlas/Cards{0}/img_hearts_a{0}", GetDrawnLevel(prefs.currentSkinFront)));
  Pictures::Prepare("reward/gem");
  const bool isNewPlayer = prefs.playTipCount <= 2;  // whom the rules greet
  if (isNewPlayer) Pictures::Prepare("help/stock");
}

}  // namespace

// The text table is read when the player has logged in, as the server may have a newer one. What is said
// before that stands in the code.
void MainScene::OnEnter() {
  Listen(AppMsg::System_AssetsInitComplete, &MainScene::InitPermanentAssets);
  Listen(AppMsg::System_PermanentAssetsInitComplete, &MainScene::ConnectLogin);
  Listen(CtrlMsg::Login_Succeed, &MainScene::InitPreferences);
  Listen(CtrlMsg::Preferences_Inited, &MainScene::InitConfig);
  Listen(AppMsg::System_ConfigInitComplete, &MainScene::Preload);
  Listen(AppMsg::UI_LoadingUIProgressComplete, &MainScene::WaitForMainPage);
  App::SetLoadingUI("Starting the game", LoadStep::VersionUpdate);
}

void MainScene::OnLeave() {
  StopListening();
  LoadPipelineMgr::Instance()->UnloadPreLoad(PreLoadId());
}

void MainScene::OnSwitchSceneComplete(const Payload&) {
  LogUtil::Log("[MainScene]Start Up App Process");
  TellStart();
  if (AppConst::Get().IsDevelopMode) return InitAssets();
  VersionUpdateMgr::Instance()->StartUpProcess({this, &MainScene::InitAssets});
}

void MainScene::TellStart() {
  TimerUtil::GlobalSimpleTimer()->AddTimer(0.5f, &HideSplashPage);
  if (Consent::IsGiven()) {
    BaseChannel& phone = Channel::Current();
    BuglySDK::SetInfo((phone.debug() ? "debug_" : "") + phone.lang(), phone.ver(), phone.aid());
    BuglySDK::Init(AppProjectInfo_Frame::Get().BuglyAppIDForAndroid,
                   AppProjectInfo_Frame::Get().BuglyAppIDForiOS);
  }
  ChannelMgr& statistics = *ChannelMgr::Instance();
  statistics.StartEventTimer(StatisticConst::loading_time);
  if (IsNewInstall()) statistics.StartEventTimer(StatisticConst::new_user_loading_time);
  statistics.SendEvent(StatisticConst::init_loading_page);
}

void MainScene::InitAssets() {
  LogUtil::Log("[MainScene]Init Assets");
  App::SetLoadingUI("Shuffling the cards", LoadStep::AssetsInit);
  ResMgr::Instance()->InitAssets();
}

void MainScene::InitPermanentAssets() {
  App::SetLoadingUI("Shuffling the cards", LoadStep::PermanentAssetsInit);
  ResMgr::Instance()->InitPermanentAssets();
}

void MainScene::ConnectLogin() {
  App::SetLoadingUI("Connecting", LoadStep::ConnectLogin);
  LoginCtrl::Instance()->ConnectLogin();
}

void MainScene::InitPreferences() {
  App::SetLoadingUI("Fetching your progress", LoadStep::PreferencesInit);
  PreferencesMgr::Instance()->InitPreferences();
  for (const char* time : {StatisticConst::loading_time, StatisticConst::new_user_loading_time}) {
    ChannelMgr::Instance()->EndEventTimer(time, kLongestLoading, true);
  }
}

void MainScene::InitConfig() {
  App::SetLoadingUI("Setting the table", LoadStep::ConfigInit);
  ConfigMgr::Instance()->ParseAllConfig();
}

void MainScene::Preload() {
  App::SetLoadingUI(GetText("Loading_Deal"), LoadStep::PreloadStart);
  LoadPipelineMgr::Instance()->PreLoad(PreLoadId(), sceneLoader_, {}, {}, {this, &MainScene::OnPreloaded});
}

void MainScene::OnPreloaded() {
  App::SetLoadingUI(GetText("Loading_Deal"), LoadStep::ShowScene);
  App::SetLoadingUIProgressComplete();
}

void MainScene::WaitForMainPage() {
  PrepareTable();
  TimerUtil::GlobalSimpleTimer()->AddTimer(0.5f, {this, &MainScene::EnterMainPage});
}

void MainScene::EnterMainPage() {
  AudioMgr::Instance()->InitDefaultButtonSound("ui_ButtonDefault");
  AudioMgr::Instance()->PlayBGM("bgm_MainScene");
  LogUtil::Log("[MainScene]ShowScene");
  InfoCtrl::Instance()->SendFirebaseToken();
  Raise(CtrlMsg::Game_StartBefore);
  AppGlobal::Get().IsGameStart = true;
  Raise(CtrlMsg::Game_Start);
  HideLoadingUI(false);
  ChannelMgr& statistics = *ChannelMgr::Instance();
  statistics.SendEvent(StatisticConst::init_main_page);
  if (IsNewInstall()) statistics.SendEvent(StatisticConst::new_user_init_main_page);
}

}  // namespace velomir
