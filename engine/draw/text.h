#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"

namespace velomir {

struct TextLines;

enum class Align { Start, Middle, End };

struct TextStyle {
  std::string font;  // a name that Font::Get knows; none for the game's plain one
  float size = 26;   // pixels of the design
  Color color = Color::Rgb(0x232B45);
  float outline = 0;  // width of the stroke around the letters
  Color outlineColor = Color::Rgb(0x232B45);
  float lineSpacing = 0;
  float letterSpacing = 0;
  Align align = Align::Start;          // across
  Align verticalAlign = Align::Start;  // down
  bool isWrapped = false;              // at the width of the box
  bool hasMarkup = false;              // [color=#ff0000]…[/color] and [size=32]…[/size] in the text
  bool operator==(const TextStyle&) const = default;
};

// Text laid out in a box. The layout is made again only when text, style or box change.
class TextBlock {
 public:
  void SetText(std::string_view text);
  void SetStyle(const TextStyle& style);
  // A box of zero width or height takes the size of the text.
  void SetBox(Vec2 box);

  const std::string& GetText() const { return text_; }
  const TextStyle& GetStyle() const { return style_; }
  // The room that the letters take.
  Vec2 GetTextSize() const;
  // Where a caret stands before the letter with this index, counted in code points; and the index at a point.
  Vec2 GetCaret(int index) const;
  int GetIndexAt(Vec2 point) const;

  struct Glyph {
    Rect place;  // in the box
    Rect area;   // on the texture that the painter keeps its glyphs on, from 0 to 1
    Color color;
  };
  const std::vector<Glyph>& GetGlyphs() const;

 private:
  void LayOut() const;
  void FindGlyphs(const TextLines& lines) const;
  void AddGlyphs(const TextLines& lines, bool isOutline) const;

  std::string text_;
  TextStyle style_;
  Vec2 box_;
  mutable bool isLaidOut_ = false;
  mutable Vec2 textSize_;
  mutable std::vector<Glyph> glyphs_;
  mutable std::vector<Vec2> carets_;
  mutable unsigned atlasVersion_ = 0;
};

}  // namespace velomir
