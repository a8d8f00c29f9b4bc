#pragma once

#include <cstdlib>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/object.h"

namespace velomir {

class SpriteRenderer;

// What a SceneObject doesn't do by itself for everything below it.
class EngineUtil {
 public:
  static SceneObject* Instantiate(const SceneObject& original) { return original.Clone(); }
  // None and what is gone already are ignored.
  static void Destroy(const Ref<SceneObject>& object, float time = 0) {
    if (object) object->Destroy(time);
  }
  static bool CompareTag(const SceneObject& object, std::string_view tag) { return object.tag == tag; }
  // An object with nothing but a picture, named after it.
  static SpriteRenderer& CreateSpriteGameObject(const std::string& sprite, int sortOrder = 0);

  // The object itself or the first one below it with that name, parents first.
  static SceneObject* RecursionFind(SceneObject& object, std::string_view name);
  // Those with one of the names, parents first, and no more than there are names.
  static std::vector<SceneObject*> RecursionFindTransforms(SceneObject& object,
                                                           const std::vector<std::string>& names);

  // Of everything that is drawn of the object and below it, as far as it is active.
  static void SetSortingOrder(SceneObject& object, int sortingOrder);

  // For trying out what happens then.
  [[noreturn]] static void ForceCrash() { std::abort(); }
};

class GameObjectExtend {
 public:
  // Of the object and everything below it, as far as it is active.
  static void SetLayer(SceneObject& object, std::string_view layerName);
  static void DestroyAllChild(SceneObject& object);
};

// One coordinate at a time: in the world, or in the parent where the name says local.
class TransformExtend {
 public:
  using Tran = SceneObject&;
  static void SetPostionX(Tran tran, float x) { tran.SetPosition(With(&Vec3::x, x, tran.GetPosition())); }
  static void SetPostionY(Tran tran, float y) { tran.SetPosition(With(&Vec3::y, y, tran.GetPosition())); }
  static void SetPostionZ(Tran tran, float z) { tran.SetPosition(With(&Vec3::z, z, tran.GetPosition())); }
  static void SetLocalPostionX(Tran tran, float x) { SetLocalPostion(tran, &Vec3::x, x); }
  static void SetLocalPostionY(Tran tran, float y) { SetLocalPostion(tran, &Vec3::y, y); }
  static void SetLocalPostionZ(Tran tran, float z) { SetLocalPostion(tran, &Vec3::z, z); }
  static void SetLocalScaleX(Tran tran, float x) { SetLocalScale(tran, &Vec3::x, x); }
  static void SetLocalScaleY(Tran tran, float y) { SetLocalScale(tran, &Vec3::y, y); }
  static void SetLocalScaleZ(Tran tran, float z) { SetLocalScale(tran, &Vec3::z, z); }
  // As seen in the world, whatever its parents are turned by. Taken as it is.
  static void SetEulerAngleZ(Tran tran, float z) {
    const float turned = tran.GetParent() ? tran.GetParent()->GetRotation() : 0;
    tran.SetLocalRotation(With(&Vec3::z, z - turned, tran.GetLocalRotation()));
  }
  // These have no turned parents.
  static void SetEulerAngleX(Tran tran, float x) {
    tran.SetLocalRotation(With(&Vec3::x, x, tran.GetLocalRotation()));
  }
  static void SetEulerAngleY(Tran tran, float y) {
    tran.SetLocalRotation(With(&Vec3::y, y, tran.GetLocalRotation()));
  }
  // Of what is drawn of the object itself.
  static void SetColorAlpha(Tran tran, float alpha);
  // Brought into 0 to 360 degrees.
  static void SetLocalEulerAngleX(Tran tran, float x) { SetLocalEulerAngle(tran, &Vec3::x, x); }
  static void SetLocalEulerAngleY(Tran tran, float y) { SetLocalEulerAngle(tran, &Vec3::y, y); }
  static void SetLocalEulerAngleZ(Tran tran, float z) { SetLocalEulerAngle(tran, &Vec3::z, z); }

 private:
  using Axis = float Vec3::*;
  static Vec3 With(Axis axis, float value, Vec3 vector) { return vector.*axis = value, vector; }
  static void SetLocalPostion(Tran tran, Axis axis, float value) {
    tran.SetLocalPosition(With(axis, value, tran.GetLocalPosition()));
  }
  static void SetLocalScale(Tran tran, Axis axis, float value) {
    tran.SetLocalScale(With(axis, value, tran.GetLocalScale()));
  }
  static void SetLocalEulerAngle(Tran tran, Axis axis, float degrees);
};

// Settings of an object in one line:
//   GameObjectChainExtend(card).Name("ace").SortingOrder(3).Show();
class GameObjectChainExtend {
 public:
  explicit GameObjectChainExtend(SceneObject& object) : object_(object) {}

  auto& Show() { return object_.SetActive(true), *this; }
  auto& Hide() { return object_.SetActive(false), *this; }
  auto& Name(std::string name) { return object_.name = std::move(name), *this; }
  auto& Layer(std::string_view layerName) { return GameObjectExtend::SetLayer(object_, layerName), *this; }
  auto& SortingOrder(int sortingOrder) { return EngineUtil::SetSortingOrder(object_, sortingOrder), *this; }

  auto& DOSetParent(SceneObject* parent, bool worldPositionStays = false) {
    return object_.SetParent(parent, worldPositionStays), *this;
  }
  auto& DOSetSiblingIndex(int index) { return object_.SetSiblingIndex(index), *this; }
  auto& DOSetAsFirstSibling() { return object_.SetAsFirstSibling(), *this; }
  auto& DOSetAsLastSibling() { return object_.SetAsLastSibling(), *this; }
  auto& Position(Vec3 position) { return object_.SetPosition(position), *this; }
  // About z only, as the world is flat.
  auto& Rotation(float degrees) { return TransformExtend::SetEulerAngleZ(object_, degrees), *this; }
  auto& DOSetPositionAndRotation(Vec3 position, float degrees) {
    return Position(position).Rotation(degrees);
  }
  auto& LocalPosition(Vec3 position) { return object_.SetLocalPosition(position), *this; }
  auto& LocalRotation(Vec3 degrees) { return object_.SetLocalRotation(degrees), *this; }
  auto& LocalScale(float scale) { return object_.SetLocalScale(scale), *this; }
  auto& LocalScale(Vec3 scale) { return object_.SetLocalScale(scale), *this; }

  // Returns none, for whoever held it.
  std::nullptr_t DestroySelf(float time = 0) { return object_.Destroy(time), nullptr; }

 private:
  SceneObject& object_;
};
using ComponentChainExtend = GameObjectChainExtend;

struct VectorConst {
  static constexpr Vec2 HalfV2{0.5f, 0.5f};
  static constexpr Vec3 XMirrorV3{-1, 1, 1};  // the scale that shows a thing as in a mirror
};

struct VectorUtil {
  static constexpr Vec2 GetSameXY(float value) { return {value, value}; }
  static constexpr Vec3 GetSameXY1(float value) { return {value, value, 1}; }
  static constexpr Vec3 GetSameXYCustomZ(float value, float z) { return {value, value, z}; }
};

}  // namespace velomir
