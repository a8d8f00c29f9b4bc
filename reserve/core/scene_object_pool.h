#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/scene/object.h"

namespace velomir {

// The template of pooled copies, and where these live: free ones wait below one root, those in use are below
// the other, or else beside the template.
class PoolPrefab {
 public:
  PoolPrefab(SceneObject* prefab, SceneObject* releaseRoot, SceneObject* getRoot);

  SceneObject* MakeCopy() const { return prefab_->Clone(); }
  void Take(SceneObject& copy) const;
  void PutBack(SceneObject& copy) const;

 private:
  Ref<SceneObject> prefab_, prefabRoot_, releaseRoot_, getRoot_;
};

// Copies of one object of the scene. The inactive ones are free and are used again, the oldest first.
class GObjectPool {
 public:
  explicit GObjectPool(SceneObject* prefab, SceneObject* releaseRoot = nullptr,
                       SceneObject* getRoot = nullptr)
      : prefab_(prefab, releaseRoot, getRoot) {}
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
  PoolPrefab prefab_;
};

// A pool for each template, by its path.
class GObjectsPool {
 public:
  using Loader = std::function<SceneObject*(const std::string& path)>;

  explicit GObjectsPool(Loader loader = {}, SceneObject* releaseRoot = nullptr,
                        SceneObject* getRoot = nullptr)
      : loader_(std::move(loader)), releaseRoot_(releaseRoot), getRoot_(getRoot) {}

  // For the pools that are made from now on.
  void InitLoader(Loader loader) { loader_ = std::move(loader); }
  void InitRoot(SceneObject* releaseRoot, SceneObject* getRoot) {
    releaseRoot_ = releaseRoot;
    getRoot_ = getRoot;
  }

  SceneObject* Get(const std::string& path);
  void RegisterNew(const std::string& path);
  void Release(SceneObject* object);
  void Release(const std::string& path, SceneObject* object);
  void ReleaseAll();
  void ClearPool(const std::string& path) { pools_.erase(path); }
  void Clear() { pools_.clear(); }

 private:
  Loader loader_;
  Ref<SceneObject> releaseRoot_, getRoot_;
  std::map<std::string, GObjectPool> pools_;
};

// The logic on a pooled copy. It is made with the copy and used again with it.
class ReusbleUObject : public Tracked {
 public:
  Ref<SceneObject> gameObject;
  bool IsActive = false;

  virtual void OnInit() {}
  virtual void OnGet() {}
  virtual void OnRelease() {}
  virtual void OnDestroy() {}
};

// Copies of one object, each with a T of its own. Those whose T isn't active are free, hidden or not.
template<class T>
class UObjectPool {
 public:
  explicit UObjectPool(SceneObject* prefab, SceneObject* releaseRoot = nullptr,
                       SceneObject* getRoot = nullptr)
      : prefab_(prefab, releaseRoot, getRoot) {}
  ~UObjectPool() { Clear(); }

  T* Get() {
    // Somebody else may have destroyed a copy.
    Drop([](const T& element) { return !element.gameObject; });
    T& element = FindFree();
    prefab_.Take(*element.gameObject);
    element.IsActive = true;
    element.OnGet();
    return &element;
  }
  void Release(T* element) {
    if (!Contains(element) || !element->IsActive) return;
    if (element->gameObject) prefab_.PutBack(*element->gameObject);
    element->IsActive = false;
    element->OnRelease();
  }
  bool Contains(const T* element) const {
    return std::any_of(elements_.begin(), elements_.end(),
                       [&](const Owned<T>& one) { return one.get() == element; });
  }
  void ReleaseAll() {
    for (const auto& element : elements_) Release(element.get());
  }
  void ClearNotActive() {
    Drop([](const T& element) { return !element.IsActive; });
  }
  void Clear() {
    Drop([](const T&) { return true; });
  }

 private:
  T& FindFree() {
    for (const auto& element : elements_) {
      if (!element->IsActive) return *element;
    }
    T& element = *elements_.emplace_back(new T);
    element.gameObject = prefab_.MakeCopy();
    element.OnInit();
    return element;
  }
  template<class Choice>
  void Drop(Choice isOver) {
    std::erase_if(elements_, [&](const Owned<T>& element) {
      if (!isOver(*element)) return false;
      if (element->gameObject) element->gameObject->Destroy();
      element->OnDestroy();
      return true;
    });
  }

  PoolPrefab prefab_;
  std::vector<Owned<T>> elements_;
};

}  // namespace velomir
