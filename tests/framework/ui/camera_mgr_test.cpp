#include "framework/ui/camera_mgr.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/draw/display.h"
#include "engine/frame/engine.h"
#include "engine/scene/renderers.h"
#include "framework/ui/camera_adaptive.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

struct CameraMgrTest : testing::Test {
  CameraMgr& cameras = *CameraMgr::Instance();
  CameraMgrTest() {
    cameras.Init();
    UIMgr::Instance()->Init();
  }
  static void Frames(int count) {
    for (int i = 0; i < count; ++i) Engine::Get().Step(0.05f);
  }
};

TEST_F(CameraMgrTest, SeesTheWholeDesignOnEveryDisplay) {
  struct Case {
    Vec2 display;
    float halfHeight;
  };
  for (const auto& [display, halfHeight] :
       {Case{{720, 1280}, 6.4f}, Case{{1080, 2340}, 7.8f}, Case{{1536, 2048}, 6.4f}}) {
    Display::SetSize(display);
    Frames(1);
    EXPECT_NEAR(cameras.mainCamera->halfHeight, halfHeight, 0.001f);
    EXPECT_GE(cameras.mainCamera->GetHalfSize().x, 3.599f);

    // The middle of the world lies under the middle of the screens, and the way back leads there.
    const Vec3 middle = cameras.mainCameraGo->GetPosition();
    const Vec2 onScreen = cameras.WorldPosToUIPos(middle + Vec3{1, 1});
    const Vec2 centre = UIMgr::Instance()->GetStage().GetSize() * 0.5f;
    EXPECT_NEAR(onScreen.x, centre.x + 100, 0.1f);
    EXPECT_NEAR(onScreen.y, centre.y - 100, 0.1f);
    EXPECT_NEAR(cameras.UIPosToWorldPos(onScreen).x, middle.x + 1, 0.001f);
  }
}

TEST_F(CameraMgrTest, ASecondCameraSeesItsOwnLayer) {
  cameras.CreateUICamera();
  EXPECT_EQ(cameras.mainCamera->layers & cameras.uiCamera->layers, 0);
  EXPECT_FALSE(cameras.uiCamera->clearsDisplay);
  Display::SetSize({1080, 2340});
  Frames(1);
  EXPECT_EQ(cameras.uiCamera->halfHeight, cameras.mainCamera->halfHeight);
  const Vec2 above =
      cameras.UIPosToViewportPoint(cameras.uiCamera->GetObject().GetPosition() + Vec3{0, 3.9f});
  EXPECT_NEAR(above.x, 0.5f, 0.001f);
  EXPECT_NEAR(above.y, 0.75f, 0.001f);
}

TEST_F(CameraMgrTest, AnotherCameraSeesTheTableFromItsOwnPlace) {
  const Vec3 middle = cameras.mainCameraGo->GetPosition();
  Camera& other = cameras.CreateOtherCamera(middle + Vec3{1, 0, -10}, {0, 60, 90});
  EXPECT_EQ(other.layers, cameras.mainCamera->layers);
  EXPECT_FALSE(other.clearsDisplay);
  for (const auto& [display, degrees] : {std::pair<Vec2, float>{{720, 1280}, 60}, {{1080, 2340}, 73.125f}}) {
    Display::SetSize(display);
    Frames(1);
    const float halfHeight = 10 * std::tan(degrees / 2 * kPi / 180);
    EXPECT_NEAR(other.halfHeight, halfHeight, 0.001f);
    // Turned to the left, it sees what lies above its place at the right, and half as wide from the side.
    const Vec2 seen = other.WorldToDisplay(middle + Vec3{1, 2}) - display * 0.5f;
    EXPECT_NEAR(seen.x, display.y / 2 / halfHeight, 0.1f);
    EXPECT_NEAR(seen.y, 0, 0.1f);
  }
  const Ref<Camera> first = &other;
  cameras.CreateOtherCamera(middle, {});
  Frames(1);
  EXPECT_FALSE(first);
}

TEST_F(CameraMgrTest, APictureFillsEveryDisplay) {
  auto& map = *SceneObject::Create("map");
  const Vec2 size = map.Add<SpriteRenderer>("Sprite/Maps/2").GetSize();
  for (const Vec2 display : {Vec2{1080, 2340}, Vec2{1536, 2048}}) {
    Display::SetSize(display);
    Frames(1);
    map.GetComponentOrAdd<SpriteFullAdaptive>().DoAdaptive();
    const Vec2 corner = size * (0.5f / kPixelsPerUnit), scale = map.GetLocalScale().XY();
    const Vec3 place = map.GetPosition() + Vec3{corner.x * scale.x, corner.y * scale.y};
    EXPECT_LT((cameras.mainCamera->WorldToDisplay(place) - Vec2{display.x, 0}).Length(), 1);
  }
}

TEST_F(CameraMgrTest, ACameraCanKeepAWidthInSight) {
  Display::SetSize({720, 1280});
  auto& camera = SceneObject::Create("eye")->Add<Camera>();
  camera.halfHeight = 4;
  camera.GetObject().Add<Camera2DBGAdaptive>();
  Frames(1);
  EXPECT_NEAR(camera.GetHalfSize().x, 3.2f, 0.001f);
}

TEST_F(CameraMgrTest, TremblesOnceAndEndsWhereItWas) {
  const Vec3 before = cameras.mainCameraGo->GetLocalPosition();
  cameras.ShakeGamePlayCamera();
  Frames(3);
  cameras.ShakeGamePlayCamera();
  EXPECT_NE(cameras.mainCameraGo->GetLocalPosition(), before);
  Frames(20);
  EXPECT_EQ(cameras.mainCameraGo->GetLocalPosition(), before);
}

}  // namespace
}  // namespace velomir
