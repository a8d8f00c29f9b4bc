/*
 * Finds assets by path and type, and puts the bundles between the engine and its own files.
 * `InitAssets` comes first: if the bundles open, it hooks `FindInBundles` into the engine's asset
 * sources, and from then on `SyncLoad` reaches bundles through ResourcesLoader without naming
 * them. `Load` prepares the bundle and the picture over some frames, then ends in that same
 * `SyncLoad`. The caches are plain maps that others fill; here they are only erased from and
 * cleared.
 */
#include "framework/res/res_mgr.h"

#include <malloc.h>

#include "engine/draw/atlas.h"
#include "engine/ui/items.h"
#include "engine/ui/services.h"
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

Asset ResMgr::SyncLoad(const AssetId& id) {
  return ResourcesLoader::SyncLoad(id);
}

void ResMgr::Load(const AssetId& id, Callback<const Asset&> loaded) {
  Routine::Start(this, LoadLater(id, std::move(loaded)));
}

// Both parameters are taken by value, since the routine goes on after `Load` has returned and its
// caller's references may be gone.
Routine ResMgr::LoadLater(AssetId id, Callback<const Asset&> loaded) {
  co_await WaitForNextFrame();
  // The bundle has to be ready before the asset is prepared, as the asset may come out of it.
  if (!isResourcesMode) co_await AssetBundleMgr::Instance()->Prepare(ABPakUtil::GetABPak(id.path));
  co_await ResourcesLoader::Prepare(id);
  loaded(SyncLoad(id));
}

void ResMgr::InitAssets() {
  // The event is raised whether or not the bundles opened; without them the engine just keeps
  // reading its own files.
  if (!isResourcesMode && AssetBundleMgr::Instance()->InitAssetBundle()) ServeEngine();
  Raise(AppMsg::System_AssetsInitComplete);
}

void ResMgr::ServeEngine() {
  Serve<Picture>();
  Serve<Ref<AudioClip>>();
  Serve<Ref<Font>>();
  Serve<TextAsset>();
  Serve<VideoClip>();
  // What has been shown so far came with the game.
  UiItems::UnloadPackages();
  // The lambda picks the overload that takes a name alone; `AddUiPackage` by itself would be
  // ambiguous.
  UiServices::Get().addPackage = {this, [this](const std::string& package) { AddUiPackage(package); }};
}

template<class T>
void ResMgr::Serve() {
  // Captures nothing and asks for `Instance()` at each call, so the source holds no pointer to
  // this object.
  AssetSource<T>::Set([](const std::string& path) {
    return AssetLoader::As<T>(Instance()->FindInBundles({path, kTypeOf<T>}));
  });
}

Asset ResMgr::FindInBundles(const AssetId& id) const {
  const auto hidden = textureDecryptABMap.pathMapDict.find(id.path);
  // A path in the map is looked up in this bundle alone, under its mapped name; if that finds
  // nothing, the other bundles aren't tried.
  if (textureDecryptAB && hidden != textureDecryptABMap.pathMapDict.end()) {
    return textureDecryptAB->Load(hidden->second, id.type);
  }
  AssetBundleMgr& bundles = *AssetBundleMgr::Instance();
  const std::string pak = ABPakUtil::GetABPak(id.path), name = NameOf(id);
  const AssetBundle* bundle = bundles.GetAssetBundle(pak);
  // `Has` is asked first, so a miss is an empty Asset, and the reader can go on to the game's own
  // files.
  return bundle && bundle->Has(name, id.type) ? bundles.SyncLoad(pak, name, id.type) : Asset();
}

void ResMgr::AddUiPackage(const std::string& packageName) {
  const std::string pak = ABPakUtil::GetABPak("UI/" + packageName);
  if (const AssetBundle* bundle = AssetBundleMgr::Instance()->GetAssetBundle(pak)) {
    AddUiPackage(packageName, *bundle);
  }
}

void ResMgr::AddUiPackage(const std::string& packageName, const AssetBundle& bundle) {
  std::map<std::string, std::string> designs;
  for (const std::string& item : bundle.GetNames(UAssetType::TextAsset)) {
    // A text that can't be read is left out, and the rest of the package is still added.
    if (const auto xml = bundle.Read(item, UAssetType::TextAsset)) designs[item] = *xml;
  }
  UiItems::AddPackage(packageName, designs);
}

void ResMgr::InitPermanentAssets() {
  LoadPipelineMgr::Instance()->LoadPermanentAssets(permanentAssets, {this, &ResMgr::OnPermanentAssets});
}

void ResMgr::OnPermanentAssets() {
  // Done before the event, so that its listeners find the permanent graphics set up.
  GraphicsMgr::Instance()->InitPermanentGraphics();
  Raise(AppMsg::System_PermanentAssetsInitComplete);
}

void ResMgr::DelCache(const AssetId& id) {
  if (assetsCacheDict.erase(id) == 0) LogUtil::LogError("[ResMgr]Del Cache Asset Is Null:{}", id.path);
}

void ResMgr::DelDynamicCache(const AssetId& id) {
  if (assetsDynamicCacheDict.erase(id) == 0) {
    LogUtil::LogError("[ResMgr]Del Dynamic Asset Cache Is Null:{}", id.path);
  }
}

void ResMgr::GCAssets(bool isSystemCollection) {
  if (!isResourcesMode) AssetBundleMgr::Instance()->UnloadNullReferenceAB();
  Atlas::Get().UnloadUnused();
  if (isSystemCollection) malloc_trim(0);
}

void ResMgr::UnloadAssetObj(const Asset& asset) {
  // For an asset of another type `As` gives nothing, and the call has no effect.
  if (const auto clip = AssetLoader::As<Ref<AudioClip>>(asset)) clip->Unload();
}

void ResMgr::Dispose() {
  BaseMgr::Dispose();
  assetsCacheDict.clear();
  assetsDynamicCacheDict.clear();
}

}  // namespace velomir
