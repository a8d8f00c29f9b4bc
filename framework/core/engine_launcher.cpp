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
  Log::Info("[EngineEventSystem]Init");
  Log::Info("[PreApp]InitEngineEventSystem");
}

}  // namespace

void EngineLauncher::SetEnterAppMainFunc(void (*enterAppMainFunc)()) {
  Globals::Get<Launcher>().enterAppMainFunc = enterAppMainFunc;
}

void EngineLauncher::Init() {
  Log::Info("[EngineLauncher]Awake Time:{:.3f}", Clock::Seconds());
  InitEngineEventSystem();
  StartLauncher();
}

void EngineLauncher::StartLauncher() {
  ParseAppInfo();
  EnterAppMain();
}

void EngineLauncher::ParseAppInfo() {
  AppInfoParser::Init();
  Log::Info("[EngineLauncher]ParseAppInfo Time:{:.3f}", Clock::Seconds());
}

void EngineLauncher::EnterAppMain() {
  Globals::Get<Launcher>().enterAppMainFunc();
}

}  // namespace velomir
