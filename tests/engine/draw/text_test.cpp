#include "engine/draw/text.h"

#include <gtest/gtest.h>

#include "engine/base/utf8.h"
#include "engine/draw/right_to_left.h"
#include "engine/draw/text_lines.h"
#include "support/expect_error.h"

namespace velomir {
namespace {

TextBlock MakeText(std::string_view text, TextStyle style = {}, Vec2 box = {}) {
  TextBlock block;
  block.SetStyle(style);
  block.SetBox(box);
  block.SetText(text);
  return block;
}

float Width(std::string_view text, TextStyle style = {}) {
  return MakeText(text, style).GetTextSize().x;
}
float Height(std::string_view text, TextStyle style = {}, Vec2 box = {}) {
  return MakeText(text, style, box).GetTextSize().y;
}

TEST(Text, GrowsWithItsLettersAndItsSize) {
  EXPECT_EQ(Width(""), 0);
  EXPECT_NEAR(Width("Score", {.size = 52}), 2 * Width("Score", {.size = 26}), 0.01);
  EXPECT_NEAR(Width("00", {}), 2 * Width("0", {}), 0.01);
  EXPECT_LT(Width("AV"), Width("A") + Width("V")) << "without kerning";
  EXPECT_NEAR(Width("abc", {.letterSpacing = 5}), Width("abc") + 10, 0.01);
  EXPECT_GT(Height(""), 0) << "a caret needs a line";
}

TEST(Text, BreaksLinesAtSpacesAndLongWordsAnywhere) {
  const TextStyle wrapped{.isWrapped = true};
  const float line = Height("x");
  const struct {
    const char* text;
    Vec2 box;
    int lines;
  } cases[] = {
      {"one two", {Width("one two") + 1, 0}, 1},    {"one two", {Width("one two") - 1, 0}, 2},
      {"one two   ", {Width("one two") + 1, 0}, 1}, {"one\ntwo\n", {0, 0}, 3},
      {"WWWWWW", {Width("WW") + 1, 0}, 3},          {"WWW", {1, 0}, 3},
  };
  for (const auto& c : cases) EXPECT_NEAR(Height(c.text, wrapped, c.box), c.lines * line, 0.01) << c.text;
  EXPECT_NEAR(Height("a\nb", {.lineSpacing = 7}), 2 * line + 7, 0.01);
}

TEST(Text, ReadsMarkupOnlyWhereItIsSome) {
  const TextStyle style{.hasMarkup = true};
  EXPECT_NEAR(Width("[color=#ff0000]ab[/color]c", style), Width("abc"), 0.01);
  EXPECT_NEAR(Width("[size=52]00[/size]", style), Width("00", {.size = 52}), 0.01);
  EXPECT_NEAR(Width("[/size][/color]a", style), Width("a"), 0.01);
  for (const char* text : {"[b]", "[color=#ff", "[]"})
    EXPECT_NEAR(Width(text, style), Width(text), 0.01) << text;
}

TEST(Text, FindsCaretsAndTheLetterAtAPoint) {
  const TextBlock text = MakeText("añb\nc", {.align = Align::End}, {300, 0});
  const float line = Height("x");
  EXPECT_EQ(text.GetCaret(3).x, 300);
  EXPECT_EQ(text.GetCaret(3).y, 0);
  EXPECT_NEAR(text.GetCaret(4).x, 300 - Width("c"), 0.01);
  EXPECT_NEAR(text.GetCaret(99).y, line, 0.01) << "behind the end";
  for (int i = 0; i <= 5; ++i) EXPECT_EQ(text.GetIndexAt(text.GetCaret(i) + Vec2{1, 5}), i);
  EXPECT_EQ(text.GetIndexAt({-50, -50}), 0);
}

TEST(Text, FindsLettersOfNamesFromEverywhereInOtherFonts) {
  for (const char32_t letter : {U'д', U'א', U'ب', U'漢', U'カ', U'한', U'👑'})
    EXPECT_NE(&Font::Get("Quicksand-Bold").FindFor(letter), &Font::Get("Quicksand-Bold"));
  EXPECT_NEAR(Width("👍🏽"), Width("👍"), 0.01) << "a tone of skin isn't seen itself";
}

TEST(Text, RunsFromTheRightWhereItIsReadSo) {
  const auto order = [](std::u32string text) { return GetVisualOrder({text.begin(), text.end()}); };
  EXPECT_EQ(order(U"ab 12"), (std::vector<int>{0, 1, 2, 3, 4}));
  EXPECT_EQ(order(U"אב 12"), (std::vector<int>{3, 4, 2, 1, 0}));
  EXPECT_EQ(order(U"a אב c"), (std::vector<int>{0, 1, 3, 2, 4, 5}));
  // The first letter of a Hebrew name stands at its right end.
  const TextBlock name = MakeText("אבג");
  EXPECT_GT(name.GetCaret(0).x, name.GetCaret(2).x);
}

TEST(Text, JoinsArabicLetters) {
  const auto join = [](std::u32string text) {
    std::vector<char32_t> letters(text.begin(), text.end());
    JoinArabicLetters(letters);
    return std::u32string(letters.begin(), letters.end());
  };
  EXPECT_EQ(join(U"باب"), U"\xfe91\xfe8e\xfe8f") << "alef doesn't lead on";
  EXPECT_EQ(join(U"بَب"), (std::u32string{0xfe91, 0, 0xfe90})) << "a vowel sign parts nothing";
  EXPECT_EQ(join(U"سلام"), (std::u32string{0xfeb3, 0xfefc, 0, 0xfee1})) << "lam and alef are one";
  EXPECT_EQ(join(U"Ann"), U"Ann");
}

TEST(Text, StandsInForAFontThatIsMissing) {
  ExpectError("Comic.ttf");
  const TextStyle style{.font = "Comic"};
  EXPECT_GT(Width("abc", style), Width("ab", style));
}

TEST(Utf8, ReadsBackWhatItWroteAndMarksBrokenBytes) {
  std::string text;
  for (const char32_t letter : {U'a', U'ñ', U'漢', U'😀'}) AppendLetter(text, letter);
  EXPECT_EQ(text, "añ漢😀");
  std::string_view rest = text;
  for (const char32_t letter : {U'a', U'ñ', U'漢', U'😀'}) EXPECT_EQ(TakeLetter(rest), letter);
  EXPECT_TRUE(rest.empty());
  // A lone byte, a cut letter, an overlong one and half a pair of UTF-16.
  for (const std::string broken : {"\x80", "\xe6\xbc", "\xc0\x80", "\xed\xa0\x80"}) {
    rest = broken;
    EXPECT_EQ(TakeLetter(rest), 0xfffd);
    EXPECT_EQ(rest.size(), broken.size() - 1);
  }
}

}  // namespace
}  // namespace velomir
