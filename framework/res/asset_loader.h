#pragma once

#include <memory>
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
  std::shared_ptr<Texture> SyncLoadTexture(const std::string& path) {
    return SyncLoad<std::shared_ptr<Texture>>(path);
  }
  Ref<Font> SyncLoadFont(const std::string& path) { return SyncLoad<Ref<Font>>(path); }
  VideoClip SyncLoadVideoClip(const std::string& path) { return SyncLoad<VideoClip>(path); }
  Prefab SyncLoadPrefab(const std::string& path) { return SyncLoad<Prefab>(path); }
  // A new object made from a prefab.
  SceneObject* SyncLoadGameObject(const std::string& path, SceneObject* parent = nullptr) {
    return SyncLoadPrefab(path).Make(parent);
  }
  template<class T>
  T SyncLoad(const std::string& path) {
    return As<T>(SyncLoadTypeAsset({path, kTypeOf<T>}));
  }

  // --- Over some frames, or before the call returns if it `isSync`. Each calls back once with what the call
  // above would have returned: at once when that is cached, and never when the owner of the callback is gone.
  void LoadSprite(const std::string& path, Callback<Picture> loaded, bool isSync = false) {
    Load(path, std::move(loaded), isSync);
  }
  void LoadTexture(const std::string& path, Callback<std::shared_ptr<Texture>> loaded, bool isSync = false) {
    Load(path, std::move(loaded), isSync);
  }
  void LoadAudioClip(const std::string& path, Callback<Ref<AudioClip>> loaded, bool isSync = false) {
    Load(path, std::move(loaded), isSync);
  }
  void LoadTextAsset(const std::string& path, Callback<TextAsset> loaded, bool isSync = false) {
    Load(path, std::move(loaded), isSync);
  }
  void LoadFont(const std::string& path, Callback<Ref<Font>> loaded, bool isSync = false) {
    Load(path, std::move(loaded), isSync);
  }
  void LoadVideoClip(const std::string& path, Callback<VideoClip> loaded, bool isSync = false) {
    Load(path, std::move(loaded), isSync);
  }
  void LoadPrefab(const std::string& path, Callback<Prefab> loaded, bool isSync = false) {
    Load(path, std::move(loaded), isSync);
  }
  void LoadGameObject(const std::string& path, Callback<SceneObject*> loaded, bool isSync = false);
  template<class T>
  void Load(const std::string& path, Callback<T> loaded, bool isSync = false) {
    LoadTypeAsset({path, kTypeOf<T>},
                  Callback<const Asset&>::Detached(
                      [loaded = std::move(loaded)](const Asset& asset) { loaded(As<T>(asset)); }),
                  isSync);
  }

  // --- Kept for everybody, until this loader clears it.
  template<class T>
  T GetCache(const std::string& path) {
    return As<T>(GetCacheAsset({path, kTypeOf<T>}));
  }
  SceneObject* GetCacheGameObject(const std::string& path, SceneObject* parent = nullptr) {
    return GetCache<Prefab>(path).Make(parent);
  }
  Asset GetCacheAsset(const AssetId& id) { return AddCache(id, SyncLoadTypeAsset(id)); }
  // What is cached there already stays. Returns what is there now.
  Asset AddCache(const AssetId& id, const Asset& asset);
  // Forgets what this loader has brought into the cache, and nothing else.
  void ClearCache();

  // --- Of any type.
  virtual Asset SyncLoadTypeAsset(const AssetId& id);
  void LoadTypeAsset(const AssetId& id, Callback<const Asset&> loaded, bool isSync = false);
  // None when it is of another type.
  template<class T>
  static T As(const Asset& asset) {
    const T* found = std::get_if<T>(&asset);
    return found ? *found : T();
  }

 protected:
  // None when it isn't cached.
  virtual const Asset* FindInCache(const AssetId& id) const;

 private:
  std::vector<AssetId> cached_;
};

// For what a screen needs while it is open: everything that it loads at once is kept until the next switch of
// scenes.
class DynamicAssetLoader : public AssetLoader {
 public:
  Asset SyncLoadTypeAsset(const AssetId& id) override;

 private:
  const Asset* FindInCache(const AssetId& id) const override;
};

}  // namespace velomir
