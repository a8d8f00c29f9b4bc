#include "framework/core/engine_launcher.h"

#include "engine/base/clock.h"
#include "engine/base/global.h"
#include "engine/base/log.h"
#include "engine/input/pointer_system.h"
#include "framework/platform/app_info.h"

namespace velomir {
namespace {

struct Launcher {
  void (*enterAppMainFunc)() = nullptr;
};

void InitEngineEventSystem() {
  PointerSystem::Get();
  LogUtil::Log("[EngineEventSystem]Init");
  LogUtil::Log("[PreApp]InitEngineEventSystem");
}

}  // namespace

void EngineLauncher::SetEnterAppMainFunc(void (*enterAppMainFunc)()) {
  Globals::Get<Launcher>().enterAppMainFunc = enterAppMainFunc;
}

void EngineLauncher::Init() {
  LogUtil::Log("[EngineLauncher]Awake Time:{:.3f}", Clock::Seconds());
  InitEngineEventSystem();
  StartLauncher();
}

void EngineLauncher::StartLauncher() {
  ParseAppInfo();
  EnterAppMain();
}

void EngineLauncher::ParseAppInfo() {
  AppInfoParser::Init();
  LogUtil::Log("[EngineLauncher]ParseAppInfo Time:{:.3f}", Clock::Seconds());
}

void EngineLauncher::EnterAppMain() {
  Globals::Get<Launcher>().enterAppMainFunc();
}

}  // namespace velomir
