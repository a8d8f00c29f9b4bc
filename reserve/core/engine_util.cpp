/*
 * Finds parts below a scene object by name, and changes layer, order, tint or angle of objects.
 * SetLayer and SetSortingOrder share WalkActive, which leaves out inactive branches, whereas
 * RecursionFind looks into those too.
 */
#include "reserve/core/engine_util.h"

#include <algorithm>

#include "engine/scene/renderers.h"
#include "framework/ui/layer_mask_const.h"

namespace velomir {
namespace {

void WalkActive(SceneObject& object, const std::function<void(SceneObject&)>& visit) {
  // The object at the top is visited without asking whether it is active; only children are asked,
  // and an inactive one hides its whole branch.
  visit(object);
  for (int i = 0; i < object.GetChildCount(); ++i) {
    if (object.GetChild(i)->IsActive()) WalkActive(*object.GetChild(i), visit);
  }
}

}  // namespace

SceneObject* EngineUtil::RecursionFind(SceneObject& object, std::string_view name) {
  if (object.name == name) return &object;
  for (int i = 0; i < object.GetChildCount(); ++i) {
    // Searches the whole branch of one child before the next, so a deep match in the first child
    // wins over the second child itself.
    if (SceneObject* found = RecursionFind(*object.GetChild(i), name)) return found;
  }
  return nullptr;
}

std::vector<SceneObject*> EngineUtil::RecursionFindTransforms(SceneObject& object,
                                                              const std::vector<std::string>& names) {
  std::vector<SceneObject*> found;
  object.Walk([&](SceneObject& part) {
    const bool isWanted = std::find(names.begin(), names.end(), part.name) != names.end();
    // The result follows the order of the walk, not that of names, so an index in one doesn't fit
    // the other.
    if (isWanted && found.size() < names.size()) found.push_back(&part);
  });
  return found;
}

SpriteRenderer& EngineUtil::CreateSpriteGameObject(const std::string& sprite, int sortOrder) {
  // "ui/cards/ace" gives "ace". Without a slash rfind returns npos, and npos + 1 is 0, which takes
  // the whole name.
  return SceneObject::Create(sprite.substr(sprite.rfind('/') + 1))->Add<SpriteRenderer>(sprite, sortOrder);
}

void EngineUtil::SetSortingOrder(SceneObject& object, int sortingOrder) {
  WalkActive(object, [&](SceneObject& part) {
    // All renderers get the same number, so differences they had among themselves are gone
    // afterwards.
    for (Renderer* renderer : part.GetAll<Renderer>()) renderer->sortingOrder = sortingOrder;
  });
}

void GameObjectExtend::SetLayer(SceneObject& object, std::string_view layerName) {
  const int layer = LayerMaskConst::NameToLayer(layerName);
  WalkActive(object, [&](SceneObject& part) { part.layer = layer; });
}

void GameObjectExtend::DestroyAllChild(SceneObject& object) {
  for (int i = 0; i < object.GetChildCount(); ++i) object.GetChild(i)->Destroy();
}

void TransformExtend::SetColorAlpha(Tran tran, float alpha) {
  if (auto* renderer = tran.Get<Renderer>()) renderer->tint.a = alpha;
}

void TransformExtend::SetLocalEulerAngle(Tran tran, Axis axis, float degrees) {
  // -90 / 360 rounds down to -1, so 360 is added and 270 comes out; -360 gives 0.
  if (degrees < 0) degrees -= 360 * std::floor(degrees / 360);
  // 450 / 360 rounds up to 2, less 1 is one turn, which leaves 90. Rounding up keeps whole turns
  // at 360: 720 becomes 360, not 0.
  if (degrees > 360) degrees -= 360 * (std::ceil(degrees / 360) - 1);
  tran.SetLocalRotation(With(axis, degrees, tran.GetLocalRotation()));
}

}  // namespace velomir
