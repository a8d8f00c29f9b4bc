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
  using VoidPreLoadDelegate = Callback<int, int>;  // loaded so far, and how many there are

  // One at a time, and each number once until it is unloaded; others are refused with an error. What can't be
  // loaded counts too.
  void PreLoad(int preLoadId, AssetLoader& loader, std::vector<AssetId> assets,
               VoidPreLoadDelegate onPreLoadCB, Callback<> onPreLoadComplete);
  // Lets go of its assets. One that is still loading ends, and calls nobody back.
  void UnloadPreLoad(int preLoadId);
  // For the whole run, through the framework's own loader.
  void LoadPermanentAssets(std::vector<AssetId> assets, Callback<> onAllLoadPermanentComplete);

 private:
  // Ends with its loading, which is bound to it.
  struct Set : Tracked {
    Ref<AssetLoader> loader;
    std::vector<AssetId> assets;
    VoidPreLoadDelegate onProgress;
    std::size_t loadedCount = 0;

    Set(AssetLoader& loader, std::vector<AssetId> assets, VoidPreLoadDelegate onProgress)
        : loader(&loader), assets(std::move(assets)), onProgress(std::move(onProgress)) {}
    bool IsComplete() const { return loadedCount == assets.size() || !loader; }
    Routine Load(std::string news, Callback<> onComplete);
    void Keep(const AssetId& id, const Asset& asset);
  };

  std::map<int, Owned<Set>> preLoads_;
  Owned<Set> permanent_;
};

}  // namespace velomir
