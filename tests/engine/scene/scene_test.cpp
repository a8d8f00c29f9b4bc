/*
 * Checks the scene graph, component hooks, touch handling and rotation tweens by building objects
 * in the global World and stepping it by hand. Frame moves the clock and runs one round of the
 * world, so hooks that belong to a frame run when a test asks for it. Components made for the
 * tests append letters to a string the test owns, and the order of the letters is what gets
 * compared. PointerTest adds a camera and a picker, then feeds presses, moves and releases to the
 * PointerSystem without running frames.
 */
#include <gtest/gtest.h>

#include <string>

#include "engine/input/pointer_system.h"
#include "engine/scene/camera.h"
#include "engine/scene/renderers.h"
#include "engine/scene/scene_tweens.h"
#include "engine/scene/world.h"
#include "engine/time/time.h"

namespace velomir {
namespace {

class SceneTest : public testing::Test {
 protected:
  ~SceneTest() override { Globals::Clear(); }

  static std::string Names(const SceneObject& parent) {
    std::string names;
    for (int i = 0; i < parent.GetChildCount(); ++i) names += parent.GetChild(i)->name;
    return names;
  }
  // The clock moves first because the tweens take their deltas from it. Doomed objects go last, so
  // an object marked by Destroy still gets the update of that frame.
  static void Frame(float seconds = 0.02f) {
    Time& time = Time::Get();
    time.Advance(seconds);
    World& world = World::Get();
    world.StepStart();
    world.StepUpdate();
    Tween::StepAll(time.delta, time.realDelta);
    world.StepLate();
    world.DestroyDoomed();
  }
};

// The log lives outside the component, so the letters of OnDisabled and OnDestroyed can still be
// read once the component is gone.
struct Speaker : Component {
  explicit Speaker(std::string* log) : log(log) {}
  std::string* log;
  void OnCreated() override { *log += 'c'; }
  void OnEnabled() override { *log += 'e'; }
  void OnStart() override { *log += 's'; }
  void OnUpdate() override { *log += 'u'; }
  void OnDisabled() override { *log += 'd'; }
  void OnDestroyed() override { *log += 'x'; }
};

TEST_F(SceneTest, KeepsTheExactOrderOfChildren) {
  SceneObject& pile = *SceneObject::Create("pile");
  for (char c = 'a'; c < 'f'; ++c) SceneObject::Create(std::string(1, c), &pile);
  // The index counts in the list without the moved child: abcde less b is acde, and b at place 3
  // gives acdbe.
  pile.Find("b")->SetSiblingIndex(3);
  EXPECT_EQ(Names(pile), "acdbe");
  pile.Find("e")->SetAsFirstSibling();
  EXPECT_EQ(Names(pile), "eacdb");
  // An index past the end means the last place.
  pile.Find("a")->SetSiblingIndex(99);
  EXPECT_EQ(Names(pile), "ecdba");
  SceneObject& other = *SceneObject::Create("other");
  pile.Find("d")->SetParent(&other);
  EXPECT_EQ(Names(pile), "ecba");
  EXPECT_EQ(Names(other), "d");
  // By now d is a child of other, so this would close a ring.
  EXPECT_THROW(other.SetParent(other.GetChild(0)), std::logic_error);
}

TEST_F(SceneTest, KeepsAPlaceInTheWorldUnderAnotherParent) {
  SceneObject& parent = *SceneObject::Create("parent");
  parent.SetPosition({3, 4});
  parent.SetLocalScale(2);
  parent.SetLocalRotation({0, 0, 90});
  SceneObject& card = *SceneObject::Create("card");
  card.SetPosition({1, 2, 5});
  // With true the card stays where it was in the world: its offset of {-2, -2} from the parent is
  // turned back and halved into local values, and its scale of 1 becomes 0.5 under a parent scaled
  // by 2.
  card.SetParent(&parent, true);
  EXPECT_NEAR(card.GetPosition().x, 1, 1e-4);
  EXPECT_NEAR(card.GetPosition().y, 2, 1e-4);
  EXPECT_NEAR(card.GetPosition().z, 5, 1e-4);
  EXPECT_NEAR(card.GetLocalScale().x, 0.5f, 1e-4);
  card.SetParent(nullptr);
  EXPECT_NEAR(card.GetPosition().x, card.GetLocalPosition().x, 1e-6);
}

TEST_F(SceneTest, RunsTheHooksOfAComponentInOrder) {
  std::string log;
  SceneObject& object = *SceneObject::Create("object");
  object.Add<Speaker>(&log);
  EXPECT_EQ(log, "ce");
  Frame();
  Frame();
  // OnStart waits for the first frame and runs just before the first update, so two frames add s,
  // u and u.
  EXPECT_EQ(log, "cesuu");
  object.SetActive(false);
  Frame();
  object.SetActive(true);
  Frame();
  object.Destroy();
  // The inactive frame added nothing, and switching on again gave e without a second s. Destroy
  // itself adds no letter; d and x follow at the end of the next frame, after one more u.
  EXPECT_EQ(log, "cesuudeu");
  Frame();
  EXPECT_EQ(log, "cesuudeuudx");
}

TEST_F(SceneTest, DestroysAfterADelayAndLeavesHandlesEmpty) {
  Ref<SceneObject> object = SceneObject::Create("object");
  Ref<SceneObject> child = SceneObject::Create("child", object.Get());
  object->Destroy(0.05f);
  Frame();
  EXPECT_TRUE(child);
  // The frames reach 0.02, 0.04 and 0.06 seconds, so the delay of 0.05 runs out in the third, and
  // the child goes with its parent.
  Frame();
  Frame();
  EXPECT_FALSE(object);
  EXPECT_FALSE(child);
}

TEST_F(SceneTest, CopiesATemplateWithEverythingBelowIt) {
  SceneObject& original = *SceneObject::Create("box");
  SceneObject& lid = *SceneObject::Create("lid", &original);
  lid.SetLocalPosition({1, 2});
  lid.Add<BoxCollider>(Vec2{7, 8});
  SceneObject& copy = *original.Clone();
  EXPECT_EQ(copy.name, "box(Clone)");
  ASSERT_TRUE(copy.Find("lid"));
  EXPECT_EQ(copy.Find("lid")->GetLocalPosition(), Vec3(1, 2));
  EXPECT_EQ(copy.Find("lid")->Get<BoxCollider>()->size, (Vec2{7, 8}));
  // The copied collider must belong to the copied lid and not point back to the original.
  EXPECT_EQ(&copy.Find("lid")->Get<BoxCollider>()->GetObject(), copy.Find("lid"));
}

struct Toucher : Component {
  std::string* log;
  explicit Toucher(std::string* log) : log(log) {}
  bool OnPointer(PointerEvent& event) override {
    // Indexed by the number of the event type, so the letters have to follow the order of that
    // enum, and a new type needs its letter here.
    static constexpr const char* kLetters = "EXDUCLbdefs";
    *log += kLetters[static_cast<int>(event.type)];
    return true;
  }
};

class PointerTest : public SceneTest {
 protected:
  PointerTest() {
    SceneObject& eye = *SceneObject::Create("camera");
    eye.tag = "MainCamera";
    eye.Add<Camera>();
    PointerSystem::Get().AddPicker(&World::Get());
  }
  // The sortingOrder decides which of two overlapping cards is in front. The log must outlive the
  // card, which keeps a plain pointer to it.
  SceneObject& AddCard(Vec3 position, int order, std::string* log) {
    SceneObject& card = *SceneObject::Create("card");
    card.SetPosition(position);
    card.Add<CustomRenderer>().sortingOrder = order;
    card.Add<BoxCollider>();
    card.Add<Toucher>(log);
    return card;
  }
};

TEST_F(PointerTest, TheFrontMostThingGetsTheTouch) {
  std::string front, back;
  AddCard({0, 0}, 5, &front);
  AddCard({0.2f, 0}, 1, &back);
  PointerSystem& pointers = PointerSystem::Get();
  pointers.AddPicker(&World::Get());  // once more counts once
  EXPECT_EQ(pointers.PickAll({360, 640}).size(), 2u);
  // Both cards lie under this point, yet the one with order 5 takes the whole touch and the one
  // with order 1 hears nothing.
  pointers.Press(0, {360, 640});
  pointers.Release(0, {360, 640});
  EXPECT_EQ(front, "EDUC");
  EXPECT_EQ(back, "");
}

TEST_F(PointerTest, ADragEndsAfterUpAndClick) {
  std::string log;
  AddCard({0, 0}, 0, &log);
  PointerSystem& pointers = PointerSystem::Get();
  pointers.Press(0, {360, 640});
  // 5 pixels are too few to start a drag, 20 from the press are enough, and that one move then
  // sends both b and d.
  pointers.Move(0, {365, 640});
  EXPECT_EQ(log, "ED");
  pointers.Move(0, {380, 640});
  pointers.Release(0, {380, 640});
  EXPECT_EQ(log, "EDbdUCe");
}

TEST_F(PointerTest, AFingerThatIsTakenAwayClicksNothing) {
  std::string log;
  AddCard({0, 0}, 0, &log);
  PointerSystem& pointers = PointerSystem::Get();
  pointers.Press(0, {360, 640});
  pointers.Move(0, {380, 640});
  // Cancelling sends U and e but no C, and the release that follows finds no press to answer.
  pointers.CancelAll();
  pointers.Release(0, {380, 640});
  EXPECT_EQ(log, "EDbdUe");
}

TEST_F(PointerTest, AHandlerMayDestroyItsOwnObject) {
  struct Suicidal : Component {
    // The comma destroys the object first and then yields a constant, so no member is read after
    // the component is gone.
    bool OnPointer(PointerEvent&) override { return GetObject().DestroyNow(), true; }
  };
  std::string log;
  AddCard({0, 0}, 0, &log);
  SceneObject& front = *SceneObject::Create("front");
  front.Add<CustomRenderer>().sortingOrder = 9;
  front.Add<BoxCollider>();
  Ref<Suicidal> part = &front.Add<Suicidal>();
  // The press destroys the object, so the release has to cope with a target that no longer exists.
  PointerSystem::Get().Press(0, {360, 640});
  PointerSystem::Get().Release(0, {360, 640});
  EXPECT_FALSE(part);
}

TEST_F(SceneTest, TurnsTheShortWayRound) {
  SceneObject& object = *SceneObject::Create("object");
  object.SetLocalRotation({0, 0, 350});
  // From 350 the short way is 20 degrees up through 360, which would end at 370. The last step has
  // to write the 10 that was asked for, as the exact comparison demands.
  RotateTo(object, {0, 0, 10}, 0.1f)->SetEase(Ease::Linear);
  Frame(0.05f);
  Frame(0.05f);
  EXPECT_NEAR(std::remainder(object.GetLocalRotation().z, 360.f), 10, 1e-3);
  EXPECT_EQ(object.GetLocalRotation().z, 10);
}

}  // namespace
}  // namespace velomir
