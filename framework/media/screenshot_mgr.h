#pragma once

#include "engine/base/math.h"
#include "engine/time/routine.h"
#include "framework/core/singleton.h"

namespace velomir {

// Keeps a picture of the display as Screenshot.png in the data folder.
class ScreenshotMgr : public BaseMonoMgr<ScreenshotMgr> {
 public:
  // What `CustomCaptureScreenshot` takes: pixels of the display, counted from its lower left corner.
  int captureX = 0, captureY = 0, captureWidth = 720, captureHeight = 1280;

  // Both at the end of the frame.
  void CaptureScreenshot() { Routine::Start(this, Capture({})); }
  void CustomCaptureScreenshot();

 private:
  Routine Capture(Rect part);
};

}  // namespace velomir
