#include "framework/core/config_mgr.h"

#include <algorithm>

#include "engine/files/assets_folder.h"
#include "engine/files/files.h"
#include "framework/core/app_const.h"
#include "framework/core/dispatcher.h"
#include "framework/core/module_mgr.h"

namespace velomir {

namespace {

// The one that the server sent last, or else the one that the game was built with.
void LoadDocument() {
  const AppConst& app = AppConst::Get();
  std::filesystem::path downloaded;
  if (!app.ConfigServerVersion.empty()) {
    downloaded = DataFolder() / "Data/Config" / (app.ConfigServerVersion + ".bytes");
  }
  const auto builtIn = ReadFile(AssetsFolder() / "Data/Config" / (app.ConfigInternalVersion + ".bytes"));
  JsonConfigParser::Load(downloaded, builtIn.value_or(""));
}

}  // namespace

void ConfigMgr::AddConfigVOModel(const std::string& configName, IVOModel* model) {
  const bool isKnown = std::any_of(models_.begin(), models_.end(),
                                   [&](const auto& entry) { return entry.first == configName; });
  if (isKnown) throw std::logic_error("the table " + configName + " is registered twice");
  models_.emplace_back(configName, model);
}

void ConfigMgr::ParseAllConfig() {
  Log::Info("[ConfigMgr]ConfigInternalVersion: {} | ConfigServerVersion: {}",
            AppConst::Get().ConfigInternalVersion, AppConst::Get().ConfigServerVersion);
  Log::Info("[ConfigMgr]Total Config Number:{}", models_.size());
  std::string name = "document";
  try {
    LoadDocument();
    for (const auto& [tableName, model] : models_) {
      name = tableName;
      model->Init();
    }
  } catch (const std::exception& error) {
    Log::Error("[JsonConfigParser]{} Error: {}", name, error.what());
    return Raise(AppMsg::System_ConfigInitError);
  }
  Log::Info("[ConfigMgr]Parse End");
  ModuleMgr::Instance()->ModuleReadData();
  Raise(AppMsg::System_ConfigInitComplete);
}

void ConfigMgr::Dispose() {
  BaseMgr::Dispose();
  for (const auto& [name, model] : models_) model->Dispose();
  models_.clear();
}

}  // namespace velomir
