#pragma once

#include <string_view>
#include <vector>

#include "engine/draw/font.h"
#include "engine/draw/text.h"

namespace velomir {

// A text broken into lines: where each letter stands, as yet without a box to align it in.
struct TextLines {
  // A width of 0 doesn't wrap.
  TextLines(std::string_view text, const TextStyle& style, float wrapWidth);

  struct Letter {
    char32_t code;
    float size;
    Color color;
    Font* font;
    float x = 0, width = 0;
  };
  struct Line {
    int first, end;
    float top, baseline, width;
  };
  std::vector<Letter> letters;  // all of the text, closed by one that has the code 0 and no width
  std::vector<Line> lines;
  Vec2 size;

 private:
  void ReadLetters(std::string_view text);
  void Join();
  bool ReadTag(std::string_view& text, std::vector<float>& sizes, std::vector<Color>& colors) const;
  void BreakLines(float wrapWidth);
  void PlaceLetter(int index, int first);
  void AddLine(int first, int end, bool isWrapped);
  void TurnAround(int first, int end);

  const TextStyle& style_;
  Font& font_;
  bool isPlain_ = true;  // all of it is written from left to right
};

}  // namespace velomir
