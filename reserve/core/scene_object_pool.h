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

// Copies of one object, each with a T of its own.
template<class T>
class UObjectPool {
 public:
  explicit UObjectPool(SceneObject* prefab, SceneObject* releaseRoot = nullptr,
                       SceneObject* getRoot = nullptr)
      : copies_(prefab, releaseRoot, getRoot) {}
  ~UObjectPool() { Clear(); }

  T* Get() {
    T& element = Find(copies_.Get());
    element.IsActive = true;
    element.OnGet();
    return &element;
  }
  void Release(T* element) {
    if (!element || !element->IsActive || !copies_.Contains(element->gameObject.Get())) return;
    copies_.Release(element->gameObject.Get());
    element->IsActive = false;
    element->OnRelease();
  }
  void ReleaseAll() {
    for (const auto& element : elements_) Release(element.get());
  }
  void ClearNotActive() {
    copies_.ClearNotActive();
    Drop([](const T& element) { return !element.IsActive; });
  }
  void Clear() {
    copies_.Clear();
    Drop([](const T&) { return true; });
  }

 private:
  T& Find(SceneObject* copy) {
    // Somebody else may have destroyed a copy.
    Drop([](const T& element) { return !element.gameObject; });
    for (const auto& element : elements_) {
      if (element->gameObject == copy) return *element;
    }
    T& element = *elements_.emplace_back(new T);
    element.gameObject = copy;
    element.OnInit();
    return element;
  }
  template<class Choice>
  void Drop(Choice isOver) {
    std::erase_if(elements_, [&](const Owned<T>& element) {
      if (!isOver(*element)) return false;
      element->OnDestroy();
      return true;
    });
  }

  GObjectPool copies_;
  std::vector<Owned<T>> elements_;
};

}  // namespace velomir
