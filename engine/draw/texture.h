#pragma once

#include <cstdint>
#include <future>
#include <memory>
#include <string>
#include <string_view>

struct SDL_Surface;

namespace velomir {

class Gpu;

// Pixels that the display draws from. They go to it when they are first drawn, so that nothing is read or
// kept for a game without a window.
class Texture {
 public:
  // A picture file of a known size. One that can't be read is logged and replaced by a loud pattern.
  Texture(std::string file, int width, int height);
  // Decoded pixels; takes them over.
  explicit Texture(SDL_Surface* pixels);
  // Empty, to be written to.
  Texture(int width, int height);
  ~Texture();
  Texture(const Texture&) = delete;

  int GetWidth() const { return width_; }
  int GetHeight() const { return height_; }

  // Begins to read its file on another thread, so that it is there when it is first drawn in the window.
  void Prepare();
  // While it is still being read there.
  bool IsPreparing() const;
  // Gives the display one that has been read: a dialog that is drawn for the first time shouldn't wait for
  // it. Between frames.
  static void UploadPrepared();
  // Takes one that has a file from the display, until it is drawn again.
  void Unload();
  // Its number, as the Gpu wants it; 0 without a window.
  unsigned Get();
  // Only to find out whether the file is good; the log says if it isn't.
  void Read() const;
  // Replaces a rectangle; the pixels are RGBA bytes, multiplied by their alpha, and are used up.
  void Write(int x, int y, int width, int height, std::uint32_t* pixels);

 private:
  // What the display takes: RGBA, multiplied by alpha.
  SDL_Surface* Load() const;

  std::string file_;
  int width_, height_;
  SDL_Surface* pixels_ = nullptr;  // until they have gone to the display
  std::future<SDL_Surface*> prepared_;
  unsigned texture_ = 0;
  std::weak_ptr<Gpu> gpu_;  // what the texture belongs to, and dies with
};

// Decodes a PNG, JPEG or WebP from outside; none when it is broken or has more than `largest` pixels a side.
SDL_Surface* DecodePicture(std::string_view bytes, int largest);
// In place of the other one: its shorter side has so many pixels at most.
SDL_Surface* Shrink(SDL_Surface* pixels, int shortest);
// What nobody can overlook, in place of a picture that is missing or broken.
SDL_Surface* MakePattern(int width, int height);

}  // namespace velomir
