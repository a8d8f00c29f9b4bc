#pragma once

#include <SDL.h>

#include <span>
#include <vector>

#include "engine/draw/batch.h"

namespace velomir {

// What draws in the window: OpenGL ES 2, which phones and desktops share. SDL's own renderer sends six
// corners for a quad and copies them twice; with this one the table costs the processor a quarter less.
class Gpu {
 public:
  // Throws when the window can't be drawn in.
  explicit Gpu(SDL_Window* window);
  ~Gpu();
  Gpu(const Gpu&) = delete;

  static constexpr int kMostQuads = 65536 / 4;  // in one call

  // How many pixels are drawn for one of the display: slow phones keep up with fewer.
  void SetDetail(float detail);

  // --- A frame begins, is drawn in as many steps as it takes, and ends with the last. One that would look
  // like the frame before isn't drawn.
  void Clear(Vec2 size, Color color);
  void Draw(std::span<const Corner> corners, std::span<const Batch> batches);
  void Finish(std::span<const Corner> corners, std::span<const Batch> batches);
  // Shows it in the window. False when it is there already.
  bool Show(SDL_Window* window);
  // Draws the next frame whatever it shows: the window may have lost what was in it.
  void Forget() {
    isForgotten_ = true;
    keptQuads_ = 0;
  }
  // RGB bytes of the last frame, the upper row first.
  void Read(const SDL_Rect& area, std::uint8_t* pixels, int pitch);

  // Pixels are RGBA bytes, multiplied by alpha; they are left in another order. 0 when they are too many.
  unsigned MakeTexture(int width, int height, std::uint32_t* pixels);
  void WriteTexture(unsigned texture, const SDL_Rect& area, std::uint32_t* pixels);
  void DeleteTexture(unsigned texture);

 private:
  // What decides the colour of every pixel.
  struct Program {
    unsigned number = 0;
    int scale = 0;  // its variable
  };
  Program MakeProgram(const char* pixelProgram);
  void Begin();
  bool IsLikeLast(std::span<const Corner> corners, std::span<const Batch> batches) const;
  void DrawLast();
  void DrawQuads(std::span<const Batch> batches, int from, int end);
  void OpenCanvas();
  void ShowCanvas();
  void FillWith(unsigned texture);

  // --- Most frames differ from the last one only in what is drawn late: a card that flies, a list that is
  // scrolled. What lies under that is kept as a picture.
  int CountUnchanged(std::span<const Corner> corners, std::span<const Batch> batches) const;
  // The last frame's quads from one to another, in displays full of pixels.
  float GetCoverage(int from, int end) const;
  void KeepUnchanged(int quads);
  // The rest of the last frame's quads, up to one of them.
  void DrawOverKept(int end);
  void Keep(int quads);
  void Order(std::uint32_t* pixels, int count) const;

  SDL_GLContext context_;
  unsigned buffers_[2] = {};
  Program pictures_, shapes_;
  // How textures keep their pixels. Drivers that draw with the processor are three times as fast when it is
  // as the window does: blue first.
  unsigned format_ = 0;

  Vec2 size_;
  Color background_;
  bool isBegun_ = false;  // some of the frame has been drawn
  // The last step of the last frame, which was its only one unless it is forgotten.
  struct {
    Vec2 size;
    Color background;
    std::vector<Corner> corners;
    std::vector<Batch> batches;
  } last_;
  bool isForgotten_ = true;
  bool isNew_ = false;  // not in the window yet

  float detail_ = 1;
  Vec2 drawn_;  // pixels of the picture
  // Where a picture of less detail is drawn first.
  unsigned canvas_ = 0, canvasTexture_ = 0;
  Vec2 canvasSize_;

  unsigned keptTexture_ = 0;
  int keptQuads_ = 0;       // the first ones of the last frame
  int unchangedQuads_ = 0;  // those that it had in common with the one before
};

}  // namespace velomir
