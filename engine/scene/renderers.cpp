#include "engine/scene/renderers.h"

#include "engine/scene/object.h"

namespace velomir {

void SpriteRenderer::Draw(Painter& painter, const Affine& place) const {
  if (!picture_) return;
  const Vec2 drawn = GetSize();
  const Affine own =
      place * Affine{isFlipped ? -1.f : 1.f, 0, 0, 1, isFlipped ? drawn.x / 2 : -drawn.x / 2, -drawn.y / 2};
  const auto draw = [&](Color color, Blend blend) {
    if (drawn == picture_.size) {
      painter.DrawPicture(picture_, own, color, blend);
    } else {
      painter.DrawSliced(picture_, drawn, own, color, blend);
    }
  };
  draw(tint, Blend::Normal);
  if (fill.a > 0) draw({fill.r, fill.g, fill.b, fill.a * tint.a}, Blend::Shape);
}

bool BoxCollider::Contains(Vec2 worldPoint) const {
  const Affine toObject = GetObject().GetWorldPlace().Inverse();
  const Vec2 point = toObject(worldPoint) * kPixelsPerUnit - offset;
  return std::abs(point.x) <= size.x / 2 && std::abs(point.y) <= size.y / 2;
}

}  // namespace velomir
