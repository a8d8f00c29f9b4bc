#include "framework/res/asset_loader.h"

#include "framework/res/res_mgr.h"

namespace velomir {

Asset AssetLoader::SyncLoadAsset(const AssetId& id) {
  const auto& cache = ResMgr::Instance()->assetsCacheDict;
  const auto kept = cache.find(id);
  return kept != cache.end() ? kept->second : ResMgr::Instance()->SyncLoad(id);
}

Asset AssetLoader::GetCacheAsset(const AssetId& id) {
  auto& cache = ResMgr::Instance()->assetsCacheDict;
  const auto [kept, isNew] = cache.try_emplace(id, SyncLoadAsset(id));
  if (isNew) cached_.push_back(id);
  return kept->second;
}

void AssetLoader::ClearCache() {
  for (const AssetId& id : std::exchange(cached_, {})) ResMgr::Instance()->assetsCacheDict.erase(id);
}

Asset DynamicAssetLoader::SyncLoadAsset(const AssetId& id) {
  auto& cache = ResMgr::Instance()->assetsDynamicCacheDict;
  const auto kept = cache.find(id);
  return kept != cache.end() ? kept->second : cache.emplace(id, AssetLoader::SyncLoadAsset(id)).first->second;
}

}  // namespace velomir
