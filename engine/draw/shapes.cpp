#include <algorithm>
#include <cmath>

#include "engine/draw/atlas.h"
#include "engine/draw/glyphs.h"
#include "engine/draw/pack_color.h"
#include "engine/draw/painter.h"

namespace velomir {
namespace {

float ScaleOf(const Affine& place) {
  return std::sqrt(std::abs(place.a * place.d - place.b * place.c));
}

// Steps that make a quarter of a circle look round; the radius in pixels.
int StepsFor(float radius) {
  return std::clamp(static_cast<int>(std::sqrt(radius) * 1.5f), 3, 24);
}

}  // namespace

// Rows of points across a shape, joined to a skin. Its edges fade out over one pixel, so they look smooth.
class Painter::Shape {
 public:
  Shape(Painter& painter, const Affine& place, Color color)
      : painter_(painter),
        place_(place),
        color_(PackColor(color)),
        white_(Glyphs::Get().GetWhite()),
        halfPixel(0.5f / std::max(ScaleOf(place), 1e-6f)) {}

  int Add(Vec2 point, bool isSeen) {
    const Vec2 on = place_(point);
    painter_.corners_.push_back({on.x, on.y, isSeen ? color_ : 0, white_.x, white_.y});
    return static_cast<int>(painter_.corners_.size()) - 1;
  }
  void Join(int a, int b, int c) { painter_.indices_.insert(painter_.indices_.end(), {a, b, c}); }

  // Points of a round edge, each with the direction that leads out of the shape.
  void AddEdge(Vec2 point, Vec2 out) {
    const int inner = Add(point - out * halfPixel, true);
    Add(point + out * halfPixel, false);
    if (firstEdge_ < 0) firstEdge_ = inner;
  }
  // Closes the edge and fills it.
  void Fill() {
    const int end = static_cast<int>(painter_.corners_.size());
    for (int i = firstEdge_; i < end; i += 2) {
      const int next = i + 2 < end ? i + 2 : firstEdge_;
      Join(i, i + 1, next);
      Join(next, i + 1, next + 1);
      if (i > firstEdge_ && next != firstEdge_) Join(firstEdge_, i, next);
    }
  }

 private:
  Painter& painter_;
  const Affine& place_;
  std::uint32_t color_;
  Vec2 white_;
  int firstEdge_ = -1;

 public:
  const float halfPixel;
};

void Painter::FillRect(Rect rect, const Affine& place, Color color) {
  if (!Use(Atlas::Get().GetGlyphRoom().texture)) return;
  const Vec2 white = Glyphs::Get().GetWhite();
  AddQuad(rect, {white.x, white.y, 0, 0}, place, PackColor(color));
}

void Painter::FillRounded(Rect rect, float radius, const Affine& place, Color color) {
  radius = std::min({radius, rect.w / 2, rect.h / 2});
  if (radius <= 0) return FillRect(rect, place, color);
  if (!Use(Atlas::Get().GetGlyphRoom().texture)) return;
  Shape shape(*this, place, color);
  const int steps = StepsFor(radius * ScaleOf(place));
  for (int i = 0; i < 4 * (steps + 1); ++i) {
    const int corner = i / (steps + 1);
    const float angle = (corner + static_cast<float>(i % (steps + 1)) / steps) * kPi / 2;
    const Vec2 out{std::cos(angle), std::sin(angle)};
    const Vec2 centre{corner == 0 || corner == 3 ? rect.Right() - radius : rect.x + radius,
                      corner < 2 ? rect.Bottom() - radius : rect.y + radius};
    shape.AddEdge(centre + out * radius, out);
  }
  shape.Fill();
}

void Painter::FillEllipse(Rect rect, const Affine& place, Color color) {
  if (!Use(Atlas::Get().GetGlyphRoom().texture) || rect.w <= 0 || rect.h <= 0) return;
  Shape shape(*this, place, color);
  const Vec2 radius{rect.w / 2, rect.h / 2}, centre{rect.x + radius.x, rect.y + radius.y};
  const int steps = 4 * StepsFor(std::max(radius.x, radius.y) * ScaleOf(place));
  for (int i = 0; i < steps; ++i) {
    const float angle = 2 * kPi * i / steps, x = std::cos(angle), y = std::sin(angle);
    const Vec2 out{x * radius.y, y * radius.x};
    shape.AddEdge(centre + Vec2{x * radius.x, y * radius.y}, out * (1 / out.Length()));
  }
  shape.Fill();
}

void Painter::FillArc(Vec2 centre, float radius, float width, float from, float to, const Affine& place,
                      Color color) {
  if (!Use(Atlas::Get().GetGlyphRoom().texture) || to <= from) return;
  Shape shape(*this, place, color);
  const float half = shape.halfPixel;
  const float rings[] = {std::max(0.f, radius - width - half), std::max(0.f, radius - width + half),
                         radius - half, radius + half};
  const int steps = std::max(1, static_cast<int>(4 * StepsFor(radius * ScaleOf(place)) * (to - from) / 360));
  const bool isClosed = to - from >= 360;
  for (int i = isClosed ? 0 : -1; i <= steps + (isClosed ? 0 : 1); ++i) {
    // Before the first and behind the last step a part of a ring fades out as well.
    const bool isEnd = i < 0 || i > steps;
    const float fade = isEnd ? (i < 0 ? -2 : 2) * half / radius : 0;
    const float angle = (from + (to - from) * std::clamp(i, 0, steps) / steps) * kPi / 180 + fade;
    const Vec2 out{std::sin(angle), -std::cos(angle)};
    int corner = 0;
    for (int ring = 0; ring < 4; ++ring) {
      corner = shape.Add(centre + out * rings[ring], !isEnd && (ring == 1 || ring == 2));
    }
    if (i == (isClosed ? 0 : -1)) continue;
    for (int inner = corner - 3; inner < corner; ++inner) {
      shape.Join(inner, inner + 1, inner - 4);
      shape.Join(inner - 4, inner + 1, inner - 3);
    }
  }
}

}  // namespace velomir
