#include "reserve/core/scene_object_pool.h"

#include <algorithm>

namespace velomir {

PoolPrefab::PoolPrefab(SceneObject* prefab, SceneObject* releaseRoot, SceneObject* getRoot)
    : prefab_(prefab), prefabRoot_(prefab->GetParent()), releaseRoot_(releaseRoot), getRoot_(getRoot) {}

void PoolPrefab::Take(SceneObject& copy) const {
  if (const auto& root = getRoot_ ? getRoot_ : prefabRoot_) copy.SetParent(root.Get());
  copy.SetActive(true);
}

void PoolPrefab::PutBack(SceneObject& copy) const {
  if (releaseRoot_) copy.SetParent(releaseRoot_.Get());
  copy.SetActive(false);
}

SceneObject* GObjectPool::Get() {
  std::erase_if(objects_, [](const auto& object) { return !object; });
  const auto free =
      std::find_if(objects_.begin(), objects_.end(), [](const auto& o) { return !o->IsActive(); });
  SceneObject* object = free != objects_.end() ? free->Get() : prefab_.MakeCopy();
  if (free == objects_.end()) objects_.push_back(object);
  prefab_.Take(*object);
  return object;
}

void GObjectPool::Release(SceneObject* object) {
  if (Contains(object)) prefab_.PutBack(*object);
}

void GObjectPool::ReleaseAll() {
  for (const auto& object : objects_) {
    if (object && object->IsActive()) Release(object.Get());
  }
}

bool GObjectPool::Contains(const SceneObject* object) const {
  return object && std::find(objects_.begin(), objects_.end(), object) != objects_.end();
}

void GObjectPool::ClearNotActive() {
  std::erase_if(objects_, [](const auto& object) {
    if (object && object->IsActive()) return false;
    if (object) object->Destroy();
    return true;
  });
}

void GObjectPool::Clear() {
  for (const auto& object : objects_) {
    if (object) object->Destroy();
  }
  objects_.clear();
}

SceneObject* GObjectsPool::Get(const std::string& path) {
  if (!pools_.contains(path)) RegisterNew(path);
  return pools_.at(path).Get();
}

void GObjectsPool::RegisterNew(const std::string& path) {
  pools_.emplace(path, GObjectPool(loader_(path), releaseRoot_.Get(), getRoot_.Get()));
}

void GObjectsPool::Release(SceneObject* object) {
  for (auto& [path, pool] : pools_) pool.Release(object);
}

void GObjectsPool::Release(const std::string& path, SceneObject* object) {
  const auto pool = pools_.find(path);
  if (pool != pools_.end()) pool->second.Release(object);
}

void GObjectsPool::ReleaseAll() {
  for (auto& [path, pool] : pools_) pool.ReleaseAll();
}

}  // namespace velomir
