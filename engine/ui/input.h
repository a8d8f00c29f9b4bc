#pragma once

#include "engine/draw/display_event.h"
#include "engine/ui/text.h"

namespace velomir {

// A line of text that the player types.
class UiInput : public UiText {
 public:
  ~UiInput() override;

  Event<> onChange;  // by the player
  Event<> onSubmit;  // the enter key

  void SetText(std::string_view text) override;
  const std::string& GetText() const override { return content_; }
  // Shown while it is empty.
  void SetHint(std::string_view hint);

  // The keys go to the one that has the focus.
  void Focus();
  void Blur();
  bool HasFocus() const;
  // For the frame: true when the event was meant for the focused one. Touching something else takes the
  // focus.
  static bool TakeEvent(const DisplayEvent& event);
  // The keys go to none: what lies beneath a dialog takes no more of them.
  static void BlurAll();

  bool Set(Property property, const PropertyValue& value) override;
  bool OnPointer(PointerEvent& event) override;

 protected:
  bool WantsTouch() const override { return true; }
  bool IsHit(Vec2 point) const override;
  // What is typed moves to the left instead.
  bool IsFitting() const override { return content_.empty(); }
  void DrawSelf(const UiPen& pen) const override;

 private:
  void Type(std::string_view text);
  bool Press(const DisplayEvent& event);
  void Erase(int from, int to);
  void Show();
  int Count() const;  // letters, not bytes
  // How far the line is moved to the left to keep the caret in sight.
  float GetScroll() const;

  std::string content_;
  std::string hint_;
  int limit_ = 0;  // none
  int caret_ = 0;
  Color color_ = GetColor();
  bool isPassword_ = false;
  bool isAllSelected_ = false;
};

}  // namespace velomir
