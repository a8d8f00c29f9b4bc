#pragma once

#include "engine/ui/object.h"

namespace velomir {

class SceneObject;

// A shape in one colour: a box, its corners rounded if wanted, or a ring or a part of one. Without a shape it
// is the place of something of the scene, such as an effect.
class UiGraph : public UiObject {
 public:
  enum class Shape : std::uint8_t { None, Box, Ring };

  ~UiGraph() override;

  void SetShape(Shape shape) { shape_ = shape; }
  void SetColor(Color color) { color_ = color; }
  Color GetColor() const { return color_; }
  // Shows an object of the scene with everything below it, its place in the middle of the graph. The graph
  // owns it from now on; the world's cameras don't see it.
  void SetNative(SceneObject* object);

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
  Ref<SceneObject> native_;
};

}  // namespace velomir
