#include "reserve/ui/event_listener.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "engine/input/pointer_system.h"
#include "engine/scene/camera.h"
#include "engine/scene/renderers.h"
#include "engine/scene/world.h"

namespace velomir {
namespace {

constexpr Vec2 kMiddle{360, 640}, kCorner{10, 10};

struct EventListenerTest : testing::Test, Tracked {
  std::string log;

  EventListenerTest() {
    SceneObject* eye = SceneObject::Create("eye");
    eye->tag = "MainCamera";
    eye->Add<Camera>();
    PointerSystem::Get().AddPicker(&World::Get());
  }
  EventListener& MakeCard(const std::string& name, int order) {
    SceneObject* card = SceneObject::Create(name);
    card->Add<SpriteRenderer>("Sprite/Maps/2", order);
    EventListener& listener = EventListener::GetForm2D(*card);
    const auto note = [&](const char* what) {
      return VoidDataDelegate(this, [this, name, what] { log += name + what; });
    };
    listener.onClickDown = note(" down ");
    listener.onClickUp = note(" up ");
    listener.onClick = note(" click ");
    listener.onDblClick = note(" double ");
    listener.onLongPressUp = note(" long up ");
    return listener;
  }
  std::string Tap(float seconds = 0.05f, Vec2 releasedAt = kMiddle) {
    PointerSystem::Get().Press(0, kMiddle);
    for (float t = 0; t < seconds; t += 0.05f) Engine::Get().Step(0.05f);
    if (releasedAt != kMiddle) PointerSystem::Get().Move(0, releasedAt);
    for (float t = 0; t < seconds; t += 0.05f) Engine::Get().Step(0.05f);
    PointerSystem::Get().Release(0, releasedAt);
    return std::exchange(log, "");
  }
};

TEST_F(EventListenerTest, TellsClicksAndLongPresses) {
  EventListener& card = MakeCard("a", 1);
  EXPECT_EQ(Tap(), "a down a up a click ");
  EXPECT_EQ(Tap(), "a down a up a double a click ");
  EXPECT_EQ(Tap(1), "a down a up a long up a click ");
  card.onLongPress = {this, [this](SceneObject& object) { log += object.name + " long "; }};
  EXPECT_EQ(Tap(1), "a down a long a up a long up ");
  EXPECT_EQ(Tap(0.6f, kCorner), "a down a up ");
  EXPECT_NE(&card.GetBoxCollider2D(), card.GetObject().Get<BoxCollider>());
  EXPECT_EQ(&card.GetBoxCollider2D(), &card.GetBoxCollider());
}

TEST_F(EventListenerTest, TouchesReachOtherObjects) {
  EventListener& below = MakeCard("below", 1);
  below.onLongPress = {this, [this](SceneObject&) { log += "long "; }};
  SceneObject* above = SceneObject::Create("above");
  above->Add<SpriteRenderer>("Sprite/Maps/2", 2);
  above->Add<BoxCollider>(Vec2{100, 148});
  above->Add<EventPenetrater>();
  EXPECT_EQ(Tap(), "below down below up below click ");
  below.onBeginDrag = below.onEndDrag = {this, [this](PointerEvent&) { log += "drag "; }};
  EXPECT_EQ(Tap(0.2f, kCorner), "below down drag below up drag ");
  Engine::Get().Step(2);
  EXPECT_EQ(log, "");
  above->Remove(above->Get<EventPenetrater>());
  below.onBeginDrag = {};
  EXPECT_EQ(Tap(0.2f, kCorner), "below down below up drag ");

  EventListener& far = MakeCard("far", 0);
  far.GetObject().SetPosition({5, 5});
  Engine::Get().Step(1);
  above->Add<EventConnector>().listener = &far;
  EXPECT_EQ(Tap(), "far down far up far click ");
}

TEST_F(EventListenerTest, DragsReachOtherObjects) {
  const auto makeCard = [this](const std::string& name, int order) -> DragListener& {
    auto& card = DragListener::Get(MakeCard(name, order).GetObject());
    card.onBeginDrag = {this, [this, name](PointerEvent&) { log += name + " drag "; }};
    return card;
  };
  makeCard("lowest", 0);
  DragListener& low = makeCard("low", 1);
  SceneObject* above = SceneObject::Create("above");
  above->Add<SpriteRenderer>("Sprite/Maps/2", 2);
  above->Add<BoxCollider>(Vec2{100, 148});
  above->Add<DragPenetrater>().isPenetrateOnce = false;
  EXPECT_EQ(Tap(0.1f, kMiddle + Vec2{30, 30}), "low drag lowest drag ");
  EventPenetrater::Remove<DragPenetrater>(*above);
  Engine::Get().Step(0.1f);
  above->Add<DragConnector>().listener = &low;
  EXPECT_EQ(Tap(0.1f, kMiddle + Vec2{30, 30}), "low drag ");
}

}  // namespace
}  // namespace velomir
