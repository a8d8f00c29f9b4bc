/*
 * Turns SDL's queue into the game's own events. TakeEvents polls while a window is open and passes
 * each event to a Reader, which collects the ones that the game knows in their order. Positions
 * become pixels by way of Device's size, which a change of size updates for the events behind it.
 * The places of the fingers are kept in Device, because a touch can last over many calls while a
 * Reader lives for one.
 */
#include <algorithm>

#include "engine/draw/device.h"
#include "engine/draw/display.h"

namespace velomir {
namespace {

using Type = DisplayEvent::Type;

// Control is looked at first, so Control with C is Copy and not Other. Control with a key that
// isn't among the four falls through to the plain table: with Left it is still Left.
Key ToKey(const SDL_Keysym& key) {
  if (key.mod & KMOD_CTRL) {
    switch (key.sym) {
      case SDLK_c:
        return Key::Copy;
      case SDLK_x:
        return Key::Cut;
      case SDLK_v:
        return Key::Paste;
      case SDLK_a:
        return Key::SelectAll;
      default:
        break;
    }
  }
  switch (key.sym) {
    case SDLK_AC_BACK:
    case SDLK_ESCAPE:
      return Key::Back;
    case SDLK_AC_HOME:
      return Key::Home;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return Key::Enter;
    case SDLK_TAB:
      return Key::Tab;
    case SDLK_BACKSPACE:
      return Key::Backspace;
    case SDLK_DELETE:
      return Key::Delete;
    case SDLK_LEFT:
      return Key::Left;
    case SDLK_RIGHT:
      return Key::Right;
    case SDLK_UP:
      return Key::Up;
    case SDLK_DOWN:
      return Key::Down;
    case SDLK_HOME:
      return Key::LineStart;
    case SDLK_END:
      return Key::LineEnd;
    case SDLK_F1:
      return Key::Console;
    default:
      return Key::Other;
  }
}

// Fingers are counted from 0 in the order in which they come down; a lifted one frees its number.
int FindPointer(std::vector<SDL_FingerID>& fingers, SDL_FingerID finger, bool isLifted) {
  // Looks for the finger's own place, then for a free one, and only then adds one. With 5 and 8
  // down, lifting 5 leaves 0 and 8 and returns 0; a new finger 9 then takes place 0, while 8 keeps
  // its number 1. Places aren't erased, as that would renumber the fingers behind them.
  auto place = std::find(fingers.begin(), fingers.end(), finger);
  if (place == fingers.end()) place = std::find(fingers.begin(), fingers.end(), 0);
  if (place == fingers.end()) place = fingers.insert(place, finger);
  *place = isLifted ? 0 : finger;
  return static_cast<int>(place - fingers.begin());
}

class Reader {
 public:
  std::vector<DisplayEvent> events;

  void Read(const SDL_Event& event) {
    switch (event.type) {
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP:
        // Other buttons give no event, neither down nor up.
        if (event.button.button != SDL_BUTTON_LEFT) return;
        return AddMouse(event.type == SDL_MOUSEBUTTONDOWN ? Type::PointerDown : Type::PointerUp,
                        event.button.x, event.button.y);
      case SDL_MOUSEMOTION:
        return AddMouse(Type::PointerMove, event.motion.x, event.motion.y);
      case SDL_MOUSEWHEEL:
        AddMouse(Type::Wheel, event.wheel.mouseX, event.wheel.mouseY);
        // AddMouse has just added the event, so back() is the wheel's own.
        events.back().wheel = {event.wheel.preciseX, event.wheel.preciseY};
        return;
      case SDL_FINGERDOWN:
        return AddFinger(Type::PointerDown, event.tfinger);
      case SDL_FINGERMOTION:
        return AddFinger(Type::PointerMove, event.tfinger);
      case SDL_FINGERUP:
        return AddFinger(Type::PointerUp, event.tfinger);
      case SDL_KEYDOWN:
      case SDL_KEYUP:
        // The key's name is copied into the event, since SDL may reuse its buffer at the next
        // call.
        events.push_back({.type = event.type == SDL_KEYDOWN ? Type::KeyDown : Type::KeyUp,
                          .key = ToKey(event.key.keysym),
                          .text = SDL_GetKeyName(event.key.keysym.sym),
                          .isRepeated = event.key.repeat != 0});
        return;
      case SDL_TEXTINPUT:
        events.push_back({.type = Type::Text, .text = event.text.text});
        return;
      case SDL_WINDOWEVENT:
        return ReadWindow(event.window.event);
      // Phones report the background this way; a minimized window gives the same Paused in
      // ReadWindow.
      case SDL_APP_WILLENTERBACKGROUND:
        events.push_back({.type = Type::Paused});
        return;
      case SDL_APP_DIDENTERFOREGROUND:
        events.push_back({.type = Type::Resumed});
        return;
      case SDL_QUIT:
        events.push_back({.type = Type::Quit});
        return;
      default:
        return;
    }
  }

 private:
  void AddMouse(Type type, int x, int y) {
    // The mouse counts in points, of which some displays have fewer than pixels.
    int width = 1, height = 1;
    // With a window 400 points wide and 800 pixels of display, x = 100 becomes 200.
    SDL_GetWindowSize(device_.window, &width, &height);
    events.push_back({.type = type, .position = {x * device_.size.x / width, y * device_.size.y / height}});
  }

  void AddFinger(Type type, const SDL_TouchFingerEvent& finger) {
    // SDL's own numbers may begin with 0, which means "free" here.
    const int pointer = FindPointer(device_.fingers, finger.fingerId + 1, type == Type::PointerUp);
    // SDL gives a finger's place as a part of the window from 0 to 1: 0.25 across 720 pixels is
    // 180.
    events.push_back({.type = type,
                      .pointer = pointer,
                      .position = {finger.x * device_.size.x, finger.y * device_.size.y}});
  }

  void ReadWindow(Uint8 event) {
    // Reached for every window event, also those that add nothing below. The Gpu exists here
    // because events are read only while a window is open, and Open and Close keep the two
    // together.
    device_.gpu->Forget();
    switch (event) {
      case SDL_WINDOWEVENT_FOCUS_GAINED:
        events.push_back({.type = Type::FocusGained});
        return;
      case SDL_WINDOWEVENT_FOCUS_LOST:
        events.push_back({.type = Type::FocusLost});
        return;
      case SDL_WINDOWEVENT_MINIMIZED:
        events.push_back({.type = Type::Paused});
        return;
      // Also sent when a maximized window returns to its normal size, so Resumed can come without
      // a Paused before it.
      case SDL_WINDOWEVENT_RESTORED:
        events.push_back({.type = Type::Resumed});
        return;
      // Comes for changes by the program too, such as full screen. The size is stored before the
      // event is added, so whoever handles Resized already reads the new one.
      case SDL_WINDOWEVENT_SIZE_CHANGED: {
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(device_.window, &width, &height);
        device_.size = {static_cast<float>(width), static_cast<float>(height)};
        events.push_back({.type = Type::Resized});
        return;
      }
      default:
        return;
    }
  }

  Device& device_ = Device::Get();
};

}  // namespace

std::vector<DisplayEvent> Display::TakeEvents() {
  Reader reader;
  SDL_Event event;
  while (IsOpen() && SDL_PollEvent(&event)) reader.Read(event);
  // A member isn't moved out by a plain return; without the move the whole list would be copied.
  return std::move(reader.events);
}

}  // namespace velomir
