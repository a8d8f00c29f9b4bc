#pragma once

#include <functional>

#include "engine/ui/object.h"

namespace velomir {

// A shape in one colour: a box, its corners rounded if wanted, or a ring or a part of one. Without a shape it
// is the place of something that draws itself, such as an effect.
class UiGraph : public UiObject {
 public:
  enum class Shape : std::uint8_t { None, Box, Ring };
  using Native = std::function<void(const UiPen&, const Affine& place)>;

  void SetShape(Shape shape) { shape_ = shape; }
  void SetColor(Color color) { color_ = color; }
  Color GetColor() const { return color_; }
  // `place` leads from the graph's own pixels to those of the display.
  void SetNative(Native native) { native_ = std::move(native); }

  bool Set(Property property, const PropertyValue& value) override;
  PropertyValue Get(Property property) const override;

 protected:
  void DrawSelf(const UiPen& pen) const override;
  bool IsSolid() const override { return shape_ != Shape::None; }

 private:
  void DrawBox(const UiPen& pen, Rect rect, float radius, Color color) const;

  Shape shape_ = Shape::None;
  Color color_;
  Color strokeColor_{0, 0, 0, 0};
  float stroke_ = 0;
  float radius_ = 0;
  float from_ = 0, to_ = 360;
  Native native_;
};

}  // namespace velomir
