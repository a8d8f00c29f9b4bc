#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/scene/object.h"

namespace velomir {

// Copies of one object of the scene. The inactive ones are free and are used again, the oldest first.
class GObjectPool {
 public:
  // Free copies wait below one root, those in use live below the other, or else beside the template.
  explicit GObjectPool(SceneObject* prefab, SceneObject* releaseRoot = nullptr,
                       SceneObject* getRoot = nullptr);
  GObjectPool(GObjectPool&&) = default;
  ~GObjectPool() { Clear(); }

  SceneObject* Get();
  // Ignores what is none of its copies.
  void Release(SceneObject* object);
  void ReleaseAll();
  bool Contains(const SceneObject* object) const;
  void ClearNotActive();
  void Clear();

 private:
  std::vector<Ref<SceneObject>> objects_;
  Ref<SceneObject> prefab_, prefabRoot_, releaseRoot_, getRoot_;
};

// A pool for each template, by its path.
class GObjectsPool {
 public:
  using Loader = std::function<SceneObject*(const std::string& path)>;

  explicit GObjectsPool(Loader loader, SceneObject* releaseRoot = nullptr, SceneObject* getRoot = nullptr)
      : loader_(std::move(loader)), releaseRoot_(releaseRoot), getRoot_(getRoot) {}

  SceneObject* Get(const std::string& path);
  void Release(SceneObject* object);
  void ReleaseAll();
  void ClearPool(const std::string& path) { pools_.erase(path); }
  void Clear() { pools_.clear(); }

 private:
  Loader loader_;
  Ref<SceneObject> releaseRoot_, getRoot_;
  std::map<std::string, GObjectPool> pools_;
};

}  // namespace velomir
