#pragma once

#include <cstdint>
#include <string>

#include "engine/base/math.h"

namespace velomir {

// Keys that the game knows by name; all others are Other, and what they type arrives as text.
enum class Key : std::uint8_t {
  Other,
  Back,  // Escape on a desktop
  Home,  // the phone's own, not the one that moves a caret
  Enter,
  Tab,
  Backspace,
  Delete,
  Left,
  Right,
  Up,
  Down,
  LineStart,
  LineEnd,
  Copy,  // with Control, as are the next three
  Cut,
  Paste,
  SelectAll,
  Console
};

// What the window was told since the frame before, in order.
struct DisplayEvent {
  enum class Type : std::uint8_t {
    PointerDown,
    PointerMove,
    PointerUp,
    Wheel,
    KeyDown,
    KeyUp,
    Text,
    FocusGained,
    FocusLost,
    Paused,
    Resumed,
    Resized,
    Quit
  };
  Type type;
  int pointer = 0;  // 0 is the mouse or the first finger
  Vec2 position;    // pixels of the display, y down
  Vec2 wheel;       // steps, y up
  Key key = Key::Other;
  std::string text;         // what was typed, UTF-8, or the name of the key
  bool isRepeated = false;  // by a key that is held down
};

}  // namespace velomir
