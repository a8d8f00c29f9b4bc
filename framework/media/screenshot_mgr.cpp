#include "framework/media/screenshot_mgr.h"

#include "engine/draw/display.h"
#include "engine/files/files.h"

namespace velomir {

Routine ScreenshotMgr::Capture(Rect part) {
  co_await EndOfFrame();
  if (Display::IsOpen()) Display::SavePng(DataFolder() / "Screenshot.png", part);
}

}  // namespace velomir
