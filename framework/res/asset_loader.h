#pragma once

#include <vector>

#include "engine/base/callback.h"
#include "framework/res/asset.h"

namespace velomir {

// Loads assets for one owner: a scene, a screen, a manager. What is cached already isn't read again.
class AssetLoader : public Tracked {
 public:
  // --- At once. A missing picture has a visible stand-in, anything else that is missing is none.
  Picture SyncLoadSprite(const std::string& path) { return SyncLoad<Picture>(path); }
  Ref<AudioClip> SyncLoadAudioClip(const std::string& path) { return SyncLoad<Ref<AudioClip>>(path); }
  TextAsset SyncLoadTextAsset(const std::string& path) { return SyncLoad<TextAsset>(path); }
  Prefab SyncLoadPrefab(const std::string& path) { return SyncLoad<Prefab>(path); }
  // A new object made from a prefab.
  SceneObject* SyncLoadGameObject(const std::string& path, SceneObject* parent = nullptr) {
    return SyncLoadPrefab(path).Make(parent);
  }
  template<class T>
  T SyncLoad(const std::string& path) {
    return As<T>(SyncLoadAsset({path, kTypeOf<T>}));
  }

  // --- Kept for everybody, until this loader clears it.
  template<class T>
  T GetCache(const std::string& path) {
    return As<T>(GetCacheAsset({path, kTypeOf<T>}));
  }
  SceneObject* GetCacheGameObject(const std::string& path, SceneObject* parent = nullptr) {
    return GetCache<Prefab>(path).Make(parent);
  }
  Asset GetCacheAsset(const AssetId& id);
  // Forgets what this loader has brought into the cache, and nothing else.
  void ClearCache();

  virtual Asset SyncLoadAsset(const AssetId& id);

 private:
  template<class T>
  static T As(const Asset& asset) {
    const T* found = std::get_if<T>(&asset);
    return found ? *found : T();
  }

  std::vector<AssetId> cached_;
};

// For what a screen needs while it is open: everything that it loads is kept until the next switch of scenes.
class DynamicAssetLoader : public AssetLoader {
 public:
  Asset SyncLoadAsset(const AssetId& id) override;
};

}  // namespace velomir
