#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/base/math.h"
#include "engine/draw/batch.h"
#include "engine/draw/picture.h"
#include "engine/draw/text.h"

namespace velomir {

// A shape is drawn in the tint alone, wherever the picture covers.
enum class Blend : std::uint8_t { Normal, Add, Shape };

struct Vertex {
  Vec2 position;
  Color color;
  Vec2 at;  // on the texture, from 0 to 1
};

// Collects a frame, back to front, into as few batches as its textures allow, and hands them to the display.
// Places are transforms to display pixels, y down. Without a window nothing is collected.
//   painter.Begin();  …draw…  painter.End();  Display::Present();
class Painter {
 public:
  void Begin(Color background = Color::Rgb(0));
  void End();

  void DrawPicture(const Picture& picture, const Affine& place, Color tint = {}, Blend blend = Blend::Normal);
  // Stretched to a size: its inner rectangle gives way, its rim doesn't.
  void DrawSliced(const Picture& picture, Vec2 size, const Affine& place, Color tint = {},
                  Blend blend = Blend::Normal);
  // A part of the picture, given in its own pixels, drawn where it lies in the whole.
  void DrawPart(const Picture& picture, Rect part, const Affine& place, Color tint = {});
  void DrawText(const TextBlock& text, const Affine& place, Color tint = {});

  void FillRect(Rect rect, const Affine& place, Color color);
  void FillRounded(Rect rect, float radius, const Affine& place, Color color);
  // A ring or a part of one, inside the radius; angles in degrees, clockwise from the top.
  void FillArc(Vec2 centre, float radius, float width, float from, float to, const Affine& place,
               Color color);
  void FillTriangles(const Picture* picture, std::span<const Vertex> vertices, const Affine& place,
                     Blend blend = Blend::Normal);

  // Clips to a rectangle of the display, within the clip that is in force.
  void PushClip(Rect rect);
  void PopClip();

 private:
  class Shape;

  // Four corners to be filled in. Only after Use has said that something can be drawn.
  Corner* AddQuad() {
    if (quads_ * 4 == static_cast<int>(corners_.size())) MakeRoom();
    return &corners_[4 * quads_++];
  }
  std::span<const Corner> GetCorners() const {
    return {corners_.data(), static_cast<std::size_t>(quads_) * 4};
  }
  void MakeRoom();
  void AddPicture(Rect rect, Rect area, const Affine& place, std::uint32_t color);
  bool Use(const std::shared_ptr<Texture>& texture, Blend blend = Blend::Normal);
  bool UseWhite();
  void Flush();

  bool isOpen_ = false;
  std::vector<Corner> corners_;  // as many as one call can take
  int quads_ = 0;
  std::vector<Batch> batches_;
  std::vector<Rect> clips_;
};

}  // namespace velomir
