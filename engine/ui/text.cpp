/*
 * Lays out a text and makes it fit its room. text_ and style_ hold what was asked for, block_ what
 * is shown, which may be smaller or cut. Changes of text, style or room go through Fit, which
 * starts again from what was asked for, so a text grows back when it gets more room. Set turns
 * design properties into a style and then updates the anchor.
 */
#include "engine/ui/text.h"

#include <algorithm>

#include "engine/base/utf8.h"
#include "engine/ui/look.h"

namespace velomir {
namespace {

constexpr float kSmallest = 20;  // that anybody can read on a phone

// Its first bytes, without half a letter or a space at the end.
std::string CutText(std::string_view text, std::size_t length) {
  while (length > 0 && (!IsFirstByte(text[length]) || text[length - 1] == ' ')) --length;
  // Cutting "Hello world" at 6 gives "Hello…", as the space is dropped.
  return std::string(text.substr(0, length)) + "…";
}

bool IsIn(Vec2 room, const TextBlock& block) {
  constexpr float kSlack = 0.5f;
  const Vec2 letters = block.GetTextSize();
  return letters.x <= room.x + kSlack && letters.y <= room.y + kSlack;
}

}  // namespace

UiText::UiText() {
  // Must come before SetStyle, whose Fit reads it.
  isAsWideAsContent_ = true;
  const int body = Look::Get().FindStyle("body");
  namedStyle_ = static_cast<float>(body);
  TextStyle style = Look::Get().GetStyle(body);
  style.verticalAlign = Align::Middle;
  SetStyle(style);
  UpdateAnchor();
}

void UiText::SetText(std::string_view text) {
  if (text == text_) return;
  text_ = text;
  Fit();
}

void UiText::SetStyle(const TextStyle& style) {
  if (style == style_) return;
  style_ = style;
  Fit();
}

void UiText::SetColor(Color color) {
  const auto dye = [color](TextStyle style) {
    // The stroke of a title has the colour of its letters.
    if (style.outlineColor == style.color) style.outlineColor = color;
    style.color = color;
    return style;
  };
  // Both styles are dyed without a new Fit: colour takes no room, and block_ keeps the smaller
  // size it may have been given.
  style_ = dye(style_);
  block_.SetStyle(dye(block_.GetStyle()));
}

void UiText::Fit() {
  const Vec2 size = GetSize();
  block_.SetText(text_);
  block_.SetStyle(style_);
  block_.SetBox({isAsWideAsContent_ ? 0 : size.x, isAsHighAsContent_ ? 0 : size.y});
  // Measured before anything is shortened, so GetWantedWidth tells the full width even while less
  // is shown.
  wantedWidth_ = block_.GetTextSize().x;
  // Without wrapping the height sets no limit, so a single line is only ever shortened for its
  // width.
  const Vec2 room{isAsWideAsContent_ ? widest_ : size.x,
                  isAsHighAsContent_ || !style_.isWrapped ? INFINITY : size.y};
  if (IsFitting() && !IsIn(room, block_)) Shorten(room);
  const Vec2 content = block_.GetTextSize();
  SetSize({isAsWideAsContent_ ? content.x : size.x, isAsHighAsContent_ ? content.y : size.y});
}

void UiText::Shorten(Vec2 room) {
  TextStyle style = style_;
  while (style.size > kSmallest && !IsIn(room, block_)) {
    // An unwrapped line shrinks in proportion: 400 wide at size 40 in a room of 300 gives 30.
    // Wrapped lines break anew at each size, so they go down step by step. Taking at least 1 off
    // makes the loop end.
    const float fitting = style.isWrapped ? style.size : style.size * room.x / block_.GetTextSize().x;
    style.size = std::max(kSmallest, std::floor(std::min(fitting, style.size - 1)));
    block_.SetStyle(style);
  }
  // Text with markup is left uncut, since a cut could fall inside the markup.
  if (IsIn(room, block_) || style.hasMarkup) return;
  // As many letters as there is room for; the first ones always fit.
  std::size_t fitting = 0, tooMany = text_.size();
  // Halves the span between a length that fits and one that doesn't. With 8 bytes and room for 5,
  // it tries 4, 6 and 5, and stops at 5 and 6.
  while (tooMany - fitting > 1) {
    const std::size_t middle = (fitting + tooMany) / 2;
    block_.SetText(CutText(text_, middle));
    (IsIn(room, block_) ? fitting : tooMany) = middle;
  }
  // The last length tried may have been too long, so the best one is set again.
  block_.SetText(CutText(text_, fitting));
}

float UiText::GetWantedWidth() const {
  return isAsWideAsContent_ && !style_.isWrapped ? wantedWidth_ : 0;
}

void UiText::SetWidest(float width) {
  if (width == widest_) return;
  widest_ = width;
  if (isAsWideAsContent_) Fit();
}

void UiText::OnResized(Vec2) {
  // When both sides follow the letters, the size is Fit's own result and needs no new one.
  if (!isAsWideAsContent_ || !isAsHighAsContent_) Fit();
}

// Where its position is: beside a box that it has been given, or on the letters themselves.
void UiText::UpdateAnchor() {
  const TextStyle& style = GetStyle();
  // Alignments 0, 1 and 2 become anchors 0, 0.5 and 1. A side with a given size keeps 0.
  SetAnchor({isAsWideAsContent_ ? static_cast<int>(style.align) / 2.f : 0,
             isAsHighAsContent_ ? static_cast<int>(style.verticalAlign) / 2.f : 0});
}

bool UiText::Set(Property property, const PropertyValue& value) {
  if (const auto* text = std::get_if<std::string>(&value)) {
    if (property == Property::Text) return SetText(*text), true;
    return false;
  }
  if (const auto* color = std::get_if<Color>(&value)) {
    if (property == Property::Color) return SetColor(*color), true;
    return false;
  }
  const float number = std::get<float>(value);
  TextStyle style = GetStyle();
  switch (property) {
    case Property::Style: {
      const TextStyle& named = Look::Get().GetStyle(static_cast<int>(number));
      namedStyle_ = number;
      // Only these three are taken over, so alignment, wrapping and colour stay as they were set.
      style.font = named.font;
      style.size = named.size;
      style.outline = named.outline;
      break;
    }
    case Property::Align:
      style.align = static_cast<Align>(number);
      break;
    case Property::Valign:
      style.verticalAlign = static_cast<Align>(number);
      break;
    case Property::Wrap:
      style.isWrapped = number != 0;
      break;
    case Property::Markup:
      style.hasMarkup = number != 0;
      break;
    case Property::LineSpacing:
      style.lineSpacing = number;
      break;
    case Property::Width:
      // Cleared before UiObject::Set gets the number below, so that a Fit from then on takes the
      // width as given.
      isAsWideAsContent_ = false;
      break;
    case Property::Height:
      isAsHighAsContent_ = false;
      break;
    default:
      return UiObject::Set(property, value);
  }
  SetStyle(style);
  UpdateAnchor();
  // The base class gets the value too, but its answer doesn't matter: the property has been dealt
  // with here.
  return UiObject::Set(property, value) || true;
}

PropertyValue UiText::Get(Property property) const {
  switch (property) {
    case Property::Text:
      return GetText();
    case Property::Color:
      return GetColor();
    case Property::Style:
      return namedStyle_;
    case Property::Align:
      return static_cast<float>(GetStyle().align);
    case Property::Valign:
      return static_cast<float>(GetStyle().verticalAlign);
    default:
      return UiObject::Get(property);
  }
}

void UiText::DrawSelf(const UiPen& pen) const {
  if (block_.GetText().empty()) return;
  pen.painter.DrawText(block_, GetPlace(), pen(Color{}));
}

}  // namespace velomir
