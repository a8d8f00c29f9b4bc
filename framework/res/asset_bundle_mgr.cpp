/*
 * Keeps the loaded bundles in loadedABItemDic_ and decides when each may go. InitAssetBundle has
 * to come first, since names that aren't in dependencies_ are refused. SyncLoad reads what is
 * missing on the spot; Load queues a request, and one routine per bundle reads on another thread
 * and serves the queue. Both end in TakeAsset, which counts a use that UnloadAsset takes back.
 * Uses are counted on the bundle asked for, while its dependencies are held by being listed under
 * a loaded bundle.
 */
#include "framework/res/asset_bundle_mgr.h"

#include <algorithm>
#include <utility>

#include "engine/base/guard.h"
#include "engine/base/json.h"
#include "framework/res/path_util.h"

namespace velomir {
namespace {

std::string ToLower(std::string name) {
  // The parameter is unsigned because std::tolower is undefined for negative values, which a plain
  // char may hold.
  std::transform(name.begin(), name.end(), name.begin(),
                 [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
  return name;
}

std::filesystem::path FileOf(const std::string& abName) {
  return PathUtil::PlatformDataPath() / abName;
}

}  // namespace

bool AssetBundleMgr::InitAssetBundle() {
  LogUtil::Log("[AssetBundleMgr]Init AssetBundle");
  const auto bundle = AssetBundle::Open(FileOf(PlatformUtil::PlatformName));
  // The list is a text inside a bundle named after the platform. That bundle is closed on return
  // and never enters loadedABItemDic_; the text is shared, so it doesn't need it.
  const Asset list = bundle ? bundle->Load("AssetBundleManifest", UAssetType::TextAsset) : Asset();
  const auto* text = std::get_if<TextAsset>(&list);
  dependencies_.clear();
  return text && SerializeUtil::ToObject(**text, dependencies_);
}

std::string AssetBundleMgr::GetCheckABName(std::string pakName) const {
  pakName = ToLower(std::move(pakName));
  if (dependencies_.contains(pakName)) return pakName;
  LogUtil::LogError("[AssetBundleMgr]GetCheckABPakName Error:{}", pakName);
  return {};
}

AssetBundleMgr::Names AssetBundleMgr::GetDependencies(const std::string& abName) const {
  const auto listed = dependencies_.find(abName);
  return listed != dependencies_.end() ? listed->second : Names();
}

AssetBundleMgr::Names AssetBundleMgr::GetAllNeeded(const std::string& abName) const {
  std::set<std::string> seen;
  Names needed;
  AddNeeded(abName, seen, needed);
  return needed;
}

// Goes depth first and adds a bundle after what it needs. If A needs B and C, and both need D, the
// result is D, B, C, A. Marking a name as seen before going deeper lists D once and ends circles.
void AssetBundleMgr::AddNeeded(const std::string& abName, std::set<std::string>& seen, Names& needed) const {
  if (!seen.insert(abName).second) return;
  for (const std::string& other : GetDependencies(abName)) AddNeeded(other, seen, needed);
  needed.push_back(abName);
}

// --- Loading

Asset AssetBundleMgr::SyncLoad(const std::string& pakName, const std::string& assetName, UAssetType type) {
  const std::string abName = GetCheckABName(pakName);
  if (abName.empty()) return {};
  SyncLoadAssetBundle(abName);
  // Add leaves out a bundle that couldn't be read, so a failure shows here as a gap, also when it
  // is a dependency that failed.
  if (IsComplete(abName)) return TakeAsset(abName, assetName, type);
  LogUtil::LogError("[AssetBundleLoader]SyncGetAssetBundle Error: {}", abName);
  return {};
}

// Counts no use, so the pointer is good only until the bundle is unloaded. Unlike GetCheckABName,
// it logs nothing for a name that isn't listed.
AssetBundle* AssetBundleMgr::GetAssetBundle(const std::string& pakName) {
  const std::string abName = ToLower(pakName);
  if (!dependencies_.contains(abName)) return nullptr;
  SyncLoadAssetBundle(abName);
  return IsComplete(abName) ? loadedABItemDic_.at(abName).assetBundle.get() : nullptr;
}

void AssetBundleMgr::SyncLoadAssetBundle(const std::string& abName) {
  for (const std::string& name : GetAllNeeded(abName)) {
    if (!loadedABItemDic_.contains(name)) Add(name, AssetBundle::Open(FileOf(name)));
  }
}

Routine AssetBundleMgr::Prepare(std::string pakName) {
  const std::string abName = ToLower(pakName);
  if (!dependencies_.contains(abName)) co_return;
  for (const std::string& name : GetAllNeeded(abName)) co_await OnLoadAssetBundle(name);
}

void AssetBundleMgr::Load(const std::string& pakName, const std::string& assetName, UAssetType type,
                          Callback<const Asset&> loaded) {
  const std::string abName = GetCheckABName(pakName);
  if (abName.empty()) return loaded({});
  std::vector<Request>& requests = requests_[abName];
  requests.push_back({assetName, type, std::move(loaded)});
  // The first request starts the routine; later ones join the queue until the routine has taken
  // it.
  if (requests.size() == 1) Routine::Start(this, OnGetAssetBundle(abName));
}

Routine AssetBundleMgr::OnGetAssetBundle(std::string abName) {
  const Names needed = GetAllNeeded(abName);
  // Marked before the first wait, so that an unload in the meantime leaves these bundles alone.
  // Two routines may want the same one, hence a multiset.
  wanted_.insert(needed.begin(), needed.end());
  co_await WaitForNextFrame();
  for (const std::string& name : needed) co_await OnLoadAssetBundle(name);
  // Asked anew after all the waiting, since a read may have failed or UnloadAllLoadedAB may have
  // run.
  const bool isComplete = IsComplete(abName);
  if (!isComplete)
    LogUtil::LogError("[AssetBundleLoader]OnGetAssetBundle Error: Dependency Incomplete {}", abName);
  // The queue is emptied before the callbacks run, so one that asks for this bundle again starts a
  // new routine.
  const std::vector<Request> requests = std::exchange(requests_[abName], {});
  std::vector<Asset> assets;
  // All assets are taken, and their uses counted, before the marks go and any callback runs.
  // Otherwise a callback that unloads could drop the bundle before later requests are served.
  for (const Request& request : requests)
    assets.push_back(isComplete ? TakeAsset(abName, request.assetName, request.type) : Asset());
  // Erases a single mark. Erasing by name would also remove those of other routines.
  for (const std::string& name : needed) wanted_.erase(wanted_.find(name));
  for (std::size_t i = 0; i < requests.size(); ++i)
    Guarded("AssetBundleMgr", [&] { requests[i].loaded(assets[i]); });
}

Routine AssetBundleMgr::OnLoadAssetBundle(std::string abName) {
  const std::function<bool()> isRead = [this, abName] { return !reading_.contains(abName); };
  // Somebody else is reading the same file. If that succeeds there is nothing left to do, and if
  // it fails this routine tries again.
  if (!isRead()) co_await Until(isRead);
  if (loadedABItemDic_.contains(abName)) co_return;
  reading_.insert(abName);
  // The task shares this place with the routine, so it can still write there if the routine is
  // gone by then. It touches nothing of the manager; the bundle is added after the wait.
  const auto bundle = std::make_shared<Owned<AssetBundle>>();
  std::function<void()> read = [bundle, file = FileOf(abName)] { *bundle = AssetBundle::Open(file); };
  co_await WaitForThreadedTask(std::move(read));
  reading_.erase(abName);
  Add(abName, std::move(*bundle));
}

void AssetBundleMgr::Add(const std::string& abName, Owned<AssetBundle> bundle) {
  if (bundle)
    loadedABItemDic_.try_emplace(abName,
                                 AssetBundleItem{std::move(bundle), staticAssetBundleList_.contains(abName)});
}

bool AssetBundleMgr::IsComplete(const std::string& abName) const {
  const Names needed = GetAllNeeded(abName);
  return std::all_of(needed.begin(), needed.end(),
                     [&](const auto& name) { return loadedABItemDic_.contains(name); });
}

Asset AssetBundleMgr::TakeAsset(const std::string& abName, const std::string& assetName, UAssetType type) {
  AssetBundleItem& item = loadedABItemDic_.at(abName);
  // Counted even if the asset turns out to be missing, so the caller owes an UnloadAsset in that
  // case too. A bundle that isn't listed or complete never gets here and counts nothing.
  ++item.Referenced;
  Asset asset = item.assetBundle->Load(assetName, type);
  if (asset.index() == 0)
    LogUtil::LogError("[AssetBundleLoader]Loaded Asset Is Null:{}->{}", abName, assetName);
  return asset;
}

// --- Unloading

bool AssetBundleMgr::IsNeeded(const std::string& abName) const {
  const auto needsIt = [&](const auto& item) {
    const Names others = GetDependencies(item.first);
    return std::find(others.begin(), others.end(), abName) != others.end();
  };
  const AssetBundleItem& item = loadedABItemDic_.at(abName);
  return item.Referenced > 0 || item.IsStatic || wanted_.contains(abName) ||
         std::any_of(loadedABItemDic_.begin(), loadedABItemDic_.end(), needsIt);
}

void AssetBundleMgr::UnloadAsset(const std::string& pakName) {
  const std::string abName = GetCheckABName(pakName);
  const auto item = loadedABItemDic_.find(abName);
  if (item == loadedABItemDic_.end()) return;
  item->second.Referenced = std::max(0, item->second.Referenced - 1);
  InternalUnloadAB(abName);
}

void AssetBundleMgr::InternalUnloadAB(const std::string& abName) {
  if (!loadedABItemDic_.contains(abName) || IsNeeded(abName)) return;
  // Erased before its dependencies are looked at, because IsNeeded would still find it among the
  // loaded ones and keep them. The name is used afterwards, so callers must not pass a reference
  // to the key in the map.
  loadedABItemDic_.erase(abName);
  for (const std::string& other : GetDependencies(abName)) InternalUnloadAB(other);
}

void AssetBundleMgr::UnloadNullReferenceAB() {
  // One that is about to be used may need any of the others.
  const auto isAwaited = [this](const auto& entry) {
    return entry.second.Referenced == 0 && !entry.second.IsStatic && wanted_.contains(entry.first);
  };
  if (std::any_of(loadedABItemDic_.begin(), loadedABItemDic_.end(), isAwaited)) return;
  // Goes through a copy of the names, as unloading one bundle may erase several entries. Names
  // that are gone by their turn are skipped.
  for (const std::string& name : GetLoadedABsInfo()) InternalUnloadAB(name);
}

void AssetBundleMgr::UnloadAllLoadedAB() {
  // Goes by neither uses nor the static list. Clips and fonts from these bundles end here as well.
  loadedABItemDic_.clear();
  LogUtil::Log("[AssetBundleMgr]UnloadAllLoadedAB");
}

void AssetBundleMgr::Dispose() {
  BaseMgr::Dispose();
  UnloadAllLoadedAB();
}

std::vector<std::string> AssetBundleMgr::GetLoadedABsInfo() const {
  Names names;
  for (const auto& [name, item] : loadedABItemDic_) names.push_back(name);
  return names;
}

}  // namespace velomir
