#include "engine/ui/image.h"

#include <algorithm>

#include "engine/ui/group.h"

namespace velomir {

void UiImage::SetPicture(const Picture& picture) {
  const bool wasEmpty = IsEmpty();
  picture_ = picture;
  path_ = picture.name;
  if (hasOwnSize_) SetSize(picture.size);
  if (wasEmpty != IsEmpty()) TellParent();
}

void UiImage::SetPicture(std::string_view path) {
  if (path == path_) return;
  SetPicture(path.empty() ? Picture{} : Pictures::Get(path));
  path_ = path;
}

bool UiImage::Set(Property property, const PropertyValue& value) {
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

void UiImage::DrawSelf(const UiPen& pen) const {
  const Vec2 size = GetSize(), own = picture_.size;
  if (fill_ <= 0 || size.x <= 0 || size.y <= 0 || own == Vec2{}) return;
  if (fill_ < 1 && fillFrom_ == FillFrom::Clock) return DrawClock(pen);
  if (fill_ < 1) {
    const Vec2 left = size * (1 - fill_);
    pen.painter.PushClip(
        GetDisplayRect({fillFrom_ == FillFrom::Right ? left.x : 0, fillFrom_ == FillFrom::Bottom ? left.y : 0,
                        fillFrom_ <= FillFrom::Right ? size.x - left.x : size.x,
                        fillFrom_ >= FillFrom::Top ? size.y - left.y : size.y}));
  }
  if (mode_ == Mode::Stretch && picture_.inner.w > 0) {
    pen.painter.DrawSliced(picture_, size, GetPlace(), pen(color_));
  } else {
    Vec2 scale = {size.x / own.x, size.y / own.y};
    if (mode_ == Mode::Contain) scale.x = scale.y = std::min(scale.x, scale.y);
    if (mode_ == Mode::Cover) scale.x = scale.y = std::max(scale.x, scale.y);
    const Affine fit{scale.x, 0, 0, scale.y, (size.x - own.x * scale.x) / 2, (size.y - own.y * scale.y) / 2};
    pen.painter.DrawPicture(picture_, GetPlace() * fit, pen(color_));
  }
  if (fill_ < 1) pen.painter.PopClip();
}

// The part of the picture that a clock's hand has passed, from the top.
void UiImage::DrawClock(const UiPen& pen) const {
  const Vec2 size = GetSize();
  const Rect drawn = picture_.drawn, area = picture_.area;
  const auto corner = [&](float turn) {
    const float angle = turn * 2 * kPi, x = std::sin(angle), y = -std::cos(angle);
    const float reach = 0.5f / std::max(std::abs(x), std::abs(y));
    const Vec2 share = {0.5f + x * reach, 0.5f + y * reach};
    const Vec2 pixel = {share.x * picture_.size.x, share.y * picture_.size.y};
    return Vertex{
        {share.x * size.x, share.y * size.y},
        pen(color_),
        {area.x + (pixel.x - drawn.x) / drawn.w * area.w, area.y + (pixel.y - drawn.y) / drawn.h * area.h}};
  };
  Vertex middle = corner(0);
  middle.position = size * 0.5f;
  middle.at.y = area.y + (picture_.size.y / 2 - drawn.y) / drawn.h * area.h;
  std::vector<Vertex> vertices;
  // Straight from one of the picture's corners to the next.
  for (float from = 0; from < fill_;) {
    const float to = std::min(fill_, (std::floor(from * 4 + 0.5f + 0.001f) + 0.5f) / 4);
    for (const Vertex& vertex : {middle, corner(from), corner(to)}) vertices.push_back(vertex);
    from = to;
  }
  pen.painter.FillTriangles(&picture_, vertices, GetPlace());
}

}  // namespace velomir
