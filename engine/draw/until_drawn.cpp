// Empty weak stand-ins, so that everything links until the painter is here. Delete this file with its first version.
#include "engine/draw/painter.h"

#define WEAK __attribute__((weak))
namespace velomir {
WEAK void Painter::DrawSliced(const Picture&, Vec2, const Affine&, Color) {}
WEAK void Painter::DrawPicture(const Picture&, const Affine&, Color) {}
WEAK void Painter::DrawText(const TextBlock&, const Affine&, Color) {}
WEAK void Painter::FillRect(Rect, const Affine&, Color) {}
WEAK Vec2 TextBlock::GetTextSize() const { return {}; }
WEAK const Picture& Pictures::Get(std::string_view) {
  static Picture picture;
  return picture;
}
}  // namespace velomir
