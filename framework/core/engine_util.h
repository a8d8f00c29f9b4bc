#pragma once

#include <string_view>

#include "engine/scene/object.h"

namespace velomir {

// What a SceneObject doesn't do by itself for everything below it.
class EngineUtil {
 public:
  // The object itself or the first one below it with that name, parents first.
  static SceneObject* RecursionFind(SceneObject& object, std::string_view name);
  // Of everything that is drawn of the object and below it, as far as it is active.
  static void SetSortingOrder(SceneObject& object, int sortingOrder);
  static void SetLayer(SceneObject& object, int layer);
  static void DestroyAllChild(SceneObject& object);
};

// One coordinate at a time, in the parent.
class TransformExtend {
 public:
  static void SetLocalPostionX(SceneObject& tran, float x);
  static void SetLocalPostionY(SceneObject& tran, float y);
  static void SetLocalPostionZ(SceneObject& tran, float z);
  static void SetLocalScaleX(SceneObject& tran, float x);
  static void SetLocalScaleY(SceneObject& tran, float y);
  // Brought into 0 to 360 degrees.
  static void SetLocalEulerAngleZ(SceneObject& tran, float z);
};

}  // namespace velomir
