#include "engine/ui/text.h"

#include "engine/ui/look.h"

namespace velomir {
namespace {

// A line that is too long for the width that it has been given, such as a player's name, is written smaller.
Affine FitIn(Vec2 room, Vec2 letters, const TextStyle& style) {
  if (style.isWrapped || letters.x <= room.x) return {};
  const float scale = room.x / letters.x, rest = 1 - scale;
  const Vec2 held{room.x * static_cast<int>(style.align) / 2,
                  room.y * static_cast<int>(style.verticalAlign) / 2};
  return {scale, 0, 0, scale, held.x * rest, held.y * rest};
}

}  // namespace

UiText::UiText() {
  isAsWideAsContent_ = true;
  const int body = Look::Get().FindStyle("body");
  namedStyle_ = static_cast<float>(body);
  TextStyle style = Look::Get().GetStyle(body);
  style.verticalAlign = Align::Middle;
  SetStyle(style);
  UpdateAnchor();
}

void UiText::SetText(std::string_view text) {
  if (text == block_.GetText()) return;
  block_.SetText(text);
  Measure();
}

void UiText::SetStyle(const TextStyle& style) {
  block_.SetStyle(style);
  Measure();
}

void UiText::SetColor(Color color) {
  TextStyle style = GetStyle();
  // The stroke of a title has the colour of its letters.
  if (style.outlineColor == style.color) style.outlineColor = color;
  style.color = color;
  block_.SetStyle(style);
}

void UiText::Measure() {
  if (!isAsWideAsContent_ && !isAsHighAsContent_) return;
  const Vec2 size = GetSize(), content = GetTextSize();
  SetSize({isAsWideAsContent_ ? content.x : size.x, isAsHighAsContent_ ? content.y : size.y});
}

void UiText::OnResized(Vec2) {
  block_.SetBox({isAsWideAsContent_ ? 0 : GetSize().x, isAsHighAsContent_ ? 0 : GetSize().y});
}

// Where its position is: beside a box that it has been given, or on the letters themselves.
void UiText::UpdateAnchor() {
  const TextStyle& style = GetStyle();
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
  pen.painter.DrawText(block_, GetPlace() * FitIn(GetSize(), GetTextSize(), GetStyle()), pen(Color{}));
}

}  // namespace velomir
