/*
 * Starts the program in two stages. MainLauncher hands AppMain's entry to the engine's launcher,
 * makes the two root objects and starts the launcher; AppMain then tells the framework who the
 * game is and starts the application. The identity is shared through the framework's global
 * objects, so it has to be in place before anything reads it.
 */
#include "app/boot/app_main.h"

#include "app/base/settings.h"
#include "app/boot/project_application.h"
#include "engine/base/clock.h"
#include "framework/core/app.h"
#include "framework/core/app_const.h"
#include "framework/core/app_obj_const.h"
#include "framework/core/cipher.h"
#include "framework/core/engine_launcher.h"

namespace velomir {
namespace {

// Also the name of the tables' asset under Data/Config/, so the two must change together.
constexpr const char* kTablesVersion = "20210402120838";

// Who the game is. Where its server is and how they speak belongs to a deployment: see Settings.
struct AppProjectInfo {
  static constexpr const char* SDKApiPrefix = "velomir";
  static constexpr const char* AppName = "velomir";
  static constexpr const char* CompanyName = "Velomir";
  static constexpr const char* PackageName = "com.lunetta.solitaire.velomir";
  static constexpr const char* WebSocketUrl = "/8006/";
  static constexpr const char* WebSocketTestUrl = "/8056/";
};

}  // namespace

// Reads the settings anew at each call. The asset check calls it too, without AppMain.
void AppInfoRedirection::RedirectionStaticField() {
  const Settings settings = Settings::Read();
  AppProjectInfo_Frame& info = AppProjectInfo_Frame::Get();
  info.AppName = AppProjectInfo::AppName;
  info.CompanyName = AppProjectInfo::CompanyName;
  info.SDKApiPrefix = AppProjectInfo::SDKApiPrefix;
  info.PackageName = AppProjectInfo::PackageName;
  info.AESKey = settings.cipherKey;
  info.AESIVector = settings.cipherVector;
  info.WebSocketUrl = AppProjectInfo::WebSocketUrl;
  info.WebSocketTestUrl = AppProjectInfo::WebSocketTestUrl;
  info.Domain = settings.domain;
  info.WebSocketUrls = settings.servers;
  // The key and vector are held in two places; a change to one must reach the other.
  EncryptConst::Get() = {settings.cipherKey, settings.cipherVector};
  AppConst::Get().PackageName = AppProjectInfo::PackageName;
  AppConst::Get().ConfigInternalVersion = kTablesVersion;
}

void AppMain::Main() {
  LogUtil::Log("[AppMain]Main Time:{:.3f}", Clock::Seconds());
  // Has to come before the next line, which is where the application's object is first asked for
  // here.
  AppInfoRedirection::RedirectionStaticField();
  App::InitApplication(*ProjectApplication::Instance());
}

void MainLauncher::Main() {
  // Set before Init, so that the launcher knows where to go from its first step.
  EngineLauncher::SetEnterAppMainFunc(&AppMain::Main);
  AppObjConst& objects = AppObjConst::Get();
  objects.TesselFrameGo = SceneObject::Create(AppObjConst::TesselFrameGoName);
  PersistUtil::SetDontDestroyOnLoad(*objects.TesselFrameGo);
  objects.LauncherGo = SceneObject::Create(AppObjConst::LauncherGoName, objects.TesselFrameGo.Get());
  EngineLauncher::Init();
}

}  // namespace velomir
