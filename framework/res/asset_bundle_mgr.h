#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/base/callback.h"
#include "engine/time/routine.h"
#include "framework/core/singleton.h"
#include "framework/res/asset_bundle.h"

namespace velomir {

// Loads assets out of bundles, each of which is read once however many ask for it, and after those that it
// depends on. A bundle stays for as long as assets of it or bundles that depend on it are used.
class AssetBundleMgr : public BaseMgr<AssetBundleMgr> {
 public:
  // Reads which bundles there are. False, and a line in the log, when it can't.
  bool InitAssetBundle();
  // It stays though nobody uses it, if it isn't loaded already.
  void AddStaticAssetBundle(const std::string& abName) { staticAssetBundleList_.insert(abName); }

  void Dispose() override;

  // None when there is no such bundle or asset, or a file can't be read. Every load counts as one use.
  Asset SyncLoad(const std::string& pakName, const std::string& assetName, UAssetType type);
  // The same over some frames. Assets of one bundle come in the order in which they were asked for.
  void Load(const std::string& pakName, const std::string& assetName, UAssetType type,
            Callback<const Asset&> loaded);

  // None when there is no such bundle or it can't be read.
  AssetBundle* GetAssetBundle(const std::string& pakName);
  // Reads it on another thread, with what it needs.
  Routine Prepare(std::string pakName);

  // Ends one use.
  void UnloadAsset(const std::string& pakName);
  // Everything that is neither used nor waited for.
  void UnloadNullReferenceAB();
  void UnloadAllLoadedAB();
  std::vector<std::string> GetLoadedABsInfo() const;

 private:
  using Names = std::vector<std::string>;
  struct AssetBundleItem {
    Owned<AssetBundle> assetBundle;
    bool IsStatic = false;
    int Referenced = 0;
  };

  struct Request {
    std::string assetName;
    UAssetType type;
    Callback<const Asset&> loaded;
  };

  // Empty, and a line in the log, for a bundle that isn't listed. Names are listed in lower case.
  std::string GetCheckABName(std::string pakName) const;
  // What the bundle needs itself.
  Names GetDependencies(const std::string& abName) const;
  // The bundle at the end, everything that it depends on before it.
  Names GetAllNeeded(const std::string& abName) const;
  void AddNeeded(const std::string& abName, std::set<std::string>& seen, Names& needed) const;

  void SyncLoadAssetBundle(const std::string& abName);
  // Serves all requests that wait for the bundle.
  Routine OnGetAssetBundle(std::string abName);
  Routine OnLoadAssetBundle(std::string abName);
  void Add(const std::string& abName, Owned<AssetBundle> bundle);
  // Both it and what it needs.
  bool IsComplete(const std::string& abName) const;
  Asset TakeAsset(const std::string& abName, const std::string& assetName, UAssetType type);
  // By users, requests that wait or other bundles.
  bool IsNeeded(const std::string& abName) const;
  // And what nobody needs then either.
  void InternalUnloadAB(const std::string& abName);

  std::map<std::string, Names> dependencies_;  // of every bundle that there is
  std::map<std::string, AssetBundleItem> loadedABItemDic_;
  std::set<std::string> staticAssetBundleList_;
  std::set<std::string> reading_;
  std::map<std::string, std::vector<Request>> requests_;  // by their bundles
  std::multiset<std::string> wanted_;                     // by requests that wait
};

}  // namespace velomir
