/*
 * Draws a picture fitted to its object's size: whole, partly filled, as a clock's sweep or as a
 * disc. DrawSelf picks the way to draw from mode_, fill_ and fillFrom_. GetFit maps picture pixels
 * to the object's own; plain pictures are drawn through it, while DrawClock and DrawRound build
 * triangles whose texture positions GetVertex finds through its inverse. Changing the picture can
 * also change the object's size and make the parent lay out anew.
 */
#include "engine/ui/image.h"

#include <algorithm>

#include "engine/ui/group.h"

namespace velomir {

void UiImage::SetPicture(const Picture& picture) {
  const bool wasEmpty = IsEmpty();
  picture_ = picture;
  path_ = picture.name;
  // Set with Width or Height ends this, so a size that was given survives a change of picture.
  if (hasOwnSize_) SetSize(picture.size);
  // IsShown depends on IsEmpty, so the parent hears only of a change between the two states.
  if (wasEmpty != IsEmpty()) TellParent();
}

void UiImage::SetPicture(std::string_view path) {
  if (path == path_) return;
  SetPicture(path.empty() ? Picture{} : Pictures::Get(path));
  // The overload has just put the picture's own name here. The path that was asked for replaces
  // it, as the check above compares with that.
  path_ = path;
}

bool UiImage::Set(Property property, const PropertyValue& value) {
  // These two hold no number, so they come before the test for a float. std::get throws when the
  // value has another type.
  if (property == Property::Picture) return SetPicture(std::get<std::string>(value)), true;
  if (property == Property::Color) return SetColor(std::get<Color>(value)), true;
  const float* const number = std::get_if<float>(&value);
  if (!number) return false;
  switch (property) {
    case Property::Fill:
      SetFill(*number);
      return true;
    case Property::FillFrom:
      fillFrom_ = static_cast<FillFrom>(*number);
      return true;
    case Property::Mode:
      mode_ = static_cast<Mode>(*number);
      return true;
    case Property::Width:
    case Property::Height:
      hasOwnSize_ = false;
      break;
    default:
      break;
  }
  return UiObject::Set(property, value);
}

PropertyValue UiImage::Get(Property property) const {
  switch (property) {
    case Property::Picture:
      return path_;
    case Property::Color:
      return color_;
    case Property::Fill:
      return fill_;
    default:
      return UiObject::Get(property);
  }
}

// A 100 by 50 picture in 200 by 200 has scales 2 and 4. Contain takes 2 and moves it down by 50;
// Cover takes 4 and moves it left by 100. It divides by the picture's size, so an empty picture
// must be turned away before.
Affine UiImage::GetFit() const {
  const Vec2 size = GetSize(), own = picture_.size;
  Vec2 scale = {size.x / own.x, size.y / own.y};
  if (mode_ == Mode::Contain) scale.x = scale.y = std::min(scale.x, scale.y);
  // Relies on the order of Mode: Round comes after Cover and is scaled like it.
  if (mode_ >= Mode::Cover) scale.x = scale.y = std::max(scale.x, scale.y);
  return {scale.x, 0, 0, scale.y, (size.x - own.x * scale.x) / 2, (size.y - own.y * scale.y) / 2};
}

void UiImage::DrawSelf(const UiPen& pen) const {
  const Vec2 size = GetSize();
  if (fill_ <= 0 || size.x <= 0 || size.y <= 0 || picture_.size == Vec2{}) return;
  if (mode_ == Mode::Round) return DrawRound(pen);
  if (fill_ < 1 && fillFrom_ == FillFrom::Clock) return DrawClock(pen);
  if (fill_ < 1) {
    // What stays undrawn. At 200 by 100 and a fill of 0.25 it is 150 by 75: from the right the
    // clip starts at x 150 and is 50 wide, from the bottom it starts at y 75 and is 25 high. The
    // comparisons rely on the order of FillFrom.
    const Vec2 left = size * (1 - fill_);
    pen.painter.PushClip(
        GetDisplayRect({fillFrom_ == FillFrom::Right ? left.x : 0, fillFrom_ == FillFrom::Bottom ? left.y : 0,
                        fillFrom_ <= FillFrom::Right ? size.x - left.x : size.x,
                        fillFrom_ >= FillFrom::Top ? size.y - left.y : size.y}));
  }
  // The slices are laid out for the size itself, so GetFit has no part in it.
  if (mode_ == Mode::Stretch && picture_.inner.w > 0) {
    pen.painter.DrawSliced(picture_, size, GetPlace(), pen(color_));
  } else {
    pen.painter.DrawPicture(picture_, GetPlace() * GetFit(), pen(color_));
  }
  // Must have the same condition as PushClip above, or the painter's clips no longer pair up.
  if (fill_ < 1) pen.painter.PopClip();
}

Vertex UiImage::GetVertex(Vec2 place, Color color) const {
  const Vec2 pixel = GetFit().Inverse()(place);
  const Rect drawn = picture_.drawn, area = picture_.area;
  // A place outside the drawn part takes the texture of its nearest edge.
  const float across = std::clamp((pixel.x - drawn.x) / drawn.w, 0.f, 1.f);
  const float down = std::clamp((pixel.y - drawn.y) / drawn.h, 0.f, 1.f);
  return {place, color, {area.x + across * area.w, area.y + down * area.h}};
}

// The part of the picture that a clock's hand has passed, from the top.
void UiImage::DrawClock(const UiPen& pen) const {
  const Vec2 middle = GetSize() * 0.5f;
  const Affine fit = GetFit();
  const Vec2 start = fit({picture_.drawn.x, picture_.drawn.y}) - middle;
  const Vec2 end = fit({picture_.drawn.Right(), picture_.drawn.Bottom()}) - middle;
  // Turn 0 points up and 0.25 to the right. The ray ends at whichever side it meets first; 1e6
  // stands for a side it runs along and never meets.
  const auto edge = [&](float turn) {
    const float x = std::sin(turn * 2 * kPi), y = -std::cos(turn * 2 * kPi);
    const float across = std::abs(x) < 1e-6f ? 1e6f : (x > 0 ? end.x : start.x) / x;
    const float down = std::abs(y) < 1e-6f ? 1e6f : (y > 0 ? end.y : start.y) / y;
    return GetVertex(middle + Vec2{x, y} * std::min(across, down), pen(color_));
  };
  // Straight from one corner to the next.
  std::vector<float> turns = {0, fill_};
  for (const Vec2 corner : {Vec2{end.x, start.y}, end, Vec2{start.x, end.y}, start}) {
    const float turn = std::atan2(corner.x, -corner.y) / (2 * kPi);
    // Corners beyond the hand collapse onto it. In a square, a fill of 0.5 gives 0, 0.125, 0.375
    // and three times 0.5; the repeated ones make triangles without area.
    turns.push_back(std::min(turn < 0 ? turn + 1 : turn, fill_));
  }
  std::sort(turns.begin(), turns.end());
  std::vector<Vertex> vertices;
  for (std::size_t i = 1; i < turns.size(); ++i) {
    vertices.insert(vertices.end(), {GetVertex(middle, pen(color_)), edge(turns[i - 1]), edge(turns[i])});
  }
  pen.painter.FillTriangles(&picture_, vertices, GetPlace());
}

void UiImage::DrawRound(const UiPen& pen) const {
  constexpr int kCorners = 48;
  const Vec2 middle = GetSize() * 0.5f;
  const float radius = std::min(middle.x, middle.y);
  const auto edge = [&](int corner) {
    const float angle = corner * 2 * kPi / kCorners;
    return GetVertex(middle + Vec2{std::cos(angle), std::sin(angle)} * radius, pen(color_));
  };
  std::vector<Vertex> vertices;
  // The last edge is a full turn, which closes the circle at edge 0.
  for (int i = 0; i < kCorners; ++i) {
    vertices.insert(vertices.end(), {GetVertex(middle, pen(color_)), edge(i), edge(i + 1)});
  }
  pen.painter.FillTriangles(&picture_, vertices, GetPlace());
}

}  // namespace velomir
