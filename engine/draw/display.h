#pragma once

#include <string>
#include <vector>

#include "engine/base/math.h"
#include "engine/draw/display_event.h"

namespace velomir {

// The window that the game is drawn in. Everything works without one too: sizes are known and drawing does
// nothing.
class Display {
 public:
  // False when this machine has nothing to show a window on; the error then says so in one line. A window
  // that is too large for the desktop opens smaller, with the same proportions. With
  // SDL_VIDEODRIVER=offscreen everything is drawn as usual, for SavePng, and no window is seen.
  static bool Open(const std::string& title, Vec2 size);
  static void Close();
  static bool IsOpen();
  // The window takes the whole display, or gives it back.
  static void SwitchFullScreen();
  static const std::string& GetError();

  // Of the whole display; none without a window.
  struct Mode {
    int width = 0, height = 0, framesPerSecond = 0;
    float dotsPerInch = 0;
  };
  static Mode GetMode();
  static Vec2 GetSize();  // pixels
  // Without a window the size is whatever a test needs.
  static void SetSize(Vec2 size);
  // Pixels of the display for one of the design: 720 × 1280 of these always fit.
  static float GetScale();
  // What no notch or bar covers; the host tells its margins.
  static Rect GetSafeArea();
  static void SetMargins(float left, float top, float right, float bottom);

  static std::vector<DisplayEvent> TakeEvents();
  // Opens the keyboard of a phone; typed text arrives only while it is on.
  static void SetTextInput(bool isOn, Rect field = {});
  static void SetClipboard(const std::string& text);
  static std::string GetClipboard();

  // Shows what has been drawn if it is new, and waits as long as the frame rate asks; 0 doesn't wait.
  static void Present();
  static void SetFrameRate(int framesPerSecond);
  // How many pixels are drawn for one of the display, at most 1. Slow phones keep up with fewer.
  static void SetDetail(float detail);

  // Writes the last frame. An empty rectangle means all of it.
  static bool SavePng(const std::string& file, Rect part = {});
};

}  // namespace velomir
