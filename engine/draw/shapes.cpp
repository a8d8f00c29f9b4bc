/*
 * Fills rectangles, rounded rectangles and arcs with quads that take the white spot of the glyph
 * texture. Curves are cut into steps by their size in pixels, and Shape turns points of the design
 * into corners on the screen. Its AddEdge grows a fan from the first edge point, so points must
 * follow each other around a convex outline, with Close after the last. Arcs are hollow, so they
 * use only At and Fill.
 */
#include <algorithm>
#include <cmath>

#include "engine/draw/device.h"
#include "engine/draw/display.h"
#include "engine/draw/glyphs.h"
#include "engine/draw/pack_color.h"
#include "engine/draw/painter.h"

namespace velomir {
namespace {

// The root of the determinant is a mean scale: 2 across and 8 down gives 4.
float ScaleOf(const Affine& place) {
  return std::sqrt(std::abs(place.a * place.d - place.b * place.c));
}

// Steps that make a quarter of a circle look round; the radius in pixels.
int StepsFor(float radius) {
  // A radius of 16 pixels gives sqrt(16) * 1.5 = 6 steps; 400 would give 30 and is held at 24.
  return std::clamp(static_cast<int>(std::sqrt(radius) * 1.5f), 3, 24);
}

}  // namespace

// A round shape, built from one point of its edge to the next. The edge fades out over one pixel, so it looks
// smooth.
class Painter::Shape {
 public:
  // At a scale of 2, half a pixel is 0.25 units. The lower limit avoids a division by zero when
  // the place is squashed flat.
  Shape(Painter& painter, const Affine& place, Color color)
      : halfPixel(0.5f / std::max(ScaleOf(place), 1e-6f)),
        painter_(painter),
        place_(place),
        color_(PackColor(color)),
        white_(Glyphs::Get().GetWhite()) {}

  const float halfPixel;

  Corner At(Vec2 point, bool isSeen) const {
    const Vec2 on = place_(point);
    return {on.x, on.y, isSeen ? color_ : 0, white_.x, white_.y};
  }
  void Fill(const Corner& a, const Corner& b, const Corner& c, const Corner& d) {
    Corner* corners = painter_.AddQuad();
    corners[0] = a;
    corners[1] = b;
    corners[2] = c;
    corners[3] = d;
  }

  // The next point, and the direction that leads out of the shape there.
  void AddEdge(Vec2 point, Vec2 out) {
    const Corner inner = At(point - out * halfPixel, true), outer = At(point + out * halfPixel, false);
    if (count_++ == 0) {
      firstInner_ = inner;
      firstOuter_ = outer;
    } else {
      // The first quad is the fading rim between the last point and this one. The second is a
      // triangle of the fan, with its last corner repeated because the painter takes quads.
      Fill(inner_, outer_, outer, inner);
      Fill(firstInner_, inner_, inner, inner);
    }
    inner_ = inner;
    outer_ = outer;
  }
  void Close() { Fill(inner_, outer_, firstOuter_, firstInner_); }

 private:
  Painter& painter_;
  const Affine& place_;
  const std::uint32_t color_;
  const Vec2 white_;
  int count_ = 0;
  Corner firstInner_{}, firstOuter_{}, inner_{}, outer_{};
};

void Painter::FillRect(Rect rect, const Affine& place, Color color) {
  if (!isOpen_) return;
  const Vec2 size = Display::GetSize(), start = place({rect.x, rect.y}),
             end = place({rect.Right(), rect.Bottom()});
  // A mirrored place puts start beyond end, fails this test and is drawn as a quad.
  const bool coversAll = start.x <= 0 && start.y <= 0 && end.x >= size.x && end.y >= size.y;
  if (coversAll && place.b == 0 && place.c == 0 && color.a >= 1 && clips_.empty()) {
    // Nobody will see what came before.
    quads_ = 0;
    batches_.clear();
    return Device::Get().gpu->Clear(size, color);
  }
  UseWhite();
  const Vec2 white = Glyphs::Get().GetWhite();
  AddPicture(rect, {white.x, white.y, 0, 0}, place, PackColor(color));
}

void Painter::FillRounded(Rect rect, float radius, const Affine& place, Color color) {
  radius = std::min({radius, rect.w / 2, rect.h / 2});
  if (radius <= 0) return FillRect(rect, place, color);
  if (!UseWhite()) return;
  Shape shape(*this, place, color);
  const int steps = StepsFor(radius * ScaleOf(place));
  // Corners go bottom right, bottom left, top left, top right, as the angle grows with y down. The
  // straight sides come from joining the end of one corner to the start of the next.
  for (int corner = 0; corner < 4; ++corner) {
    const Vec2 centre{corner == 0 || corner == 3 ? rect.Right() - radius : rect.x + radius,
                      corner < 2 ? rect.Bottom() - radius : rect.y + radius};
    for (int step = 0; step <= steps; ++step) {
      const float angle = (corner + static_cast<float>(step) / steps) * kPi / 2;
      const Vec2 out{std::cos(angle), std::sin(angle)};
      shape.AddEdge(centre + out * radius, out);
    }
  }
  shape.Close();
}

void Painter::FillArc(Vec2 centre, float radius, float width, float from, float to, const Affine& place,
                      Color color) {
  if (to <= from || radius <= 0 || !UseWhite()) return;
  Shape shape(*this, place, color);
  const float half = shape.halfPixel;
  // From the inside out these are clear, full, full, clear. Radius 50 and width 10 at scale 1 give
  // 39.5, 40.5, 49.5 and 50.5.
  const float rings[] = {std::max(0.f, radius - width - half), std::max(0.f, radius - width + half),
                         radius - half, radius + half};
  const int steps = std::max(1, static_cast<int>(4 * StepsFor(radius * ScaleOf(place)) * (to - from) / 360));
  // A part of a ring fades out before its first and behind its last step as well.
  const int ends = to - from >= 360 ? 0 : 1;
  Corner before[4];
  for (int i = -ends; i <= steps + ends; ++i) {
    const bool isEnd = i < 0 || i > steps;
    // One pixel along the outer edge, as an angle in radians; the sign of i puts it before the
    // start or past the end.
    const float fade = isEnd ? std::copysign(2 * half / radius, static_cast<float>(i)) : 0;
    const float angle = (from + (to - from) * std::clamp(i, 0, steps) / steps) * kPi / 180 + fade;
    const Vec2 out{std::sin(angle), -std::cos(angle)};
    Corner row[4];
    for (int ring = 0; ring < 4; ++ring) {
      row[ring] = shape.At(centre + out * rings[ring], !isEnd && (ring == 1 || ring == 2));
    }
    for (int ring = 0; i > -ends && ring < 3; ++ring)
      shape.Fill(before[ring], before[ring + 1], row[ring + 1], row[ring]);
    std::copy_n(row, 4, before);
  }
}

}  // namespace velomir
