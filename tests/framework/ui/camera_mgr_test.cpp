#include "framework/ui/camera_mgr.h"

#include <gtest/gtest.h>

#include "engine/draw/display.h"
#include "engine/frame/engine.h"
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
