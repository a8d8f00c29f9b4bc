/*
 * Draws a box or ring, and under it an object of the scene if the graph holds one. Set and Get
 * give the animated or designed properties access to the fields that DrawSelf reads on each
 * drawing, so a change needs no rebuilding.
 */
#include "engine/ui/graph.h"

#include <algorithm>

#include "engine/scene/world.h"

namespace velomir {

UiGraph::~UiGraph() {
  SetNative(nullptr);
}

// Destroys the object held before, if there is one; null just removes it.
void UiGraph::SetNative(SceneObject* object) {
  if (native_) native_->Destroy();
  native_ = object;
  // Far from everything that the world's cameras see.
  if (object) object->SetPosition({10000, 10000});
}

// Returns whether the property was taken. Colours and numbers are told apart by the value's type;
// a value of another type is refused without asking UiObject.
bool UiGraph::Set(Property property, const PropertyValue& value) {
  if (const auto* color = std::get_if<Color>(&value)) {
    if (property == Property::Color) return color_ = *color, true;
    if (property == Property::StrokeColor) return strokeColor_ = *color, true;
    return false;
  }
  const float* const number = std::get_if<float>(&value);
  if (!number) return false;
  switch (property) {
    case Property::Shape:
      shape_ = static_cast<Shape>(*number);
      return true;
    case Property::Stroke:
      stroke_ = *number;
      return true;
    case Property::Radius:
      radius_ = *number;
      return true;
    case Property::From:
      from_ = *number;
      return true;
    case Property::To:
      to_ = *number;
      return true;
    default:
      return UiObject::Set(property, value);
  }
}

PropertyValue UiGraph::Get(Property property) const {
  switch (property) {
    case Property::Color:
      return color_;
    case Property::StrokeColor:
      return strokeColor_;
    case Property::Stroke:
      return stroke_;
    case Property::Radius:
      return radius_;
    case Property::From:
      return from_;
    case Property::To:
      return to_;
    default:
      return UiObject::Get(property);
  }
}

void UiGraph::DrawSelf(const UiPen& pen) const {
  const Vec2 size = GetSize();
  if (native_) {
    // The added shift puts the object's origin in the middle of the graph instead of its top left
    // corner.
    World::DrawObject(*native_, pen.painter, GetPlace() * Affine{1, 0, 0, 1, size.x / 2, size.y / 2});
  }
  if (shape_ == Shape::Ring) {
    const float radius = std::min(size.x, size.y) / 2;
    pen.painter.FillArc(size * 0.5f, radius, stroke_, from_, to_, GetPlace(), pen(color_));
  } else if (shape_ == Shape::Box && stroke_ > 0) {
    DrawBox(pen, {0, 0, size.x, size.y}, radius_, strokeColor_);
    // The border is a full box with a smaller one on top, so a translucent fill lets the stroke
    // colour through. A box of 100 by 40 with stroke 2 and radius 8 gets an inner one of 96 by 36
    // with radius 6.
    DrawBox(pen, {stroke_, stroke_, size.x - 2 * stroke_, size.y - 2 * stroke_}, radius_ - stroke_, color_);
  } else if (shape_ == Shape::Box) {
    DrawBox(pen, {0, 0, size.x, size.y}, radius_, color_);
  }
}

void UiGraph::DrawBox(const UiPen& pen, Rect rect, float radius, Color color) const {
  if (rect.w <= 0 || rect.h <= 0 || color.a <= 0) return;
  // A corner can't be rounder than half the shorter side: 100 by 20 with radius 16 gets 10. A
  // stroke wider than the radius makes it negative inside, which gives square corners.
  radius = std::min({radius, rect.w / 2, rect.h / 2});
  if (radius <= 0) {
    pen.painter.FillRect(rect, GetPlace(), pen(color));
  } else {
    pen.painter.FillRounded(rect, radius, GetPlace(), pen(color));
  }
}

}  // namespace velomir
