#include "framework/core/t_application.h"

#include <algorithm>
#include <array>

#include "engine/frame/engine.h"
#include "engine/scene/world.h"
#include "engine/time/tween.h"
#include "framework/core/app_obj_const.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/dispatcher.h"
#include "framework/core/global_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/core/prefs_util.h"
#include "framework/platform/device_const.h"

namespace velomir {
namespace {

struct AppQuit {
  bool hasBegun = false;
};

}  // namespace

bool TApplication::IsAppQuit() {
  return Globals::Get<AppQuit>().hasBegun;
}

void TApplication::Init() {
  LogUtil::Log("[Application]Init");
  IsAppFocus = true;
  PersistUtil::SetDontDestroyOnLoad(*this);
  Engine::Get().onKey.Add({this, &TApplication::OnKey});
}

void TApplication::Enable() {
  LogUtil::Log("[Application]Enable");
  CreateEnvironment();
}

void TApplication::CreateEnvironment() {
  AppObjConst& objects = AppObjConst::Get();
  objects.ApplicationGo = &GetObject();
  objects.EngineSingletonGo = SceneObject::Create(AppObjConst::EngineSingletonGoName);
  PersistUtil::SetDontDestroyOnLoad(*objects.EngineSingletonGo);
}

void TApplication::Restart() {
  if (std::exchange(isRestarting_, true)) return;
  LogUtil::Log("[Application]Restart");
  IsRestart = true;
  ++RestartCount;
  Routine::Start(this, OnRestart());
}

Routine TApplication::OnRestart() {
  co_await WaitForEndOfFrame();
  Tween::KillAll();
  ClearAllObjects();
  CloseApp();
  AppObjConst::Get().EngineSingletonGo->Destroy();
  co_await WaitForEndOfFrame();
  isRestarting_ = false;
  Enable();
}

void TApplication::ClearAllObjects() {
  for (const auto& root : World::Get().GetRoots()) {
    if (IsCanDestroyObj(*root)) root->Destroy();
  }
}

bool TApplication::IsCanDestroyObj(const SceneObject& root) {
  static constexpr std::array kKept = {AppObjConst::LauncherGoName, AppObjConst::EngineEventSystemGoName,
                                       AppObjConst::ApplicationGoName, AppObjConst::EngineSingletonGoName};
  return root.IsActive() &&
         std::none_of(kKept.begin(), kKept.end(), [&](auto name) { return root.name == name; });
}

void TApplication::CloseApp() {
  ModuleMgr::Instance()->DisposeAllModule();
  GlobalMgr::Instance()->DisposeAllMgr();
  GlobalMgr::Instance()->Dispose();
}

void TApplication::Quit() {
  Engine::Get().Quit();
}

void TApplication::OnFocus(bool hasFocus) {
  LogUtil::Log("[Application]OnApplicationFocus: {}", hasFocus ? "True" : "False");
  IsAppFocus = hasFocus;
  if (hasFocus) return Raise(MainThreadMsg::App_Focus_True, true);
  LastFocusFlaseTime = DateTimeMgr::GetServerCurrTimestamp();
  Raise(AppMsg::App_Focus_False, false);
}

void TApplication::OnPause(bool isPaused) {
  LogUtil::Log("[Application]OnApplicationPause: {}", isPaused ? "True" : "False");
  IsAppPause = isPaused;
  if (isPaused) {
    Raise(AppMsg::App_Pause_True, true);
    PrefsUtil::Save();
  } else {
    Raise(MainThreadMsg::App_Pause_False, false);
  }
}

void TApplication::OnQuit() {
  if (std::exchange(Globals::Get<AppQuit>().hasBegun, true)) return;
  LogUtil::Log("[Application]OnApplicationQuit");
  Raise(AppMsg::App_Quit);
  CloseApp();
}

void TApplication::OnKey(const DisplayEvent& event) {
  if (!PlatformUtil::IsAndroid || event.type != DisplayEvent::Type::KeyDown || event.isRepeated) return;
  if (event.key == Key::Home) OnClickKeyCodeHome();
  if (event.key == Key::Back) OnClickKeyCodeEscape();
}

void TApplication::OnClickKeyCodeHome() {
  Raise(AppMsg::KeyCode_Home);
  LogUtil::Log("[Application]OnClickAppHome");
}

void TApplication::OnClickKeyCodeEscape() {
  Raise(AppMsg::KeyCode_Escape);
  LogUtil::Log("[Application]OnClickAppEscape");
}

}  // namespace velomir
