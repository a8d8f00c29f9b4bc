#include <SDL_image.h>

#include <algorithm>
#include <optional>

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

 private:
  std::string_view bytes_;
};

std::optional<Header> ReadPng(const Bytes& file) {
  if (!file.Has(0, "\x89PNG\r\n\x1a\n") || !file.Has(12, "IHDR")) return std::nullopt;
  // Sizes have four bytes; one that needs the upper two is too large for any limit.
  const bool isHuge = file.Big16(16) != 0 || file.Big16(20) != 0;
  return Header{"PNG", isHuge ? 1 << 30 : file.Big16(18), isHuge ? 1 << 30 : file.Big16(22)};
}

std::optional<Header> ReadJpeg(const Bytes& file) {
  if (!file.Has(0, "\xff\xd8")) return std::nullopt;
  for (std::size_t at = 2; at < file.Size() && file.Byte(at) == 0xff;) {
    const int marker = file.Byte(at + 1);
    const bool isFrame =
        marker >= 0xc0 && marker <= 0xcf && marker != 0xc4 && marker != 0xc8 && marker != 0xcc;
    if (isFrame) return Header{"JPG", file.Big16(at + 7), file.Big16(at + 5)};
    at += marker == 0xff ? 1 : 2 + file.Big16(at + 2);
  }
  return std::nullopt;
}

std::optional<Header> ReadWebp(const Bytes& file) {
  if (!file.Has(0, "RIFF") || !file.Has(8, "WEBP")) return std::nullopt;
  if (file.Has(12, "VP8X")) return Header{"WEBP", file.Little24(24) + 1, file.Little24(27) + 1};
  if (file.Has(12, "VP8 ")) return Header{"WEBP", file.Little16(26) & 0x3fff, file.Little16(28) & 0x3fff};
  if (!file.Has(12, "VP8L")) return std::nullopt;
  const int low = file.Little16(21), high = file.Little16(23);
  return Header{"WEBP", (low & 0x3fff) + 1, (low >> 14 | (high & 0xfff) << 2) + 1};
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
  SDL_RWops* stream = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
  SDL_Surface* read = IMG_LoadTyped_RW(stream, 1, header->type);
  SDL_Surface* pixels = read ? SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
  SDL_FreeSurface(read);
  return pixels;
}

}  // namespace velomir
