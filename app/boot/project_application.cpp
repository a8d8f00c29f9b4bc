#include "app/boot/project_application.h"

#include "app/base/common_const.h"
#include "app/boot/register.h"
#include "app/session/player_game_data.h"
#include "engine/draw/display.h"
#include "engine/time/time.h"
#include "framework/core/app_const.h"
#include "framework/core/app_obj_const.h"
#include "framework/core/global_mgr.h"
#include "framework/core/prefs_util.h"
#include "framework/net/app_global.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

constexpr const char* kNewInstallKey = "isNewInstall";
constexpr const char* kHDKey = "Application_isHDMode";
constexpr const char* kHFRKey = "Application_isHFRMode";

}  // namespace

ProjectApplication* ProjectApplication::Instance() {
  auto& object = AppObjConst::Get().ApplicationGo;
  if (!object && IsAppQuit()) return nullptr;
  if (!object) {
    object = SceneObject::Create(AppObjConst::ApplicationGoName);
    object->Add<ProjectApplication>();
  }
  return object->Get<ProjectApplication>();
}

void ProjectApplication::Init() {
  TApplication::Init();
  isNewInstall = !PrefsUtil::HasKey(kNewInstallKey);
  if (isNewInstall) PrefsUtil::WriteInt(kNewInstallKey, 1);
}

void ProjectApplication::Enable() {
  TApplication::Enable();
  LogUtil::Log("[CoreSDK]Init");
  Channel::Init();
  AppConst::Get().Init();
  AppGlobal::Get() = {};
  CommonConst::Reset();
  // It may be another player who goes on: nobody inherits a round.
  if (PlayerGameData::HasInstance()) PlayerGameData::Instance()->Dispose();
  InitEngineSettings();
  AppBaseRegister::Register();
  GlobalMgr::Instance()->StartUp();
  AppConst::Get().AfterInit();
  StartUpGameMain();
}

void ProjectApplication::InitEngineSettings() {
  ApplyHDMode(PrefsUtil::ReadBool(kHDKey, true));
  ApplyHFRMode(PrefsUtil::ReadBool(kHFRKey, true));
}

void ProjectApplication::SetHDMode(bool isOn) {
  PrefsUtil::WriteBool(kHDKey, isOn);
  ApplyHDMode(isOn);
}

void ProjectApplication::SetHFRMode(bool isOn) {
  PrefsUtil::WriteBool(kHFRKey, isOn);
  ApplyHFRMode(isOn);
}

void ProjectApplication::ApplyHDMode(bool isOn) {
  isHDMode_ = isOn;
  Display::SetDetail(isOn ? 1 : AppConst::HDViewScale);
}

void ProjectApplication::ApplyHFRMode(bool isOn) {
  Time::Get().targetFrameRate = isOn ? AppConst::HighFrameRate : AppConst::FrameRate;
  Display::SetFrameRate(Time::Get().targetFrameRate);
  AppConst::Get().UpdateFrameRate();
}

void ProjectApplication::StartUpGameMain() {
  LogUtil::Log("[Application]StartUpGameMain");
  IsRestart ? GameMgr::Instance()->EnterMain() : GameMgr::Instance()->InitialMain();
}

}  // namespace velomir
