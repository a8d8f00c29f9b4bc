/*
 * Turns drawing calls into quads in one corner array and groups them into batches, with a new
 * batch wherever the texture, the clip or the shape mode changes. Drawing goes through Use, which
 * keeps or opens a batch, and then through AddQuad, which relies on that batch. Begin readies the
 * array and End hands over what is left; a full array or a restart of the glyphs draws the
 * collected quads earlier, so the order of drawing is kept.
 */
#include "engine/draw/painter.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/atlas.h"
#include "engine/draw/device.h"
#include "engine/draw/display.h"
#include "engine/draw/glyphs.h"
#include "engine/draw/pack_color.h"

namespace velomir {
namespace {

// Rectangles that don't meet give a width or height of 0, not a negative one; DrawPart tests for
// that.
Rect Intersect(Rect a, Rect b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(0.f, std::min(a.Right(), b.Right()) - x),
          std::max(0.f, std::min(a.Bottom(), b.Bottom()) - y)};
}

// Where a part of a picture's pixels lies on its texture.
Rect AreaOf(const Picture& picture, Rect part) {
  const Rect &drawn = picture.drawn, &area = picture.area;
  // Texture units for one pixel of the picture. With drawn 100 wide from 10 and an area 0.25 wide
  // from 0.5, a part 50 wide from 35 starts at 0.5 + 25 * 0.0025 = 0.5625 and is 0.125 wide.
  const float x = area.w / drawn.w, y = area.h / drawn.h;
  return {area.x + (part.x - drawn.x) * x, area.y + (part.y - drawn.y) * y, part.w * x, part.h * y};
}

}  // namespace

void Painter::Begin(Color background) {
  isOpen_ = Display::IsOpen();
  if (!isOpen_) return;
  corners_.resize(Gpu::kMostQuads * 4);
  clips_.clear();
  Glyphs::Get().FollowDisplay();
  // The callback holds this painter's address, so the painter must stay where it is until End
  // removes the callback.
  Glyphs::Get().beforeRestart = [this] { Flush(); };
  Device::Get().gpu->Clear(Display::GetSize(), background);
}

void Painter::End() {
  if (!isOpen_) return;
  Device::Get().gpu->Finish(GetCorners(), batches_);
  quads_ = 0;
  batches_.clear();
  Glyphs::Get().beforeRestart = nullptr;
  isOpen_ = false;
}

void Painter::Flush() {
  if (quads_ > 0) Device::Get().gpu->Draw(GetCorners(), batches_);
  quads_ = 0;
  batches_.clear();
}

bool Painter::Use(const std::shared_ptr<Texture>& texture, Blend blend) {
  if (!isOpen_ || !texture) return false;
  const Rect clip = clips_.empty() ? Rect{} : clips_.back();
  // Normal and Add can share a batch, since PackColor has put their difference into the alpha
  // byte.
  const bool isShape = blend == Blend::Shape;
  const Batch* last = batches_.empty() ? nullptr : &batches_.back();
  if (!last || last->texture != texture || last->clip != clip || last->isShape != isShape) {
    batches_.push_back({texture, clip, quads_, isShape});
  }
  return true;
}

bool Painter::UseWhite() {
  return Use(Atlas::Get().GetGlyphRoom().texture);
}

void Painter::MakeRoom() {
  // Copied before Flush empties the list. Whoever called AddQuad has already passed Use and still
  // needs an open batch, now one that starts at quad 0.
  Batch last = batches_.back();
  last.first = 0;
  Flush();
  batches_.push_back(std::move(last));
}

void Painter::AddPicture(Rect rect, Rect area, const Affine& place, std::uint32_t color) {
  Corner* corners = AddQuad();
  const Vec2 origin = place({rect.x, rect.y});
  const Vec2 across{place.a * rect.w, place.b * rect.w}, down{place.c * rect.h, place.d * rect.h};
  const float right = area.x + area.w, bottom = area.y + area.h;
  corners[0] = {origin.x, origin.y, color, area.x, area.y};
  corners[1] = {origin.x + across.x, origin.y + across.y, color, right, area.y};
  corners[2] = {origin.x + across.x + down.x, origin.y + across.y + down.y, color, right, bottom};
  corners[3] = {origin.x + down.x, origin.y + down.y, color, area.x, bottom};
}

void Painter::DrawPicture(const Picture& picture, const Affine& place, Color tint, Blend blend) {
  if (Use(picture.texture, blend)) AddPicture(picture.drawn, picture.area, place, PackColor(tint, blend));
}

void Painter::DrawPart(const Picture& picture, Rect part, const Affine& place, Color tint) {
  part = Intersect(part, picture.drawn);
  if (part.w > 0 && part.h > 0 && Use(picture.texture)) {
    AddPicture(part, AreaOf(picture, part), place, PackColor(tint));
  }
}

void Painter::DrawSliced(const Picture& picture, Vec2 size, const Affine& place, Color tint, Blend blend) {
  if (!Use(picture.texture, blend)) return;
  // Without an inner rectangle all that is drawn stretches, and the outer cells come out empty.
  const Rect inner = picture.inner.w > 0 || picture.inner.h > 0 ? picture.inner : picture.drawn;
  // Where the cuts are in the picture and in the stretched one; a rim without room shrinks.
  struct Cuts {
    float from[4], to[4];
    Cuts(float start, float end, float innerStart, float innerEnd, float whole, float wished)
        : from{start, innerStart, innerEnd, end} {
      // A picture drawn from 0 to 100 with an inner part from 30 to 70 has a rim of 60. At a
      // wished 200 its cuts go to 0, 30, 170 and 200. At a wished 30 the rim is halved and they go
      // to 0, 15, 15 and 30, so the middle column is left out.
      const float rim = whole - (innerEnd - innerStart);
      const float shrink = rim > wished && rim > 0 ? wished / rim : 1;
      for (int i = 0; i < 4; ++i) to[i] = i < 2 ? from[i] * shrink : wished - (whole - from[i]) * shrink;
    }
  };
  const Rect drawn = picture.drawn;
  const Cuts x(drawn.x, drawn.Right(), inner.x, inner.Right(), picture.size.x, size.x);
  const Cuts y(drawn.y, drawn.Bottom(), inner.y, inner.Bottom(), picture.size.y, size.y);
  const std::uint32_t color = PackColor(tint, blend);
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      const Rect part{x.from[column], y.from[row], x.from[column + 1] - x.from[column],
                      y.from[row + 1] - y.from[row]};
      const Rect to{x.to[column], y.to[row], x.to[column + 1] - x.to[column], y.to[row + 1] - y.to[row]};
      if (to.w > 0 && to.h > 0) AddPicture(to, AreaOf(picture, part), place, color);
    }
  }
}

void Painter::DrawText(const TextBlock& text, const Affine& place, Color tint) {
  if (!isOpen_) return;
  // A flush after Use would empty batches_ and leave the glyphs' quads without a batch.
  const auto& glyphs = text.GetGlyphs();  // may flush, so it comes first
  if (!Use(Atlas::Get().GetGlyphRoom().texture)) return;
  Affine on = place;
  const float scale = Display::GetScale();
  const bool isUpright =
      place.b == 0 && place.c == 0 && std::abs(place.a - scale) + std::abs(place.d - scale) < 1e-3f;
  // Unturned text at the display's own scale starts on whole pixels; text that is turned or
  // resized keeps its exact place.
  if (isUpright) {
    on.tx = std::round(place.tx);
    on.ty = std::round(place.ty);
  }
  // Most texts have one colour.
  Color color;
  // Packed for the default colour, because the loop packs again only when a glyph's colour differs
  // from the last one.
  std::uint32_t packed = PackColor(color * tint);
  for (const TextBlock::Glyph& glyph : glyphs) {
    if (glyph.color != color) packed = PackColor((color = glyph.color) * tint);
    AddPicture(glyph.place, glyph.area, on, packed);
  }
}

void Painter::FillTriangles(const Picture* picture, std::span<const Vertex> vertices, const Affine& place,
                            Blend blend) {
  if (picture ? !Use(picture->texture) : !UseWhite()) return;
  const Vec2 white = Glyphs::Get().GetWhite();
  // Vertices after the last full triangle are ignored: 7 of them give two triangles.
  for (std::size_t i = 0; i + 2 < vertices.size(); i += 3) {
    Corner* corners = AddQuad();
    for (int corner = 0; corner < 3; ++corner) {
      const Vertex& vertex = vertices[i + corner];
      const Vec2 on = place(vertex.position), at = picture ? vertex.at : white;
      corners[corner] = {on.x, on.y, PackColor(vertex.color, blend), at.x, at.y};
    }
    // The repeated corner leaves one half of the quad without area, so triangles can go through
    // the same batches as pictures.
    corners[3] = corners[2];
  }
}

void Painter::PushClip(Rect rect) {
  // An entry is already cut by those below it, so Use needs only the topmost.
  clips_.push_back(clips_.empty() ? rect : Intersect(rect, clips_.back()));
}

void Painter::PopClip() {
  if (!clips_.empty()) clips_.pop_back();
}

}  // namespace velomir
