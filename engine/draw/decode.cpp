#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <optional>
#include <string>

#include "engine/draw/texture.h"

namespace velomir {
namespace {

struct Header {
  const char* type;  // as SDL_image calls it
  int width, height;
};

// Whole numbers of a file's bytes; 0 behind its end.
class Bytes {
 public:
  explicit Bytes(std::string_view bytes) : bytes_(bytes) {}
  int Byte(std::size_t at) const { return at < bytes_.size() ? static_cast<unsigned char>(bytes_[at]) : 0; }
  int Big16(std::size_t at) const { return Byte(at) << 8 | Byte(at + 1); }
  int Little16(std::size_t at) const { return Byte(at) | Byte(at + 1) << 8; }
  int Little24(std::size_t at) const { return Little16(at) | Byte(at + 2) << 16; }
  bool Has(std::size_t at, std::string_view text) const {
    return at < bytes_.size() && bytes_.substr(at, text.size()) == text;
  }
  std::size_t Size() const { return bytes_.size(); }
  std::string_view Part(std::size_t at, std::size_t size) const { return bytes_.substr(at, size); }

 private:
  std::string_view bytes_;
};

std::optional<Header> ReadPng(const Bytes& file) {
  if (!file.Has(0, "\x89PNG\r\n\x1a\n") || !file.Has(12, "IHDR")) return std::nullopt;
  // Sizes have four bytes; one that needs the upper two is too large for any limit.
  const bool isHuge = file.Big16(16) != 0 || file.Big16(20) != 0;
  return Header{"PNG", isHuge ? 1 << 30 : file.Big16(18), isHuge ? 1 << 30 : file.Big16(22)};
}

// The chunks that make up the pixels. Others can unpack to any size, and the library reads on for good behind
// a file that ends in the middle of one. None without the last chunk.
std::string KeepPngPixels(const Bytes& file) {
  constexpr std::size_t kAround = 12;  // a chunk's length, name and checksum
  std::string kept(file.Part(0, 8));
  for (std::size_t at = 8; at + kAround <= file.Size();) {
    const std::size_t size = kAround + (std::size_t(file.Big16(at)) << 16 | file.Big16(at + 2));
    if (size > file.Size() - at) break;
    const std::string_view name = file.Part(at + 4, 4);
    const bool isLast = name == "IEND";
    if (isLast || name == "IHDR" || name == "PLTE" || name == "tRNS" || name == "IDAT") {
      kept += file.Part(at, size);
    }
    if (isLast) return kept;
    at += size;
  }
  return "";
}

// Read as the library does, which passes over whatever stands between two markers. None with so many scans
// that decoding them would take minutes; photographs have about ten.
std::optional<Header> ReadJpeg(const Bytes& file) {
  constexpr int kMostScans = 100;
  if (!file.Has(0, "\xff\xd8")) return std::nullopt;
  std::optional<Header> header;
  int scans = 0;
  for (std::size_t at = 2; at + 1 < file.Size();) {
    const int marker = file.Byte(at + 1);
    if (file.Byte(at) != 0xff || marker == 0xff || marker == 0) {
      ++at;
      continue;
    }
    if (marker == 0xd9) break;
    const bool isFrame =
        marker >= 0xc0 && marker <= 0xcf && marker != 0xc4 && marker != 0xc8 && marker != 0xcc;
    if (isFrame && !header) header = Header{"JPG", file.Big16(at + 7), file.Big16(at + 5)};
    if (marker == 0xda && ++scans > kMostScans) return std::nullopt;
    const bool hasLength = marker != 0x01 && !(marker >= 0xd0 && marker <= 0xd8);
    at += 2 + (hasLength ? file.Big16(at + 2) : 0);
  }
  return header;
}

std::optional<Header> ReadWebp(const Bytes& file) {
  if (!file.Has(0, "RIFF") || !file.Has(8, "WEBP")) return std::nullopt;
  if (file.Has(12, "VP8X")) return Header{"WEBP", file.Little24(24) + 1, file.Little24(27) + 1};
  if (file.Has(12, "VP8 ")) return Header{"WEBP", file.Little16(26) & 0x3fff, file.Little16(28) & 0x3fff};
  if (!file.Has(12, "VP8L")) return std::nullopt;
  const int low = file.Little16(21), high = file.Little16(23);
  return Header{"WEBP", (low & 0x3fff) + 1, (low >> 14 | (high & 0xfff) << 2) + 1};
}

// In place of the other one. New memory costs more than the pixels in it, so as little is taken as possible.
SDL_Surface* ToRgba(SDL_Surface* surface) {
  if (!surface || surface->format->format == SDL_PIXELFORMAT_RGBA32) return surface;
  SDL_Surface* converted = SDL_ConvertSurfaceFormat(surface, SDL_PIXELFORMAT_RGBA32, 0);
  SDL_FreeSurface(surface);
  return converted;
}

}  // namespace

SDL_Surface* DecodePicture(std::string_view bytes, int largest) {
  const Bytes file(bytes);
  auto header = ReadPng(file);
  if (!header) header = ReadJpeg(file);
  if (!header) header = ReadWebp(file);
  // A small file can claim to be an enormous picture, so the size is read before anything is decoded.
  if (!header || std::min(header->width, header->height) < 1 ||
      std::max(header->width, header->height) > largest) {
    SDL_SetError(header ? "%d x %d pixels" : "no PNG, JPEG or WebP", header ? header->width : 0,
                 header ? header->height : 0);
    return nullptr;
  }
  std::string png;
  if (header->type == std::string_view("PNG")) {
    bytes = png = KeepPngPixels(file);
    if (png.empty()) return SDL_SetError("it isn't whole"), nullptr;
  }
  SDL_RWops* stream = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
  return ToRgba(IMG_LoadTyped_RW(stream, 1, header->type));
}

SDL_Surface* Shrink(SDL_Surface* pixels, int shortest) {
  // By halves, so that each pixel counts.
  while (pixels && std::min(pixels->w, pixels->h) > shortest) {
    const float scale = std::max(0.5f, static_cast<float>(shortest) / std::min(pixels->w, pixels->h));
    const int width = std::lround(pixels->w * scale), height = std::lround(pixels->h * scale);
    SDL_Surface* smaller = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
    if (smaller) SDL_SoftStretchLinear(pixels, nullptr, smaller, nullptr);
    SDL_FreeSurface(pixels);
    pixels = smaller;
  }
  return pixels;
}

}  // namespace velomir
