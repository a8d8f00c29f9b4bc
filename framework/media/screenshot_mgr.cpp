/*
 * Saves the display, or a rectangle of it, from a routine at the end of the frame.
 */
#include "framework/media/screenshot_mgr.h"

#include "engine/draw/display.h"
#include "engine/files/files.h"

namespace velomir {

void ScreenshotMgr::CustomCaptureScreenshot() {
  // Fields count from the bottom, Rect from the top: captureY 100 and height 1280 on 1920 give
  // 540.
  const float top = Display::GetSize().y - static_cast<float>(captureY + captureHeight);
  Routine::Start(this, Capture({static_cast<float>(captureX), top, static_cast<float>(captureWidth),
                                static_cast<float>(captureHeight)}));
}

Routine ScreenshotMgr::Capture(Rect part) {
  co_await WaitForEndOfFrame();
  if (Display::IsOpen()) Display::SavePng(DataFolder() / "Screenshot.png", part);
}

}  // namespace velomir
