#pragma once

#include "engine/base/math.h"
#include "engine/time/routine.h"
#include "framework/core/singleton.h"

namespace velomir {

// Keeps a picture of the display as Screenshot.png in the data folder.
class ScreenshotMgr : public BaseMonoMgr<ScreenshotMgr> {
 public:
  // What `CustomCaptureScreenshot` takes: pixels of the display.
  Rect captured{0, 0, 720, 1280};

  // Both at the end of the frame.
  void CaptureScreenshot() { Routine::Start(this, Capture({})); }
  void CustomCaptureScreenshot() { Routine::Start(this, Capture(captured)); }

 private:
  Routine Capture(Rect part);
};

}  // namespace velomir
