#include "framework/res/load_pipeline_mgr.h"

#include "engine/base/guard.h"
#include "framework/res/res_mgr.h"

namespace velomir {

void LoadPipelineMgr::PreLoad(int preLoadId, AssetLoader& loader, std::vector<AssetId> assets,
                              OnProgress onPreLoadCB, Callback<> onPreLoadComplete) {
  if (isPreLoading_) return Log::Error("[LoadPipelineMgr]Error:PreLoading Now");
  if (preLoaderDic_.contains(preLoadId)) {
    return Log::Error("[LoadPipelineMgr]Error:Repeat PreLoad {}", preLoadId);
  }
  Log::Info("[LoadPipelineMgr]PreLoad: {}", preLoadId);
  if (assets.empty()) return onPreLoadComplete();
  isPreLoading_ = true;
  preLoaderDic_[preLoadId] = &loader;
  Routine::Start(
      this, RunPreLoad(&loader, std::move(assets), std::move(onPreLoadCB), std::move(onPreLoadComplete)));
}

Routine LoadPipelineMgr::RunPreLoad(Ref<AssetLoader> loader, std::vector<AssetId> assets,
                                    OnProgress onProgress, Callback<> onComplete) {
  co_await LoadPaced(loader, std::move(assets), std::move(onProgress));
  Log::Info("[LoadPipelineMgr]AllPreLoadComplete");
  isPreLoading_ = false;
  onComplete();
}

void LoadPipelineMgr::UnloadPreLoad(int preLoadId) {
  const auto held = preLoaderDic_.find(preLoadId);
  if (held == preLoaderDic_.end()) return;
  if (held->second) held->second->ClearCache();
  preLoaderDic_.erase(held);
}

void LoadPipelineMgr::LoadPermanentAssets(std::vector<AssetId> assets,
                                          Callback<> onAllLoadPermanentComplete) {
  Log::Info("[LoadPipelineMgr]LoadPermanentAssets");
  Routine::Start(this, RunPermanent(std::move(assets), std::move(onAllLoadPermanentComplete)));
}

Routine LoadPipelineMgr::RunPermanent(std::vector<AssetId> assets, Callback<> onComplete) {
  co_await LoadPaced(&ResMgr::Loader(), std::move(assets), {});
  Log::Info("[LoadPipelineMgr]AllLoadPermanentComplete");
  onComplete();
}

Routine LoadPipelineMgr::LoadPaced(Ref<AssetLoader> loader, std::vector<AssetId> assets,
                                   OnProgress onProgress) {
  const int count = static_cast<int>(assets.size());
  for (int i = 0; loader && i < count; ++i) {
    if (i % frameMaxLoadCount == 0) co_await EndOfFrame();
    loader->GetCacheAsset(assets[i]);
    Guarded("LoadPipelineMgr", [&] { onProgress(i + 1, count); });
  }
}

}  // namespace velomir
