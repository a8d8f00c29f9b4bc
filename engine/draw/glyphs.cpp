#include "engine/draw/glyphs.h"

#include <cmath>

#include "engine/base/global.h"
#include "engine/base/log.h"
#include "engine/draw/atlas.h"
#include "engine/draw/device.h"
#include "engine/draw/display.h"

namespace velomir {
namespace {

// Around each letter, which keeps its neighbours and what was there before out of it.
constexpr int kRim = 1;

// Outlines are told apart in quarters of a pixel.
std::uint64_t MakeKey(const Font& font, char32_t letter, int size, int outline) {
  const auto place = [](std::uint64_t value, int bit) { return value << bit; };
  return place(font.GetNumber(), 50) | place(size, 36) | place(outline, 21) | letter;
}

}  // namespace

Glyphs& Glyphs::Get() {
  return Globals::Get<Glyphs>();
}

void Glyphs::FollowDisplay() {
  const Device& device = Device::Get();
  if (display_ == device.number && scale_ == Display::GetScale()) return;
  display_ = device.number;
  scale_ = Display::GetScale();
  Restart();
}

void Glyphs::Restart() {
  if (beforeRestart) beforeRestart();
  ++version_;
  glyphs_.clear();
  shelves_.clear();
  constexpr int kSide = 3;
  const Font::Bitmap white{0, 0, kSide, kSide, std::vector<std::uint8_t>(kSide * kSide, 255)};
  Spot spot;
  if (!FindRoom(kSide + 2 * kRim, kSide + 2 * kRim, spot)) return;
  const Rect area = Write(white, spot);
  white_ = {area.x + area.w / 2, area.y + area.h / 2};
}

Glyphs::Glyph Glyphs::Find(Font& font, char32_t letter, float size, float outline) {
  const int pixels = std::max(1, static_cast<int>(std::lround(size)));
  const int quarters = static_cast<int>(std::lround(outline * 4));
  const auto [entry, isNew] = glyphs_.try_emplace(MakeKey(font, letter, pixels, quarters));
  if (!isNew) return entry->second;

  const Font::Bitmap bitmap = font.Draw(letter, pixels, quarters / 4.f);
  Glyph glyph;
  Spot spot;
  if (bitmap.width > 0 && bitmap.height > 0) {
    const int width = bitmap.width + 2 * kRim, height = bitmap.height + 2 * kRim;
    bool hasRoom = FindRoom(width, height, spot);
    if (!hasRoom) {
      Restart();
      hasRoom = FindRoom(width, height, spot);
    }
    if (hasRoom) {
      glyph.area = Write(bitmap, spot);
      glyph.place = {static_cast<float>(bitmap.left), static_cast<float>(bitmap.top),
                     static_cast<float>(bitmap.width), static_cast<float>(bitmap.height)};
    } else {
      LogUtil::LogError("[Glyphs]a letter of {} pixels is too large", pixels);
    }
  }
  return glyphs_[MakeKey(font, letter, pixels, quarters)] = glyph;
}

bool Glyphs::FindRoom(int width, int height, Spot& spot) {
  const auto& room = Atlas::Get().GetGlyphRoom();
  if (width > room.width) return false;
  int end = 0;
  for (Shelf& shelf : shelves_) {
    end = shelf.y + shelf.height;
    const bool isFitting = height <= shelf.height && height * 4 >= shelf.height * 3;
    if (!isFitting || shelf.used + width > room.width) continue;
    spot = {room.x + shelf.used, room.y + shelf.y};
    shelf.used += width;
    return true;
  }
  if (end + height > room.height) return false;
  shelves_.push_back({end, height, width});
  spot = {room.x, room.y + end};
  return true;
}

Rect Glyphs::Write(const Font::Bitmap& bitmap, Spot spot) {
  const int width = bitmap.width + 2 * kRim, height = bitmap.height + 2 * kRim;
  std::vector<std::uint32_t> pixels(width * height);
  for (int y = 0; y < bitmap.height; ++y) {
    std::uint32_t* row = &pixels[(y + kRim) * width + kRim];
    for (int x = 0; x < bitmap.width; ++x) row[x] = bitmap.cover[y * bitmap.width + x] * 0x01010101u;
  }
  Texture& page = *Atlas::Get().GetGlyphRoom().texture;
  page.Write(spot.x, spot.y, width, height, pixels.data());
  const float u = 1.f / page.GetWidth(), v = 1.f / page.GetHeight();
  return {(spot.x + kRim) * u, (spot.y + kRim) * v, bitmap.width * u, bitmap.height * v};
}

}  // namespace velomir
