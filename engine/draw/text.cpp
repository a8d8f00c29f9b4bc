/*
 * Lays text out in a box and keeps the result until something changes it. The setters only mark
 * the layout as old, and the getters call LayOut, which has TextLines break the text, shifts the
 * lines into the box, and then finds the glyphs. Carets and glyphs are therefore mutable and must
 * be read through the getters.
 */
#include "engine/draw/text.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/display.h"
#include "engine/draw/glyphs.h"
#include "engine/draw/text_lines.h"

namespace velomir {
namespace {

// Room is negative when the text is larger than its box: -20 in the middle gives -10, so it sticks
// out evenly on both sides.
float Shift(Align align, float room) {
  return align == Align::Start ? 0 : align == Align::Middle ? room / 2 : room;
}

}  // namespace

void TextBlock::SetText(std::string_view text) {
  if (text_ == text) return;
  text_ = text;
  isLaidOut_ = false;
}

void TextBlock::SetStyle(const TextStyle& style) {
  if (style_ == style) return;
  style_ = style;
  isLaidOut_ = false;
}

void TextBlock::SetBox(Vec2 box) {
  if (box_ == box) return;
  box_ = box;
  isLaidOut_ = false;
}

Vec2 TextBlock::GetTextSize() const {
  LayOut();
  return textSize_;
}

Vec2 TextBlock::GetCaret(int index) const {
  LayOut();
  // There is at least one caret, because TextLines closes even an empty text with a letter. Tags
  // that were read and '\r' have none and don't count.
  return carets_[std::clamp<int>(index, 0, carets_.size() - 1)];
}

int TextBlock::GetIndexAt(Vec2 point) const {
  LayOut();
  // The last line that begins above the point, or the first one; in it the nearest caret.
  float line = carets_[0].y;
  for (const Vec2 caret : carets_) {
    if (caret.y <= point.y) line = caret.y;
  }
  int nearest = 0;
  float distance = INFINITY;
  for (std::size_t i = 0; i < carets_.size(); ++i) {
    const float away = std::abs(carets_[i].x - point.x);
    // Comparing floats exactly works here, since line was copied from one of these carets.
    if (carets_[i].y != line || away >= distance) continue;
    distance = away;
    nearest = static_cast<int>(i);
  }
  return nearest;
}

const std::vector<TextBlock::Glyph>& TextBlock::GetGlyphs() const {
  LayOut();
  return glyphs_;
}

void TextBlock::LayOut() const {
  // Glyph areas go stale when the page starts over, even if the text stayed the same.
  if (isLaidOut_ && atlasVersion_ == Glyphs::Get().GetVersion()) return;
  TextLines lines(text_, style_, style_.isWrapped ? box_.x : 0);
  textSize_ = lines.size;
  carets_.clear();
  const float top = box_.y > 0 ? Shift(style_.verticalAlign, box_.y - textSize_.y) : 0;
  for (TextLines::Line& line : lines.lines) {
    // Without a box width, lines align to the widest one. In a box of 200, a centred line of 120
    // starts at 40.
    const float left = Shift(style_.align, (box_.x > 0 ? box_.x : textSize_.x) - line.width);
    line.baseline += top;
    for (int i = line.first; i < line.end; ++i) {
      lines.letters[i].x += left;
      carets_.push_back({lines.letters[i].x, top + line.top});
    }
  }
  FindGlyphs(lines);
  isLaidOut_ = true;
}

void TextBlock::FindGlyphs(const TextLines& lines) const {
  Glyphs& glyphs = Glyphs::Get();
  // The page may start over on the way, which takes back what was found before; once is enough for any text.
  for (int attempt = 0; attempt < 2; ++attempt) {
    atlasVersion_ = glyphs.GetVersion();
    glyphs_.clear();
    if (!Display::IsOpen()) return;
    // Outlines come first, or they would cover neighbouring letters.
    if (style_.outline > 0) AddGlyphs(lines, true);
    AddGlyphs(lines, false);
    if (atlasVersion_ == glyphs.GetVersion()) return;
  }
}

void TextBlock::AddGlyphs(const TextLines& lines, bool isOutline) const {
  const float scale = Display::GetScale();
  // Letters stand on whole pixels, or they would be blurred.
  const auto place = [&](float start, float offset) { return (std::round(start * scale) + offset) / scale; };
  for (const TextLines::Line& line : lines.lines) {
    for (int i = line.first; i < line.end; ++i) {
      const TextLines::Letter& letter = lines.letters[i];
      if (letter.code <= ' ') continue;
      const auto glyph = Glyphs::Get().Find(*letter.font, letter.code, letter.size * scale,
                                            isOutline ? style_.outline * scale : 0);
      if (glyph.place.w == 0) continue;
      const Rect on{place(letter.x, glyph.place.x), place(line.baseline, glyph.place.y),
                    glyph.place.w / scale, glyph.place.h / scale};
      glyphs_.push_back({on, glyph.area, isOutline ? style_.outlineColor : letter.color});
    }
  }
}

}  // namespace velomir
