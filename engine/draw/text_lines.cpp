/*
 * Turns a text into letters with size, colour and font, and breaks them into lines. Reading comes
 * first, then joining, then the choice of fonts, then measuring, since each needs the result of
 * the one before. Letters that vanish keep their entry with the code 0, so that indexes stay the
 * same for carets. Text with letters from the right is placed as if it ran left to right and
 * turned around line by line.
 */
#include "engine/draw/text_lines.h"

#include <algorithm>
#include <cstdlib>
#include <string>

#include "engine/base/utf8.h"
#include "engine/draw/right_to_left.h"

namespace velomir {
namespace {

// Says how its neighbours are written, and isn't seen itself.
bool IsMark(char32_t code) {
  return (code >= 0x200b && code <= 0x200f) || (code >= 0x202a && code <= 0x202e) ||
         (code >= 0x2060 && code <= 0x2069) || (code >= 0xfe00 && code <= 0xfe0f) || code == 0xfeff ||
         (code >= 0x1f3fb && code <= 0x1f3ff);
}

}  // namespace

TextLines::TextLines(std::string_view text, const TextStyle& style, float wrapWidth)
    : style_(style), font_(Font::Get(style.font)) {
  ReadLetters(text);
  if (!isPlain_) Join();
  // After Join, because a joined shape has another code and may need another font.
  for (Letter& letter : letters) letter.font = &font_.FindFor(letter.code);
  BreakLines(wrapWidth);
}

void TextLines::ReadLetters(std::string_view text) {
  std::vector<float> sizes{style_.size};
  std::vector<Color> colors{style_.color};
  while (!text.empty()) {
    if (style_.hasMarkup && text[0] == '[' && ReadTag(text, sizes, colors)) continue;
    const char32_t code = TakeLetter(text);
    if (code == '\r') continue;
    if (IsFromRight(code)) isPlain_ = false;
    letters.push_back({code == '\t' ? U' ' : IsMark(code) ? 0 : code, sizes.back(), colors.back(), &font_});
  }
  // Gives an empty text a line with height, and a caret behind the last letter.
  letters.push_back({0, sizes.back(), colors.back(), &font_});
}

void TextLines::Join() {
  std::vector<char32_t> codes;
  for (const Letter& letter : letters) codes.push_back(letter.code);
  JoinArabicLetters(codes);
  for (std::size_t i = 0; i < codes.size(); ++i) letters[i].code = codes[i];
}

// Numbers the letters of a line from left to right, where that isn't how they are read.
void TextLines::TurnAround(int first, int end) {
  std::vector<char32_t> codes;
  for (int i = first; i < end; ++i) codes.push_back(letters[i].code);
  float x = 0;
  for (const int index : GetVisualOrder(codes)) {
    Letter& letter = letters[first + index];
    letter.x = x;
    // Letters without width take no spacing, or joined ones would leave gaps.
    x += letter.width + (letter.width > 0 ? style_.letterSpacing : 0);
  }
}

// Takes a tag off the text; what looks like one and isn't stays text.
bool TextLines::ReadTag(std::string_view& text, std::vector<float>& sizes, std::vector<Color>& colors) const {
  const std::size_t end = text.find(']');
  if (end == text.npos) return false;
  const std::string tag(text.substr(1, end - 1));
  if (tag.starts_with("color=#")) {
    colors.push_back(Color::Rgb(static_cast<std::uint32_t>(std::strtoul(tag.c_str() + 7, nullptr, 16))));
  } else if (tag.starts_with("size=")) {
    // Text that isn't a number reads as 0 and becomes 1.
    sizes.push_back(std::clamp(std::strtof(tag.c_str() + 5, nullptr), 1.f, 500.f));
  } else if (tag == "/color") {
    // The style's own colour stays at the bottom, so back() is valid even after a stray closing
    // tag.
    if (colors.size() > 1) colors.pop_back();
  } else if (tag == "/size") {
    if (sizes.size() > 1) sizes.pop_back();
  } else {
    return false;
  }
  text.remove_prefix(end + 1);
  return true;
}

// Lines are filled greedily. With letters and spaces 20 wide and a width of 100, "aaaa bbbb"
// overflows at the first b, so the line ends before it and b is placed again at 0. Spaces never
// cause a break and may hang over the edge. Requiring i > first keeps at least one letter on a
// line, so the loop moves on.
void TextLines::BreakLines(float wrapWidth) {
  const int count = static_cast<int>(letters.size());
  int first = 0, word = 0;  // where the line begins, and its last word
  for (int i = 0; i < count; ++i) {
    PlaceLetter(i, first);
    const Letter& letter = letters[i];
    if (letter.code == '\n') {
      AddLine(first, i + 1, false);
      first = word = i + 1;
    } else if (letter.code == ' ') {
      word = i + 1;
    } else if (wrapWidth > 0 && letter.width > 0 && letter.x + letter.width > wrapWidth && i > first) {
      // A word that is longer than a line is broken anywhere.
      const int next = word > first ? word : i;
      AddLine(first, next, true);
      first = word = next;
      i = next - 1;
    }
  }
  AddLine(first, count, false);
}

// Builds on the letter to the left, so letters must be placed in order.
void TextLines::PlaceLetter(int index, int first) {
  Letter& letter = letters[index];
  const bool isSeen = letter.code != 0 && letter.code != '\n';
  letter.width = isSeen ? letter.font->GetAdvance(letter.code) * letter.size : 0;
  letter.x = 0;
  if (index == first) return;
  const Letter& left = letters[index - 1];
  letter.x = left.x + left.width + style_.letterSpacing;
  if (isSeen && left.size == letter.size && left.font == letter.font) {
    letter.x += letter.font->GetKerning(left.code, letter.code) * letter.size;
  }
}

// The width leaves out closing letters without width and, on a wrapped line, the spaces at its
// end, so that alignment goes by what is seen. The height counts every letter, which gives a blank
// line the size of its newline.
void TextLines::AddLine(int first, int end, bool isWrapped) {
  float largest = 0;
  for (int i = first; i < end; ++i) largest = std::max(largest, letters[i].size);
  int last = end - 1;
  while (last > first && (letters[last].width == 0 || (isWrapped && letters[last].code == ' '))) --last;

  const float top = lines.empty() ? 0 : size.y + style_.lineSpacing;
  // Measured before TurnAround, which gives the last letter another x.
  const float width = letters[last].x + letters[last].width;
  if (!isPlain_) TurnAround(first, last + 1);
  lines.push_back({first, end, top, top + font_.GetBaseline() * largest, width});
  size = {std::max(size.x, width), top + font_.GetLineHeight() * largest};
}

}  // namespace velomir
