#include "framework/core/config_mgr.h"

#include <algorithm>

#include "engine/files/files.h"
#include "framework/core/app_const.h"
#include "framework/core/dispatcher.h"
#include "framework/core/module_mgr.h"
#include "framework/res/res_mgr.h"

namespace velomir {

namespace {

std::filesystem::path DownloadedDocument() {
  const std::string& version = AppConst::Get().ConfigServerVersion;
  return version.empty() ? "" : DataFolder() / "Data/Config" / (version + ".bytes");
}

}  // namespace

std::string ConfigMgr::ReadBuiltInDocument() {
  const auto text =
      ResMgr::Loader().SyncLoadTextAsset("Data/Config/" + AppConst::Get().ConfigInternalVersion);
  return text ? *text : "";
}

void ConfigMgr::AddConfigVOModel(const std::string& configName, IVOModel* model) {
  const bool isKnown = std::any_of(configVOModelDict_.begin(), configVOModelDict_.end(),
                                   [&](const auto& entry) { return entry.first == configName; });
  if (isKnown) throw std::logic_error("the table " + configName + " is registered twice");
  configVOModelDict_.emplace_back(configName, model);
}

void ConfigMgr::ParseAllConfig() {
  LogUtil::Log("[ConfigMgr]ConfigInternalVersion: {} | ConfigServerVersion: {}",
               AppConst::Get().ConfigInternalVersion, AppConst::Get().ConfigServerVersion);
  LogUtil::Log("[ConfigMgr]Total Config Number:{}", configVOModelDict_.size());
  if (!configVOModelDict_.empty() && !ParseDownloaded() && !Parse(ReadBuiltInDocument())) {
    return Raise(AppMsg::System_ConfigInitError);
  }
  LogUtil::Log("[ConfigMgr]Parse End");
  ModuleMgr::Instance()->ModuleReadData();
  Raise(AppMsg::System_ConfigInitComplete);
}

// One with a fault anywhere is thrown away, so that it can't spoil the next start either.
bool ConfigMgr::ParseDownloaded() {
  const auto file = DownloadedDocument();
  const auto document = ReadFile(file);
  if (!document || Parse(*document, ReadBuiltInDocument())) return document.has_value();
  std::error_code ignored;
  std::filesystem::remove(file, ignored);
  AppConst::Get().ConfigServerVersion.clear();
  return false;
}

bool ConfigMgr::Parse(const std::string& document, const std::string& ownDocument) {
  std::string name = "document";
  try {
    JsonConfigParser::Load(document);
    // It serves without them, too, when the game's own file is damaged.
    if (!ownDocument.empty()) Guarded("JsonConfigParser", [&] { JsonConfigParser::AddMissing(ownDocument); });
    for (const auto& [tableName, model] : configVOModelDict_) {
      name = tableName;
      if (AppConst::Get().IsDebugVersion) LogUtil::Log("[Config]Parse: {} - {}.csv", name, name);
      model->Init();
    }
    return true;
  } catch (const std::exception& error) {
    LogUtil::LogError("[JsonConfigParser]{} Error: {}", name, error.what());
    return false;
  }
}

void ConfigMgr::Dispose() {
  BaseMgr::Dispose();
  for (const auto& [name, model] : configVOModelDict_) model->Dispose();
  configVOModelDict_.clear();
}

}  // namespace velomir
