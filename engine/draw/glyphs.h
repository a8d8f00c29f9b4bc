#pragma once

#include <cstdint>
#include <functional>
#include <unordered_map>
#include <vector>

#include "engine/base/math.h"
#include "engine/draw/font.h"

namespace velomir {

// The letters that have been drawn, kept on the page of most pictures, so that both share a batch. When it is
// full it starts over, and texts are laid out again.
class Glyphs {
 public:
  static Glyphs& Get();

  struct Glyph {
    Rect place;  // pixels of the display, from where the letter stands
    Rect area;   // on the page, from 0 to 1
  };
  // Sizes in pixels of the display.
  Glyph Find(Font& font, char32_t letter, float size, float outline);
  // A place on the page that is white, for shapes.
  Vec2 GetWhite() const { return white_; }
  // Another number than before means that all glyphs found before are void.
  unsigned GetVersion() const { return version_; }

  // Starts over when the display isn't the one of the frame before.
  void FollowDisplay();
  // Called before the page is written over, so that what was collected from it is drawn first.
  std::function<void()> beforeRestart;

 private:
  struct Shelf {
    int y, height, used;
  };
  struct Spot {
    int x, y;
  };
  void Restart();
  bool FindRoom(int width, int height, Spot& spot);
  Rect Write(const Font::Bitmap& bitmap, Spot spot);

  std::unordered_map<std::uint64_t, Glyph> glyphs_;
  std::vector<Shelf> shelves_;
  Vec2 white_;
  unsigned version_ = 1;
  int display_ = 0;
  float scale_ = 0;
};

}  // namespace velomir
