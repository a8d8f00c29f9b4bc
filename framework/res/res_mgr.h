#pragma once

#include <map>
#include <vector>

#include "engine/time/routine.h"
#include "framework/core/app_const.h"
#include "framework/core/singleton.h"
#include "framework/res/ab_decrypt_util.h"
#include "framework/res/asset_loader.h"

namespace velomir {

// Where every asset comes from, and what is kept of them. Others load through an AssetLoader of their own, or
// through the shared one:
//   ResMgr::Loader().SyncLoadSprite("Sprite/Maps/2")
class ResMgr : public BaseMgr<ResMgr> {
 public:
  using Cache = std::map<AssetId, Asset>;

  // Kept until the loader that fetched them clears them.
  Cache assetsCacheDict;
  // Kept until the next switch of scenes.
  Cache assetsDynamicCacheDict;
  // Loaded once at the start, for the whole run.
  std::vector<AssetId> permanentAssets;

  // False to take them from bundles in the data folder. What these lack comes from the game's own files.
  bool isResourcesMode = AppConst::IsResourcesMode_Default;
  // Pictures that a bundle hides, if there is one.
  Owned<AssetBundle> textureDecryptAB;
  ABDecryptMap textureDecryptABMap;

  static AssetLoader& Loader() { return Instance()->loader_; }

  // None, and a line in the log, when there is no such asset.
  Asset SyncLoad(const AssetId& id);
  // The same in a later frame, when other threads have read what they can.
  void Load(const AssetId& id, Callback<const Asset&> loaded);
  // The designed screens that a bundle has for a package: all of its texts.
  void AddUiPackage(const std::string& packageName, const AssetBundle& bundle);
  void AddUiPackage(const std::string& packageName);

  // --- Steps of the start. Each ends with an event on the AppDispatcher.
  void InitAssets();
  void InitPermanentAssets();

  // --- Memory
  // Forget one asset; an error in the log when it isn't there.
  void DelCache(const AssetId& id);
  void DelDynamicCache(const AssetId& id);
  // Gives back that of pictures and bundles that nobody uses; if the system is to have it, all that is free.
  void GCAssets(bool isSystemCollection);
  // Of a sound: its samples, which are read again when it is played. Pictures share theirs.
  void UnloadAssetObj(const Asset& asset);

  void Dispose() override;

 private:
  // The engine reads its own files; from now on it asks here first.
  void ServeEngine();
  template<class T>
  void Serve();
  // None for what no bundle has.
  Asset FindInBundles(const AssetId& id) const;
  Routine LoadLater(AssetId id, Callback<const Asset&> loaded);
  void OnPermanentAssets();

  AssetLoader loader_;
};

}  // namespace velomir
