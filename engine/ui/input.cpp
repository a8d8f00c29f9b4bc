/*
 * Edits one line of text with the keyboard. The global Focused names the one input that gets the
 * keys: TakeEvent hands it text and key presses, and Type and Press change content_ and caret_.
 * Show then derives what UiText displays, which may be dots or the hint, so content_ alone holds
 * the real text. Positions count letters, and ByteOf turns them into bytes just before the string
 * is changed.
 */
#include "engine/ui/input.h"

#include <algorithm>
#include <cmath>

#include "engine/base/global.h"
#include "engine/base/utf8.h"
#include "engine/draw/display.h"
#include "engine/time/time.h"
#include "engine/ui/look.h"

namespace velomir {
namespace {

// Shared by all inputs; an empty reference means that none has the focus.
struct Focused {
  Ref<UiInput> input;
};

// Where the letter of that index begins.
std::size_t ByteOf(const std::string& text, int letter) {
  // Bytes within a letter are passed over: in "éa" letter 1 begins at byte 2. An index past the
  // last letter gives the size of the text, so erasing there removes nothing.
  std::size_t at = 0;
  for (; at < text.size(); ++at) {
    if (IsFirstByte(text[at]) && letter-- == 0) break;
  }
  return at;
}

int CountLetters(std::string_view text) {
  return static_cast<int>(std::count_if(text.begin(), text.end(), IsFirstByte));
}

}  // namespace

// A phone's keyboard goes with the screen that it was opened for.
UiInput::~UiInput() {
  // Only a dead reference closes the keyboard; while a living input has the focus, the end of
  // another one leaves it open.
  if (!Globals::Has<Focused>() || !Globals::Get<Focused>().input.IsDead()) return;
  Globals::Get<Focused>().input = nullptr;
  Display::SetTextInput(false);
}

int UiInput::Count() const {
  return CountLetters(content_);
}

// Doesn't raise onChange, which is kept for the player's own edits.
void UiInput::SetText(std::string_view text) {
  content_ = text;
  caret_ = Count();
  isAllSelected_ = false;
  Show();
}

void UiInput::SetHint(std::string_view hint) {
  hint_ = hint;
  Show();
}

void UiInput::Show() {
  std::string shown = content_;
  if (isPassword_) {
    shown.clear();
    // One dot for each letter, so that caret_ fits the block that is shown as well as content_.
    for (int i = 0; i < Count(); ++i) shown += "•";
  }
  // The hint gives way as soon as the input has the focus, even while it is still empty.
  const bool isHint = content_.empty() && !HasFocus();
  SetColor(isHint ? Look::GetColor("soft") : color_);
  UiText::SetText(isHint ? hint_ : shown);
}

bool UiInput::HasFocus() const {
  return Globals::Get<Focused>().input == this;
}

void UiInput::Focus() {
  // The focus moves first: Show of the one before asks HasFocus and can then bring back its hint.
  const Ref<UiInput> before = std::exchange(Globals::Get<Focused>().input, this);
  if (before && before != this) before->Show();
  caret_ = Count();
  Show();
  Display::SetTextInput(true, GetDisplayRect());
}

void UiInput::Blur() {
  // Without this, an input that has no focus would close the keyboard of the one that has.
  if (!HasFocus()) return;
  Globals::Get<Focused>().input = nullptr;
  isAllSelected_ = false;
  Display::SetTextInput(false);
  Show();
}

void UiInput::BlurAll() {
  if (const Ref<UiInput> input = Globals::Get<Focused>().input) input->Blur();
}

bool UiInput::TakeEvent(const DisplayEvent& event) {
  const Ref<UiInput> input = Globals::Get<Focused>().input;
  if (!input) return false;
  switch (event.type) {
    case DisplayEvent::Type::PointerDown:
      if (!input->IsHit(input->FromDisplay(event.position))) input->Blur();
      // Not taken even after a Blur, so the same touch can still reach what it hit.
      return false;
    case DisplayEvent::Type::Text:
      return input->Type(event.text), true;
    case DisplayEvent::Type::KeyDown:
      return input->Press(event);
    default:
      return false;
  }
}

// Removes the letters from the first index up to, but not including, the second: Backspace at
// caret 3 erases 2 to 3.
void UiInput::Erase(int from, int to) {
  const std::size_t begin = ByteOf(content_, from);
  content_.erase(begin, ByteOf(content_, to) - begin);
  caret_ = from;
}

void UiInput::Type(std::string_view text) {
  if (std::exchange(isAllSelected_, false)) Erase(0, Count());
  std::string typed;
  // Counted after the selection is erased, so replaced text gives back its room. With a limit of 5
  // and 3 letters there, "abc" is cut to "ab".
  const int room = limit_ > 0 ? limit_ - Count() : INT32_MAX;
  for (const char c : text) {
    // Without the cast, bytes of letters beyond ASCII would be negative where char is signed, and
    // be dropped.
    if (static_cast<unsigned char>(c) >= ' ') typed += c;  // one line, no control characters
  }
  typed.resize(ByteOf(typed, std::max(0, room)));
  content_.insert(ByteOf(content_, caret_), typed);
  caret_ += CountLetters(typed);
  Show();
  onChange();
}

bool UiInput::Press(const DisplayEvent& event) {
  const std::string before = content_;
  // Each key ends the selection here; the cases that keep it put it back from wasAllSelected.
  const bool wasAllSelected = std::exchange(isAllSelected_, false);
  switch (event.key) {
    case Key::Backspace:
    case Key::Delete:
      if (wasAllSelected) {
        Erase(0, Count());
      } else if (event.key == Key::Backspace) {
        if (caret_ > 0) Erase(caret_ - 1, caret_);
      } else {
        Erase(caret_, caret_ + 1);
      }
      break;
    case Key::Left:
      caret_ = std::max(0, caret_ - 1);
      break;
    case Key::Right:
      caret_ = std::min(Count(), caret_ + 1);
      break;
    case Key::LineStart:
      caret_ = 0;
      break;
    case Key::LineEnd:
      caret_ = Count();
      break;
    case Key::SelectAll:
      isAllSelected_ = true;
      break;
    case Key::Copy:
    case Key::Cut:
      // Takes the whole line, selected or not. A password neither reaches the clipboard nor is
      // cut.
      if (!isPassword_) Display::SetClipboard(content_);
      isAllSelected_ = event.key == Key::Copy && wasAllSelected;
      if (event.key == Key::Cut && !isPassword_) Erase(0, Count());
      break;
    case Key::Paste:
      // Type replaces the line only if it still finds it selected. It also shows the text and
      // raises onChange, so nothing is left to do after it.
      isAllSelected_ = wasAllSelected;
      Type(Display::GetClipboard());
      return true;
    case Key::Enter:
      onSubmit();
      return true;
    case Key::Back:
      Blur();
      return true;
    default:
      isAllSelected_ = wasAllSelected;
      return false;
  }
  Show();
  if (content_ != before) onChange();
  return true;
}

// The frame around it belongs to it, too.
bool UiInput::IsHit(Vec2 point) const {
  // Counts to the left and right only, not above or below.
  constexpr float kFrame = 24;
  const Vec2 size = GetSize();
  return point.x >= -kFrame && point.x < size.x + kFrame && point.y >= 0 && point.y < size.y;
}

bool UiInput::OnPointer(PointerEvent& event) {
  if (event.type != PointerEventType::Click) return UiText::OnPointer(event);
  // Focus puts the caret at the end, so the clicked letter is looked up after it.
  Focus();
  const Vec2 point = FromDisplay(event.position);
  caret_ = content_.empty() ? 0 : block_.GetIndexAt({point.x + GetScroll(), point.y});
  return UiText::OnPointer(event), true;
}

float UiInput::GetScroll() const {
  // With the caret at 310 in a width of 200 the line moves by 114; the 4 leave room for the
  // caret's bar of 3. Without the focus the line stands at its beginning.
  return HasFocus() ? std::max(0.f, block_.GetCaret(caret_).x + 4 - GetSize().x) : 0;
}

void UiInput::DrawSelf(const UiPen& pen) const {
  const Vec2 size = GetSize();
  const Affine place = GetPlace() * Affine{1, 0, 0, 1, -GetScroll(), 0};
  pen.painter.PushClip(GetDisplayRect());
  const float height = GetStyle().size * 1.2f, top = (size.y - height) / 2;
  if (isAllSelected_) {
    // Drawn before the text, which would otherwise be covered.
    pen.painter.FillRect({0, top, block_.GetTextSize().x, height}, place, pen(Look::GetColor("sky")));
  }
  pen.painter.DrawText(block_, place, pen(Color{}));
  if (HasFocus() && std::fmod(Time::Get().realNow, 1) < 0.6) {
    pen.painter.FillRect({block_.GetCaret(caret_).x, top, 3, height}, place, pen(color_));
  }
  pen.painter.PopClip();
}

bool UiInput::Set(Property property, const PropertyValue& value) {
  switch (property) {
    case Property::Color:
      // Kept apart from the color of UiText, which Show switches between this one and the hint's.
      color_ = std::get<Color>(value);
      return Show(), true;
    case Property::Hint:
      return SetHint(std::get<std::string>(value)), true;
    case Property::Limit:
      limit_ = static_cast<int>(std::get<float>(value));
      return true;
    case Property::Password:
      isPassword_ = std::get<float>(value) != 0;
      return Show(), true;
    default:
      return UiText::Set(property, value);
  }
}

}  // namespace velomir
