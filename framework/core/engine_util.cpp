#include "framework/core/engine_util.h"

#include "engine/scene/renderers.h"

namespace velomir {
namespace {

void WalkActive(SceneObject& object, const std::function<void(SceneObject&)>& visit) {
  visit(object);
  for (int i = 0; i < object.GetChildCount(); ++i) {
    if (object.GetChild(i)->IsActive()) WalkActive(*object.GetChild(i), visit);
  }
}

}  // namespace

SceneObject* EngineUtil::RecursionFind(SceneObject& object, std::string_view name) {
  if (object.name == name) return &object;
  for (int i = 0; i < object.GetChildCount(); ++i) {
    if (SceneObject* found = RecursionFind(*object.GetChild(i), name)) return found;
  }
  return nullptr;
}

void EngineUtil::SetSortingOrder(SceneObject& object, int sortingOrder) {
  WalkActive(object, [&](SceneObject& part) {
    if (auto* renderer = part.Get<Renderer>()) renderer->sortingOrder = sortingOrder;
  });
}

void EngineUtil::SetLayer(SceneObject& object, int layer) {
  WalkActive(object, [&](SceneObject& part) { part.layer = layer; });
}

void EngineUtil::DestroyAllChild(SceneObject& object) {
  for (int i = 0; i < object.GetChildCount(); ++i) object.GetChild(i)->Destroy();
}

void TransformExtend::SetLocalPostionX(SceneObject& tran, float x) {
  const Vec3 place = tran.GetLocalPosition();
  tran.SetLocalPosition({x, place.y, place.z});
}
void TransformExtend::SetLocalPostionY(SceneObject& tran, float y) {
  const Vec3 place = tran.GetLocalPosition();
  tran.SetLocalPosition({place.x, y, place.z});
}
void TransformExtend::SetLocalPostionZ(SceneObject& tran, float z) {
  const Vec3 place = tran.GetLocalPosition();
  tran.SetLocalPosition({place.x, place.y, z});
}
void TransformExtend::SetLocalScaleX(SceneObject& tran, float x) {
  const Vec3 scale = tran.GetLocalScale();
  tran.SetLocalScale({x, scale.y, scale.z});
}
void TransformExtend::SetLocalScaleY(SceneObject& tran, float y) {
  const Vec3 scale = tran.GetLocalScale();
  tran.SetLocalScale({scale.x, y, scale.z});
}
void TransformExtend::SetLocalEulerAngleZ(SceneObject& tran, float z) {
  if (z < 0) z -= 360 * std::floor(z / 360);
  if (z > 360) z -= 360 * (std::ceil(z / 360) - 1);
  const Vec3 rotation = tran.GetLocalRotation();
  tran.SetLocalRotation({rotation.x, rotation.y, z});
}

}  // namespace velomir
