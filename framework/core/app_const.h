#pragma once

#include <string>
#include <vector>

#include "engine/base/global.h"

namespace velomir {

enum class ChannelType { LocalDebug = 0, NetCheck = 1, NetRelease = 2 };

// Build switches, versions and settings of the engine.
struct AppConst {
  static constexpr const char* FrameVersion = "3.0.0";
  static constexpr const char* CommonModuleVersion = "3.0.0";
  static constexpr bool IsResourcesMode_Default = true;
  static constexpr bool IsSyncLoadMode_Default = false;
  static constexpr bool IsShowNetDebugLog = false;
  static constexpr bool IsShowNetProtoDebugLog = true;
  static constexpr int FrameRate = 30;
  static constexpr int HighFrameRate = 60;
  static constexpr float HDViewScale = 0.85f;
  static constexpr float PixelsPerUnit = 100;
  static constexpr const char* ABExtName = ".bytes";
#ifdef NDEBUG
  static constexpr bool IsDevelopmentBuild = false;
#else
  static constexpr bool IsDevelopmentBuild = true;
#endif

  std::string PackageName;
  std::string PackageVersion = "1.0.0";
  std::string ConfigInternalVersion;  // the tables that the game was built with, named by date and time
  std::string ConfigServerVersion;    // the ones that the server sent, if any
  bool IsDebugVersion = IsDevelopmentBuild;
  bool IsDevelopMode = true;
  bool IsDebugMode = true;
  bool IsHotUpdateMode = false;
  bool IsEnableGUI = false;
  bool IsEnableAssistAppProfiler = false;
  bool IsEnableAssistAppConsole = false;
  bool IsEnabledDebugLog = true;
  float FrameRateTimestep = 0;
  bool HasAssetPackage = true;
  bool IsReleaseApp = false;
  velomir::ChannelType ChannelType = velomir::ChannelType::LocalDebug;
  std::vector<std::string> AppVersions;
  std::vector<std::string> DefaultAssetVersions{"0", "0", "0"};
  std::vector<std::string> LocalAssetVersions{"0", "0", "0"};
  std::vector<std::string> ServerAssetVersions{"0", "0", "0"};

  static AppConst& Get() {
    return Globals::Get<AppConst>();
  }

  void Init();
  // When the managers have started: what the version manager knows of this build.
  void AfterInit();
  // From the engine's target frame rate.
  void UpdateFrameRate();
};

}  // namespace velomir
