/*
 * Brings lists of assets into the cache over several frames and calls back once all have arrived.
 * Each list is a Set with its own routine: Load asks the loader for the assets, and Keep caches
 * and counts them as they come. Preloaded sets stay under their id until UnloadPreLoad; the
 * permanent one has a place of its own.
 */
#include "framework/res/load_pipeline_mgr.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/base/guard.h"
#include "framework/res/res_mgr.h"

namespace velomir {

void LoadPipelineMgr::PreLoad(int preLoadId, AssetLoader& loader, std::vector<AssetId> assets,
                              VoidPreLoadDelegate onPreLoadCB, Callback<> onPreLoadComplete) {
  const auto isComplete = [](const auto& preLoad) { return preLoad.second->IsComplete(); };
  // One preload at a time. A refused call is logged, and its callbacks are never called.
  if (!std::all_of(preLoads_.begin(), preLoads_.end(), isComplete)) {
    return LogUtil::LogError("[LoadPipelineMgr]Error:PreLoading Now");
  }
  if (preLoads_.contains(preLoadId))
    return LogUtil::LogError("[LoadPipelineMgr]Error:Repeat PreLoad {}", preLoadId);
  LogUtil::Log("[LoadPipelineMgr]PreLoad: {}", preLoadId);
  // Completes at once and leaves no entry, so the same id may be preloaded again without an
  // unload.
  if (assets.empty()) {
    LogUtil::Log("[LoadPipelineMgr]AllPreLoadComplete: {}", preLoadId);
    return onPreLoadComplete();
  }
  auto& set = preLoads_[preLoadId];
  set.reset(new Set(loader, std::move(assets), std::move(onPreLoadCB)));
  Routine::Start(set.get(),
                 set->Load(fmt::format("AllPreLoadComplete: {}", preLoadId), std::move(onPreLoadComplete)));
}

void LoadPipelineMgr::UnloadPreLoad(int preLoadId) {
  const auto held = preLoads_.extract(preLoadId);
  // Clears all that this loader has brought into the cache, not just the assets of this set.
  if (held && held.mapped()->loader) held.mapped()->loader->ClearCache();
}

void LoadPipelineMgr::LoadPermanentAssets(std::vector<AssetId> assets,
                                          Callback<> onAllLoadPermanentComplete) {
  LogUtil::Log("[LoadPipelineMgr]LoadPermanentAssets");
  permanent_.reset(new Set(ResMgr::Loader(), std::move(assets), {}));
  Routine::Start(permanent_.get(),
                 permanent_->Load("AllLoadPermanentComplete", std::move(onAllLoadPermanentComplete)));
}

Routine LoadPipelineMgr::Set::Load(std::string news, Callback<> onComplete) {
  const Ref<Set> self = this;
  if (!assets.empty()) co_await WaitForEndOfFrame();
  for (std::size_t i = 0; i < assets.size(); ++i) {
    // Starts at most frameMaxLoadCount loads per frame. If that were 10, the waits would come
    // before assets 0, 10 and 20.
    if (i % frameMaxLoadCount == 0) co_await WaitForEndOfFrame();
    if (!loader) break;
    // The id is copied, as the asset may arrive long after this round of the loop.
    const std::function<void(const Asset&)> keep = [this, id = assets[i]](const Asset& asset) {
      Keep(id, asset);
    };
    loader->LoadTypeAsset(assets[i], {this, keep});
    if (!self) co_return;  // who heard of the progress has unloaded this set
  }
  const std::function<bool()> isComplete = [this] { return IsComplete(); };
  if (!isComplete()) co_await Until(isComplete);
  LogUtil::Log("[LoadPipelineMgr]{}", news);
  onComplete();
}

void LoadPipelineMgr::Set::Keep(const AssetId& id, const Asset& asset) {
  if (loader) loader->AddCache(id, asset);
  // An asset that couldn't be loaded arrives as none and counts too, so it doesn't hold up the
  // set. Counting before the report makes the first one "1 of count".
  ++loadedCount;
  const int loaded = static_cast<int>(loadedCount), count = static_cast<int>(assets.size());
  Guarded("LoadPipelineMgr", [&] { onProgress(loaded, count); });
}

}  // namespace velomir
