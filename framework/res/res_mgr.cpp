#include "framework/res/res_mgr.h"

#include "framework/core/dispatcher.h"
#include "framework/res/ab_pak_util.h"
#include "framework/res/asset_bundle_mgr.h"
#include "framework/res/load_pipeline_mgr.h"
#include "framework/res/resources_loader.h"

namespace velomir {

Asset ResMgr::SyncLoad(const AssetId& id) {
  const auto& hidden = textureDecryptABMap.pathMapDict;
  if (const auto found = hidden.find(id.path); textureDecryptAB && found != hidden.end()) {
    return textureDecryptAB->Load(found->second, id.type);
  }
  if (isResourcesMode) return ResourcesLoader::SyncLoad(id);
  const std::string name = id.path.substr(id.path.rfind('/') + 1);
  return AssetBundleMgr::Instance()->SyncLoad(ABPakUtil::GetABPak(id.path), name, id.type);
}

void ResMgr::InitAssets() {
  if (!isResourcesMode) AssetBundleMgr::Instance()->InitAssetBundle();
  Raise(AppMsg::System_AssetsInitComplete);
}

void ResMgr::InitPermanentAssets() {
  LoadPipelineMgr::Instance()->LoadPermanentAssets(permanentAssets, {this, &ResMgr::OnPermanentAssets});
}

void ResMgr::OnPermanentAssets() {
  Raise(AppMsg::System_PermanentAssetsInitComplete);
}

void ResMgr::Dispose() {
  BaseMgr::Dispose();
  assetsCacheDict.clear();
  assetsDynamicCacheDict.clear();
}

}  // namespace velomir
