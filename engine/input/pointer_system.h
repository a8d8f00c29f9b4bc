#pragma once

#include <functional>
#include <map>
#include <vector>

#include "engine/base/global.h"
#include "engine/input/pointer.h"

namespace velomir {

// Turns what fingers and mice do into pointer events. The front-most target under the pointer gets them; on
// release the order is up, click, end of drag, drop.
class PointerSystem {
 public:
  static PointerSystem& Get() { return Globals::Get<PointerSystem>(); }

  // Asked in this order, front to back.
  void AddPicker(PointerPicker* picker);
  void AddFrontPicker(PointerPicker* picker) { pickers_.insert(pickers_.begin(), picker); }
  // Off while the game must not be touched at all.
  bool isEnabled = true;

  void Press(int pointer, Vec2 position);
  void Move(int pointer, Vec2 position);
  void Release(int pointer, Vec2 position);
  void Scroll(Vec2 position, Vec2 steps);
  // The system took the fingers away: nothing is clicked, a drag ends where it is.
  void CancelAll();
  // Long presses need the time.
  void Step();

  // Hands an event on to the targets beneath one, nearest first, until one takes it, which is returned.
  Ref<PointerTarget> PassOn(PointerEvent event, const PointerTarget* above);
  std::vector<Ref<PointerTarget>> PickAll(Vec2 position) const;
  // Where the first finger is that touches the display; none when no one does.
  std::optional<Vec2> GetTouch() const;
  // Where one touched it last.
  Vec2 GetLastPress() const { return lastPress_; }

  static constexpr float kDragDistance = 16;  // pixels of the design, before a press becomes a drag
  static constexpr float kDoubleClickTime = 0.3f;
  static constexpr float kDoubleClickDistance = 60;  // as far as a finger strays between two taps
  static constexpr float kLongPressTime = 0.6f;
  static constexpr float kReactionTime = 0.15f;  // nobody has seen yet what came of a tap

 private:
  struct Pointer {
    bool isDown = false, isDragging = false, isClickOff = false, isAlone = false, wasLongPressed = false;
    bool wasMeantItself = false;  // what was clicked, and not whatever lay there
    Vec2 position, pressedAt;
    double pressedSince = 0, clickedAt = -1;
    int clickCount = 0;
    Ref<PointerTarget> hovered, pressed, dragged, clicked;
  };

  // Gives it to the target or the nearest parent that takes it, which is returned.
  static Ref<PointerTarget> Bubble(Ref<PointerTarget> target, PointerEvent& event);
  Ref<PointerTarget> Send(const std::vector<Ref<PointerTarget>>& hits, PointerEvent& event);
  // `again` taps where it has just clicked.
  bool IsRash(const std::vector<Ref<PointerTarget>>& hits, const Pointer* again) const;
  PointerEvent MakeEvent(PointerEventType type, int id, const Pointer& pointer) const;
  void Cancel(int id, Pointer& pointer);
  void Hover(int id, Pointer& pointer, const std::vector<Ref<PointerTarget>>& hits);

  std::vector<Ref<PointerPicker>> pickers_;
  std::map<int, Pointer> pointers_;
  Vec2 lastPress_;
};

}  // namespace velomir
