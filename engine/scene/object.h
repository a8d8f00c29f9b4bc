#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/math.h"
#include "engine/base/ref.h"
#include "engine/input/pointer.h"
#include "engine/scene/component.h"

namespace velomir {

// A named object of the world: a place, ordered children and components. Parents own their children, the
// world owns those without a parent; everybody else holds a Ref<SceneObject>.
class SceneObject : public PointerTarget {
 public:
  static SceneObject* Create(std::string name, SceneObject* parent = nullptr);

  std::string name;
  std::string tag;
  int layer = 0;

  // --- The tree. Card piles are the child order of their objects, so order is exact.
  SceneObject* GetParent() const { return parent_; }
  // As the last child. Its place in the world stays, or else its place in its parent.
  void SetParent(SceneObject* parent, bool keepsWorldPlace = false);
  int GetChildCount() const { return static_cast<int>(children_.size()); }
  SceneObject* GetChild(int index) const;
  int GetSiblingIndex() const;
  void SetSiblingIndex(int index);  // beyond the end means the end
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling();
  // The first child on a path such as "Body/Glow"; only direct children for a single name.
  SceneObject* Find(std::string_view path) const;
  // The first of that name in the whole world, in tree order, active ones only.
  static SceneObject* FindInWorld(std::string_view name);
  // Itself and everything below it, parents first.
  void Walk(const std::function<void(SceneObject&)>& visit);

  // --- Where it is. Rotations are degrees about each axis; one about x or y makes a flat thing narrower.
  Vec3 GetLocalPosition() const { return position_; }
  Vec3 GetLocalRotation() const { return rotation_; }
  Vec3 GetLocalScale() const { return scale_; }
  void SetLocalPosition(Vec3 position);
  void SetLocalRotation(Vec3 degrees);
  void SetLocalScale(Vec3 scale);
  void SetLocalScale(float scale) { SetLocalScale({scale, scale, scale}); }
  Vec3 GetPosition() const;
  void SetPosition(Vec3 position);
  float GetRotation() const;  // about z, in the world
  const Affine& GetWorldPlace() const;

  // --- Life
  bool IsActive() const { return isActive_; }
  bool IsActiveInWorld() const;
  void SetActive(bool isActive);
  // At the end of the frame, or after some game seconds.
  void Destroy(float delay = 0);
  void DestroyNow();
  // Survives a change of scenes.
  bool isPersistent = false;

  // A copy with everything below it, named like this one plus "(Clone)".
  SceneObject* Clone(SceneObject* parent = nullptr) const;

  // --- Components. Copies of the object get copies of them; one that holds what can't be copied deletes its
  // copy constructor and is left out.
  template<class T, class... Args>
  T& Add(Args&&... args) {
    Owned<T> component(new T(std::forward<Args>(args)...));
    T& added = *component;
    Copier copier = nullptr;
    if constexpr (std::is_copy_constructible_v<T>) {
      copier = [](const Component& c) -> Component* { return new T(static_cast<const T&>(c)); };
    }
    Adopt(std::move(component), copier);
    return added;
  }
  template<class T>
  T* Get() const {
    for (const Part& part : parts_) {
      if (auto* found = dynamic_cast<T*>(part.component.get())) return found;
    }
    return nullptr;
  }
  template<class T>
  std::vector<T*> GetAll() const {
    std::vector<T*> found;
    for (const Part& part : parts_) {
      if (auto* one = dynamic_cast<T*>(part.component.get())) found.push_back(one);
    }
    return found;
  }
  template<class T>
  T& GetComponentOrAdd() {
    T* found = Get<T>();
    return found ? *found : Add<T>();
  }
  // On itself or below, parents first.
  template<class T>
  T* GetBelow() const {
    if (T* found = Get<T>()) return found;
    for (const auto& child : children_) {
      if (T* found = child->template GetBelow<T>()) return found;
    }
    return nullptr;
  }
  void Remove(Component* component);

  // --- Pointer events go to its components, then to its parents.
  bool OnPointer(PointerEvent& event) override;
  Ref<PointerTarget> GetPointerParent() const override { return parent_; }

  ~SceneObject() override;

 private:
  friend class World;
  using Copier = Component* (*)(const Component&);
  struct Part {
    Owned<Component> component;
    Copier copier = nullptr;
  };

  explicit SceneObject(std::string name) : name(std::move(name)) {}
  std::vector<Owned<SceneObject>>& Siblings() const;
  void Adopt(Owned<Component> component, Copier copier);
  void CopyInto(SceneObject& copy) const;
  void MarkMoved();
  void UpdateLiveness(bool isParentActive);
  void SayGoodbye();
  void RetireTree();

  SceneObject* parent_ = nullptr;
  std::vector<Owned<SceneObject>> children_;
  std::vector<Part> parts_;
  Vec3 position_, rotation_, scale_{1, 1, 1};
  mutable Affine worldPlace_;
  mutable bool isPlaceKnown_ = false;
  bool isActive_ = true;
  bool isDoomed_ = false;
  bool hasSaidGoodbye_ = false;
};

}  // namespace velomir
