#pragma once

#include <map>
#include <vector>

#include "engine/time/routine.h"
#include "framework/core/singleton.h"
#include "framework/res/asset_loader.h"

namespace velomir {

// Loads sets of assets ahead of need, a few in a frame, so that no frame is late for them.
class LoadPipelineMgr : public BaseMgr<LoadPipelineMgr> {
 public:
  static constexpr int frameMaxLoadCount = 5;
  using OnProgress = Callback<int, int>;  // loaded so far, and how many there are

  // One at a time, and each number once until it is unloaded; others are refused with an error.
  void PreLoad(int preLoadId, AssetLoader& loader, std::vector<AssetId> assets, OnProgress onPreLoadCB,
               Callback<> onPreLoadComplete);
  void UnloadPreLoad(int preLoadId);
  // For the whole run, through the framework's own loader.
  void LoadPermanentAssets(std::vector<AssetId> assets, Callback<> onAllLoadPermanentComplete);

 private:
  Routine LoadPaced(Ref<AssetLoader> loader, std::vector<AssetId> assets, OnProgress onProgress);
  Routine RunPreLoad(Ref<AssetLoader> loader, std::vector<AssetId> assets, OnProgress onProgress,
                     Callback<> onComplete);
  Routine RunPermanent(std::vector<AssetId> assets, Callback<> onComplete);

  std::map<int, Ref<AssetLoader>> preLoaderDic_;
  bool isPreLoading_ = false;
};

}  // namespace velomir
