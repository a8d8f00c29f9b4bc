#include "framework/core/event_util.h"

#include <gtest/gtest.h>

#include "engine/scene/camera.h"
#include "engine/scene/renderers.h"

namespace velomir {
namespace {

constexpr Vec2 kMiddle{360, 640}, kCorner{10, 10};

// Notes what it gets and hands it on to what lies beneath.
struct Glass : Component {
  std::string* log = nullptr;
  bool isPenetrateOnce = false;
  bool OnPointer(PointerEvent& event) override {
    *log += GetObject().name;
    if (GetObject().name == "top" && event.type == PointerEventType::Down) {
      EventUtil::PenetrateExecuteClick(event, &GetObject(), isPenetrateOnce);
    }
    return true;
  }
};

TEST(EventUtil, HandsAPressOnToWhatLiesBeneath) {
  SceneObject* eye = SceneObject::Create("eye");
  eye->tag = "MainCamera";
  eye->Add<Camera>();
  PointerSystem::Get().AddPicker(&World::Get());
  std::string log;
  for (const char* name : {"bottom", "middle", "top"}) {
    SceneObject* pane = SceneObject::Create(name);
    pane->Add<BoxCollider>();
    pane->Add<Glass>().log = &log;
  }
  const auto press = [&](bool isOnce) {
    SceneObject::FindInWorld("top")->Get<Glass>()->isPenetrateOnce = isOnce;
    log.clear();
    PointerSystem::Get().Press(0, kMiddle);
    EXPECT_TRUE(EventUtil::IsPointerOnEventObj());
    EXPECT_EQ(EventUtil::GetTopRaycastResult(), SceneObject::FindInWorld("top"));
    PointerSystem::Get().CancelAll();
    return log;
  };
  press(true);  // the first one enters, too
  EXPECT_EQ(press(true), "topmiddletop");
  EXPECT_EQ(press(false), "topmiddlebottomtop");

  PointerSystem::Get().Press(0, kCorner);
  EXPECT_TRUE(EventUtil::HasRaycastResult()) << "over empty space";
  PointerSystem::Get().CancelAll();
  EventUtil::Set2DRaycasterEnabled(false);
  EXPECT_TRUE(EventUtil::GetPosRaycastResults(kMiddle).empty());
}

}  // namespace
}  // namespace velomir
