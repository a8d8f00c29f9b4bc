#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <vector>

#include "drawing.h"

namespace velomir::pack {

// Pixels as red, green, blue and alpha bytes; the colours aren't multiplied by alpha.
struct Image {
  int width = 0;
  int height = 0;
  std::vector<std::uint32_t> pixels;

  Image() = default;
  Image(int width, int height) : width(width), height(height), pixels(std::size_t(width) * height) {}
  std::uint32_t& At(int x, int y) { return pixels[std::size_t(y) * width + x]; }
  std::uint32_t At(int x, int y) const { return pixels[std::size_t(y) * width + x]; }
};

Image LoadImage(const std::filesystem::path& file);
void SaveImage(const Image& image, const std::filesystem::path& file);

// Turns drawings into pixels and keeps the results, so that only changed drawings are drawn again.
class Raster {
 public:
  explicit Raster(std::filesystem::path cache);

  // The PNG of a drawing at a scale. Can be called from many threads.
  std::filesystem::path Draw(const Drawing& drawing, double scale) const;
  // Removes what was kept for drawings that no longer exist.
  void Forget(const std::vector<std::filesystem::path>& stillNeeded) const;

 private:
  std::filesystem::path cache_;
};

// Calls work(0) … work(count - 1) on all cores. The first exception ends it and is thrown here.
void InParallel(std::size_t count, const std::function<void(std::size_t)>& work);

}  // namespace velomir::pack
