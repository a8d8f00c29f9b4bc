#include "engine/draw/font.h"

#include <SDL_ttf.h>

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/base/global.h"
#include "engine/base/log.h"
#include "engine/base/utf8.h"
#include "engine/files/asset_source.h"
#include "engine/files/assets_folder.h"
#include "engine/files/files.h"

namespace velomir {
namespace {

// What texts are written in until the game registers a font for them.
constexpr const char* kPlain = "Lato-Bold";

// For letters that a text's own font lacks, as in many names: Cyrillic and Greek; Hebrew, Arabic, Armenian
// and Georgian; Chinese, Japanese and Korean; pictures.
constexpr const char* kStandIns[] = {kPlain, "DejaVuSans-Bold", "DroidSansFallback", "Symbola_hint"};
// This is as thin as in a book, and letters beside it are bold.
constexpr std::string_view kThin = "DroidSansFallback";

struct Fonts {
  Fonts() { TTF_Init(); }
  std::map<std::string, Font> ofFiles;
  std::map<std::string, Ref<Font>> registered;
  int count = 0;
};

// The size at which letters are measured.
constexpr int kMeasured = 1000;

struct Metrics {
  int left = 0, right = 0, bottom = 0, top = 0, advance = 0;
};

Metrics Measure(TTF_Font* font, char32_t letter) {
  Metrics m;
  TTF_GlyphMetrics32(font, letter, &m.left, &m.right, &m.bottom, &m.top, &m.advance);
  return m;
}

void SetSize(TTF_Font* font, int size, int outline) {
  TTF_SetFontSize(font, size);
  TTF_SetFontOutline(font, outline);
}

// The frame that stands for a letter when there is no font at all.
Font::Bitmap DrawBox(int size) {
  const int width = std::max(3, size / 2), height = std::max(3, size * 7 / 10);
  Font::Bitmap box{0, -height, width, height, std::vector<std::uint8_t>(width * height)};
  for (int i = 0; i < width * height; ++i) {
    const int x = i % width, y = i / width;
    if (x == 0 || y == 0 || x == width - 1 || y == height - 1) box.cover[i] = 255;
  }
  return box;
}

Font::Bitmap Shrink(const Font::Bitmap& fine, int times) {
  const auto down = [&](int value) {
    return static_cast<int>(std::floor(value / static_cast<float>(times)));
  };
  Font::Bitmap small{down(fine.left), down(fine.top)};
  small.width = down(fine.left + fine.width - 1) - small.left + 1;
  small.height = down(fine.top + fine.height - 1) - small.top + 1;
  std::vector<int> sums(small.width * small.height);
  for (int y = 0; y < fine.height; ++y) {
    int* row = &sums[(down(fine.top + y) - small.top) * small.width];
    for (int x = 0; x < fine.width; ++x)
      row[down(fine.left + x) - small.left] += fine.cover[y * fine.width + x];
  }
  for (const int sum : sums) small.cover.push_back(static_cast<std::uint8_t>(sum / (times * times)));
  return small;
}

}  // namespace

Font& Font::Get(const std::string& name) {
  Fonts& fonts = Globals::Get<Fonts>();
  const std::string file = name.empty() ? kPlain : name;
  if (const auto& replaced = AssetSource<Ref<Font>>::Find("DynamicFont/" + file)) return *replaced;
  const auto registered = fonts.registered.find(name);
  if (registered != fonts.registered.end() && registered->second) return *registered->second;
  if (const auto known = fonts.ofFiles.find(file); known != fonts.ofFiles.end()) return known->second;
  auto content = ReadFile(AssetsFolder() / "fonts" / (file + ".ttf"));
  return fonts.ofFiles.try_emplace(file, file, std::move(content).value_or("")).first->second;
}

void Font::Register(const std::string& name, Font& font) {
  Globals::Get<Fonts>().registered[name] = &font;
}

Font::Font(const std::string& name, std::string content)
    : name_(name), content_(std::move(content)), number_(Globals::Get<Fonts>().count++) {
  const int size = static_cast<int>(content_.size());
  font_ = TTF_OpenFontRW(SDL_RWFromConstMem(content_.data(), size), 1, kMeasured);
  if (!font_) {
    LogUtil::LogError("[Font]can't read {}.ttf: {}", name, TTF_GetError());
    return;
  }
  TTF_SetFontHinting(font_, TTF_HINTING_NONE);
  if (name == kThin) TTF_SetFontStyle(font_, TTF_STYLE_BOLD);
  lineHeight_ = TTF_FontLineSkip(font_) / static_cast<float>(kMeasured);
  capitalHeight_ = Measure(font_, 'H').top / static_cast<float>(kMeasured);
}

Font::~Font() {
  if (font_) TTF_CloseFont(font_);
}

bool Font::Has(char32_t letter) const {
  return letter <= ' ' || (font_ && TTF_GlyphIsProvided32(font_, letter));
}

Font& Font::FindFor(char32_t letter) {
  if (!font_ || Has(letter)) return *this;
  for (const char* name : kStandIns) {
    if (Font& other = Get(name); other.Has(letter)) return other;
  }
  return *this;
}

float Font::GetAdvance(char32_t letter) {
  if (!font_) return 0.6f;
  const auto [entry, isNew] = advances_.try_emplace(letter);
  if (isNew) {
    if (!Has(letter)) {
      LogUtil::LogWarning("[Font]{} has no letter U+{:04X}", name_, static_cast<unsigned>(letter));
    }
    SetSize(font_, kMeasured, 0);
    entry->second = Measure(font_, letter).advance / static_cast<float>(kMeasured);
  }
  return entry->second;
}

float Font::GetKerning(char32_t left, char32_t right) {
  if (!font_ || name_ == kThin) return 0;
  const auto [entry, isNew] = kernings_.try_emplace(static_cast<std::uint64_t>(left) << 32 | right);
  if (isNew) {
    SetSize(font_, kMeasured, 0);
    std::string pair;
    AppendLetter(pair, left);
    AppendLetter(pair, right);
    const Metrics a = Measure(font_, left), b = Measure(font_, right);
    const int apart = a.advance + std::max(b.advance, b.right) - std::min(0, a.left);
    int together = apart;
    TTF_SizeUTF8(font_, pair.c_str(), &together, nullptr);
    entry->second = (together - apart) / static_cast<float>(kMeasured);
  }
  return entry->second;
}

Font::Bitmap Font::Draw(char32_t letter, int size, float outline) {
  if (!font_) return DrawBox(size);
  if (outline <= 0) return Render(letter, size, 0);
  // SDL_ttf knows outlines of whole pixels only, so they are drawn larger and shrunk.
  constexpr int kFine = 4;
  return Shrink(Render(letter, size * kFine, static_cast<int>(std::lround(outline * kFine))), kFine);
}

Font::Bitmap Font::Render(char32_t letter, int size, int outline) {
  SetSize(font_, size, outline);
  const Metrics m = Measure(font_, letter);
  SDL_Surface* surface = TTF_RenderGlyph32_Blended(font_, letter, {255, 255, 255, 255});
  if (!surface) return {};
  // SDL_ttf counts an outline twice at the top and not at all on the left.
  const int x0 = std::max(0, m.left), y0 = std::max(0, TTF_FontAscent(font_) - m.top);
  Bitmap bitmap{m.left - outline, outline - m.top, std::min(m.right - m.left, surface->w - x0),
                std::min(m.top - m.bottom, surface->h - y0)};
  for (int y = 0; y < bitmap.height; ++y) {
    const auto* row = static_cast<const std::uint8_t*>(surface->pixels) + (y0 + y) * surface->pitch + x0 * 4;
    for (int x = 0; x < bitmap.width; ++x) bitmap.cover.push_back(row[x * 4 + 3]);
  }
  SDL_FreeSurface(surface);
  return bitmap;
}

}  // namespace velomir
