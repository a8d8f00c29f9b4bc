#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/ref.h"

typedef struct _TTF_Font TTF_Font;

namespace velomir {

// A typeface. Measures are for the size 1, so that a text takes the same room on every display.
class Font : public Tracked {
 public:
  // By the name that it was registered under, or else by that of its file, without the ending. One that can't
  // be read is logged once and draws boxes.
  static Font& Get(const std::string& name);
  // Texts find it under that name from now on. The one without a name is for texts that ask for none.
  static void Register(const std::string& name, Font& font);

  // `content` is what its file holds.
  Font(const std::string& name, std::string content);
  ~Font() override;
  Font(const Font&) = delete;

  // The font that has this letter: mostly this one, else one of those that stand in for all.
  Font& FindFor(char32_t letter);

  int GetNumber() const { return number_; }
  float GetAdvance(char32_t letter);
  float GetKerning(char32_t left, char32_t right);
  float GetLineHeight() const { return lineHeight_; }
  // Where letters stand, counted from the top of their line. Capitals fill its middle.
  float GetBaseline() const { return (lineHeight_ + capitalHeight_) / 2; }

  // How much of each pixel a letter covers, from 0 to 255; and its left upper corner, seen from where it
  // stands on its line.
  struct Bitmap {
    int left = 0, top = 0, width = 0, height = 0;
    std::vector<std::uint8_t> cover;
  };
  // Sizes in pixels. An outline makes the letter larger by its width on all sides.
  Bitmap Draw(char32_t letter, int size, float outline);

 private:
  bool Has(char32_t letter) const;
  Bitmap Render(char32_t letter, int size, int outline);

  const std::string name_, content_;
  const int number_;
  TTF_Font* font_ = nullptr;
  float lineHeight_ = 1.2f, capitalHeight_ = 0.7f;
  std::unordered_map<char32_t, float> advances_;
  std::unordered_map<std::uint64_t, float> kernings_;
};

}  // namespace velomir
