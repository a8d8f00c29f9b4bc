#include "framework/res/res_mgr.h"

#include "framework/core/dispatcher.h"
#include "framework/res/ab_pak_util.h"
#include "framework/res/asset_bundle_mgr.h"
#include "framework/res/graphics_mgr.h"
#include "framework/res/load_pipeline_mgr.h"
#include "framework/res/resources_loader.h"

namespace velomir {
namespace {

// In its bundle.
std::string NameOf(const AssetId& id) {
  return id.path.substr(id.path.rfind('/') + 1);
}

}  // namespace

const std::string* ResMgr::FindHidden(const AssetId& id) const {
  const auto found = textureDecryptABMap.pathMapDict.find(id.path);
  return textureDecryptAB && found != textureDecryptABMap.pathMapDict.end() ? &found->second : nullptr;
}

Asset ResMgr::SyncLoad(const AssetId& id) {
  if (const std::string* name = FindHidden(id)) return textureDecryptAB->Load(*name, id.type);
  if (isResourcesMode) return ResourcesLoader::SyncLoad(id);
  return AssetBundleMgr::Instance()->SyncLoad(ABPakUtil::GetABPak(id.path), NameOf(id), id.type);
}

void ResMgr::Load(const AssetId& id, Callback<const Asset&> loaded) {
  if (isResourcesMode || FindHidden(id)) {
    Routine::Start(this, LoadLater(id, std::move(loaded)));
  } else {
    AssetBundleMgr::Instance()->Load(ABPakUtil::GetABPak(id.path), NameOf(id), id.type, std::move(loaded));
  }
}

Routine ResMgr::LoadLater(AssetId id, Callback<const Asset&> loaded) {
  co_await NextFrame();
  if (isResourcesMode) co_await ResourcesLoader::Prepare(id);
  loaded(SyncLoad(id));
}

void ResMgr::InitAssets() {
  if (!isResourcesMode) AssetBundleMgr::Instance()->InitAssetBundle();
  Raise(AppMsg::System_AssetsInitComplete);
}

void ResMgr::InitPermanentAssets() {
  LoadPipelineMgr::Instance()->LoadPermanentAssets(permanentAssets, {this, &ResMgr::OnPermanentAssets});
}

void ResMgr::OnPermanentAssets() {
  GraphicsMgr::Instance()->InitPermanentGraphics();
  Raise(AppMsg::System_PermanentAssetsInitComplete);
}

void ResMgr::Dispose() {
  BaseMgr::Dispose();
  assetsCacheDict.clear();
  assetsDynamicCacheDict.clear();
}

}  // namespace velomir
