#pragma once

#include <functional>

#include "engine/draw/painter.h"
#include "engine/scene/component.h"

namespace velomir {

inline constexpr float kPixelsPerUnit = 100;

// What can be seen of an object. Higher sorting orders are drawn later and touched first; equal ones follow
// the order of the tree.
class Renderer : public Component {
 public:
  int sortingOrder = 0;
  Color tint;

  // `place` leads from the object's own pixels, y down, to the display.
  virtual void Draw(Painter& painter, const Affine& place) const = 0;
  const Renderer* AsRenderer() const override { return this; }
};

// A picture, its middle on the object's place.
class SpriteRenderer : public Renderer {
 public:
  SpriteRenderer() = default;
  explicit SpriteRenderer(std::string_view path, int order = 0) : picture_(Pictures::Get(path)) {
    sortingOrder = order;
  }

  void SetPicture(std::string_view path) { picture_ = Pictures::Get(path); }
  void SetPicture(const Picture& picture) { picture_ = picture; }
  const Picture& GetPicture() const { return picture_; }
  // Covers the picture in its own shape; its alpha says how far.
  Color fill{0, 0, 0, 0};
  // Stretches the picture as a nine-slice; zero means its own size.
  Vec2 size;
  bool isFlipped = false;

  Vec2 GetSize() const { return size == Vec2{} ? picture_.size : size; }
  void Draw(Painter& painter, const Affine& place) const override;

 private:
  Picture picture_;
};

// Anything that draws itself, such as particles.
class CustomRenderer : public Renderer {
 public:
  std::function<void(Painter&, const Affine& place, Color tint)> draw;
  void Draw(Painter& painter, const Affine& place) const override {
    if (draw) draw(painter, place, tint);
  }
};

// Makes an object touchable: a box in pixels around its place.
class BoxCollider : public Component {
 public:
  BoxCollider() = default;
  explicit BoxCollider(Vec2 size, Vec2 offset = {}) : size(size), offset(offset) {}
  Vec2 size{100, 100};
  Vec2 offset;  // of its middle, y up
  virtual bool Contains(Vec2 worldPoint) const;
  const BoxCollider* AsCollider() const override { return this; }
};

}  // namespace velomir
