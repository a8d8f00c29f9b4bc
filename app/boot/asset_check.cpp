/*
 * Loads the game's assets kind by kind and judges them by the log: a temporary sink counts
 * warnings and errors while the loaders run, and no loader reports failure by its result. The
 * counts they return only tell how much was tried.
 */
#include "app/boot/asset_check.h"

#include <fmt/core.h>

#include "app/boot/app_main.h"
#include "app/config/registry.h"
#include "engine/base/guard.h"
#include "engine/draw/skeleton_data.h"
#include "engine/files/assets_folder.h"
#include "engine/ui/items.h"
#include "framework/core/app_const.h"
#include "framework/core/engine_launcher.h"
#include "framework/core/json_config_parser.h"
#include "framework/res/res_mgr.h"
#include "framework/res/resources_loader.h"
#include "screens/all.h"

namespace velomir {
namespace {

int LoadTables() {
  const auto document =
      ResMgr::Loader().SyncLoadTextAsset("Data/Config/" + AppConst::Get().ConfigInternalVersion);
  // Text that didn't load is parsed as an empty one, so that the check goes on to the tables.
  Guarded("tables", [&] { JsonConfigParser::Load(document ? *document : ""); });
  for (const TableType& table : Tables()) Guarded(table.name, [&] { table.model()->Init(); });
  // The number of known tables, even if some of them failed.
  return static_cast<int>(std::size(Tables()));
}

int BuildScreens() {
  BindAllItems();
  int count = 0;
  for (const std::string& package : UiItems::GetPackages()) {
    for (const std::string& address : UiItems::GetItems(package)) {
      UiItems::Create(address);
      ++count;
    }
  }
  return count;
}

int LoadSoundsAndFonts() {
  const auto assets = ResourcesLoader::FindSoundsAndFonts();
  for (const AssetId& id : assets) ResourcesLoader::SyncLoad(id);
  return static_cast<int>(assets.size());
}

int LoadPuppets() {
  int count = 0;
  // With an error code, a folder that can't be opened gives an empty walk and a count of 0 instead
  // of an exception.
  std::error_code none;
  for (const auto& file : std::filesystem::directory_iterator(AssetsFolder() / "skeletons", none)) {
    SkeletonData::Load(file.path().stem());
    ++count;
  }
  return count;
}

}  // namespace

bool AssetCheck::Run() {
  int faults = 0;
  // Each record of level Warning or above adds one: two warnings and an error make 3.
  const int sink =
      LogUtil::AddSink([&faults](LogLevel level, std::string_view) { faults += level >= LogLevel::Warning; });
  EngineLauncher::ParseAppInfo();
  // Sets ConfigInternalVersion, from which LoadTables builds its path.
  AppInfoRedirection::RedirectionStaticField();
  // Braces are evaluated from left to right, so the tables are loaded before the screens are
  // built.
  const std::pair<int, const char*> loaded[] = {{LoadTables(), "tables"},
                                                {BuildScreens(), "designed items"},
                                                {Pictures::ReadAll(), "pictures"},
                                                {LoadPuppets(), "puppets"},
                                                {LoadSoundsAndFonts(), "sounds and fonts"}};
  // The sink refers to the local count and must be gone before this method returns.
  LogUtil::RemoveSink(sink);
  for (const auto& [count, what] : loaded) fmt::print("{} {}, ", count, what);
  fmt::print("{}\n", faults ? fmt::format("{} faults, see above", faults) : "all well");
  return faults == 0;
}

}  // namespace velomir
