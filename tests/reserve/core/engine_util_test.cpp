/*
 * Checks helpers that search, change, copy and destroy scene objects, alone or with everything
 * below them. Destruction comes in two steps: objects are marked first and go when the world's
 * DestroyDoomed runs, so the tests call it before they look at the outcome.
 */
#include "reserve/core/engine_util.h"

#include <gmock/gmock.h>

#include "engine/scene/renderers.h"
#include "engine/scene/world.h"
#include "framework/core/event_util.h"
#include "framework/ui/layer_mask_const.h"

namespace velomir {
namespace {

TEST(EngineUtil, ReachesEverythingBelowAnObject) {
  SceneObject& card = *SceneObject::Create("card");
  SceneObject& face = *SceneObject::Create("face", &card);
  SceneObject& suit = *SceneObject::Create("suit", &face);
  SceneObject& hidden = *SceneObject::Create("hidden", &card);
  for (SceneObject* object : {&card, &suit, &hidden}) object->Add<SpriteRenderer>();
  // Hidden after it got its renderer, so the checks below show that sorting order and layer skip
  // inactive children.
  hidden.SetActive(false);

  EXPECT_EQ(EngineUtil::RecursionFind(card, "card"), &card);
  EXPECT_EQ(EngineUtil::RecursionFind(card, "suit"), &suit);
  EXPECT_EQ(EngineUtil::RecursionFind(card, "other"), nullptr);
  // Matches come in tree order, parent before child, not in the order of the names asked for.
  EXPECT_THAT(EngineUtil::RecursionFindTransforms(card, {"suit", "card"}),
              testing::ElementsAre(&card, &suit));
  EngineUtil::SetSortingOrder(card, 7);
  EXPECT_EQ(suit.Get<Renderer>()->sortingOrder, 7);
  EXPECT_EQ(hidden.Get<Renderer>()->sortingOrder, 0);
  GameObjectExtend::SetLayer(card, "UI");
  EXPECT_EQ(suit.layer, LayerMaskConst::UI);
  EXPECT_EQ(hidden.layer, LayerMaskConst::Default);
  GameObjectExtend::DestroyAllChild(card);
  World::Get().DestroyDoomed();
  // The inactive child is gone as well.
  EXPECT_EQ(card.GetChildCount(), 0);
}

TEST(EngineUtil, MakesAndEndsObjects) {
  auto& picture = EngineUtil::CreateSpriteGameObject("Sprite/Maps/2", 5);
  Ref<SceneObject> copy = EngineUtil::Instantiate(picture.GetObject());
  GameObjectChainExtend(*copy).Name("map").SortingOrder(6).Hide();
  EXPECT_FALSE(copy->IsActive());
  EXPECT_EQ(copy->Get<SpriteRenderer>()->sortingOrder, 6);
  // The object is named after the last part of its path.
  EXPECT_EQ(picture.GetObject().name, "2");
  EXPECT_EQ(picture.sortingOrder, 5);
  // A second reference watches the object, because the next line overwrites copy.
  const Ref<SceneObject> other = copy;
  copy = GameObjectChainExtend(*copy).DestroySelf();
  // The object is already marked here, and dead at the last call below; neither repeat may do
  // harm.
  EngineUtil::Destroy(other);
  World::Get().DestroyDoomed();
  EXPECT_TRUE(other.IsDead());
  EngineUtil::Destroy(other);
}

TEST(TransformExtend, SetsOneCoordinate) {
  SceneObject& card = *SceneObject::Create("card");
  card.SetLocalPosition({1, 2, 3});
  TransformExtend::SetLocalPostionY(card, 9);
  EXPECT_EQ(card.GetLocalPosition(), Vec3(1, 9, 3));
  // Angles end up from 0 to 360, with 360 itself allowed: -90 + 360 is 270, 370 - 360 is 10, 720
  // stops at 360, yet -360 arrives at 0.
  const std::pair<float, float> angles[] = {{-90, 270}, {720, 360}, {360, 360}, {370, 10}, {0, 0}, {-360, 0}};
  for (const auto& [set, kept] : angles) {
    TransformExtend::SetLocalEulerAngleZ(card, set);
    EXPECT_FLOAT_EQ(card.GetLocalRotation().z, kept);
  }
  SceneObject& turned = *SceneObject::Create("turned");
  turned.SetLocalRotation({0, 0, 30});
  card.SetParent(&turned);
  TransformExtend::SetEulerAngleZ(card, -90);
  // The parent is turned by 30, so a world angle of -90 needs -90 - 30 = -120 locally. Unlike the
  // local setter, this one does not bring the angle into 0 to 360.
  EXPECT_FLOAT_EQ(card.GetLocalRotation().z, -120);
}

struct Button : Component {
  int clicks = 0;
  bool OnPointer(PointerEvent& event) override {
    // Adds 1 for a click and 0 for any other type, so further pointer events of the same gesture
    // would not disturb the count.
    clicks += event.type == PointerEventType::Click;
    return true;
  }
};

TEST(EventUtil, ClicksAnObject) {
  SceneObject& object = *SceneObject::Create("button");
  auto& button = object.Add<Button>();
  EventUtil::ExecuteClickEvent(object);
  EXPECT_EQ(button.clicks, 1);
}

}  // namespace
}  // namespace velomir
