/*
 * Looks into the caches of ResMgr first and asks it to load what isn't there. Plain loads leave
 * the shared cache as it is; AddCache fills it and notes in cached_ what this loader brought,
 * which is what ClearCache removes. The dynamic loader looks into a second cache before that one.
 */
#include "framework/res/asset_loader.h"

#include "framework/res/res_mgr.h"

namespace velomir {
namespace {

const Asset* Find(const ResMgr::Cache& cache, const AssetId& id) {
  const auto found = cache.find(id);
  return found != cache.end() ? &found->second : nullptr;
}

}  // namespace

const Asset* AssetLoader::FindInCache(const AssetId& id) const {
  return Find(ResMgr::Instance()->assetsCacheDict, id);
}

Asset AssetLoader::SyncLoadTypeAsset(const AssetId& id) {
  const Asset* cached = FindInCache(id);
  return cached ? *cached : ResMgr::Instance()->SyncLoad(id);
}

void AssetLoader::LoadTypeAsset(const AssetId& id, Callback<const Asset&> loaded, bool isSync) {
  const Asset* cached = FindInCache(id);
  if (!cached && isSync) return loaded(ResMgr::Instance()->SyncLoad(id));
  if (!cached) return ResMgr::Instance()->Load(id, std::move(loaded));
  loaded(Asset(*cached));  // a copy, since the callback may clear the cache
}

void AssetLoader::LoadGameObject(const std::string& path, Callback<SceneObject*> loaded, bool isSync) {
  Load(path, Callback<Prefab>::Detached([loaded = std::move(loaded)](const Prefab& prefab) {
         // Without somebody to take it, no object is made.
         if (loaded) loaded(prefab.Make());
       }),
       isSync);
}

Asset AssetLoader::AddCache(const AssetId& id, const Asset& asset) {
  const auto [cached, isNew] = ResMgr::Instance()->assetsCacheDict.try_emplace(id, asset);
  // An entry that was there already belongs to whoever brought it, so ClearCache of this loader
  // leaves it.
  if (isNew) cached_.push_back(id);
  return cached->second;
}

void AssetLoader::ClearCache() {
  for (const AssetId& id : std::exchange(cached_, {})) ResMgr::Instance()->DelCache(id);
}

const Asset* DynamicAssetLoader::FindInCache(const AssetId& id) const {
  const Asset* cached = Find(ResMgr::Instance()->assetsDynamicCacheDict, id);
  return cached ? cached : AssetLoader::FindInCache(id);
}

Asset DynamicAssetLoader::SyncLoadTypeAsset(const AssetId& id) {
  // The load is evaluated even if the entry exists, but then it finds the asset through
  // FindInCache and reads nothing.
  return ResMgr::Instance()
      ->assetsDynamicCacheDict.try_emplace(id, AssetLoader::SyncLoadTypeAsset(id))
      .first->second;
}

}  // namespace velomir
