/*
 * Captures the whole display and then a custom rectangle, reading each picture back from the data
 * folder to compare its size. The capture is requested first and the file read after an engine
 * step.
 */
#include "framework/media/screenshot_mgr.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/draw/display.h"
#include "engine/draw/picture.h"
#include "engine/files/files.h"
#include "engine/frame/engine.h"

namespace velomir {
namespace {

TEST(ScreenshotMgr, KeepsWhatTheFrameHasDrawn) {
  // The driver has to be chosen before the display opens.
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  ASSERT_TRUE(Display::Open("test", {360, 640})) << Display::GetError();
  const auto sizeOfShot = [] {
    Engine::Get().Step(0.1f);
    return Pictures::FromBytes(ReadFile(DataFolder() / "Screenshot.png").value_or(""), "shot").size;
  };
  ScreenshotMgr& shots = *ScreenshotMgr::Instance();
  shots.CaptureScreenshot();
  EXPECT_EQ(sizeOfShot(), Vec2(360, 640));
  // Parts of it are beside and above the display.
  shots.captureX = 300, shots.captureY = 500, shots.captureWidth = 100, shots.captureHeight = 200;
  shots.CustomCaptureScreenshot();
  // From 300 only 60 of the 360 columns remain, and from 500 only 140 of the 640 rows.
  EXPECT_EQ(sizeOfShot(), Vec2(60, 140));
  unsetenv("SDL_VIDEODRIVER");
}

}  // namespace
}  // namespace velomir
