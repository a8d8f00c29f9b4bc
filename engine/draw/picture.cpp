#include "engine/draw/picture.h"

#include <SDL.h>

#include <nlohmann/json.hpp>
#include <set>

#include "engine/base/global.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/draw/atlas.h"
#include "engine/draw/display.h"
#include "engine/files/assets_folder.h"
#include "engine/files/files.h"

namespace velomir {
namespace {

struct PageEntry {
  std::string file;
  int width = 0, height = 0;
  // Left, top, width and height of the room for glyphs on this page; with another count of numbers
  // the page offers none.
  std::vector<int> glyphs;
  bool isFirst = false;  // the first frame needs it
  FIELDS(PageEntry, file, width, height, glyphs, isFirst)
};

struct PictureEntry {
  int page = 0;
  // at is left, top, width and height in the page's pixels. The others are in design pixels: two
  // numbers for size and offset, four for inner or none.
  std::vector<float> at, size, offset, inner;
  FIELDS(PictureEntry, page, at, size, offset, inner)
};

struct Index {
  float scale = 1;
  std::vector<PageEntry> pages;
  std::map<std::string, PictureEntry> pictures;
  FIELDS(Index, scale, pages, pictures)
};

// Above this many pixels for one of the design the larger drawings look better.
constexpr float kLargeFrom = 1.15f;

// From pixels of the texture to the range from 0 to 1.
Rect Divided(Rect area, const Texture& texture) {
  const float x = 1.f / texture.GetWidth(), y = 1.f / texture.GetHeight();
  return {area.x * x, area.y * y, area.w * x, area.h * y};
}

Picture MakePicture(const std::string& name, const PictureEntry& entry, float scale,
                    const std::shared_ptr<Texture>& texture) {
  const auto& at = entry.at;
  Picture picture{.texture = texture, .size = {entry.size[0], entry.size[1]}, .name = name};
  // Only the size on the page is divided: at scale 1.5, 150 pixels there are 100 of the design.
  picture.drawn = {entry.offset[0], entry.offset[1], at[2] / scale, at[3] / scale};
  picture.area = Divided({at[0], at[1], at[2], at[3]}, *texture);
  if (entry.inner.size() == 4)
    picture.inner = {entry.inner[0], entry.inner[1], entry.inner[2], entry.inner[3]};
  return picture;
}

Picture MakeWhole(std::shared_ptr<Texture> texture, std::string_view name) {
  // Read before the texture is moved away below. One pixel counts as one design pixel here.
  const Vec2 size{static_cast<float>(texture->GetWidth()), static_cast<float>(texture->GetHeight())};
  const Rect all{0, 0, size.x, size.y};
  return {.texture = std::move(texture),
          .size = size,
          .drawn = all,
          .area = {0, 0, 1, 1},
          .name = std::string(name)};
}

}  // namespace

Atlas& Atlas::Get() {
  return Globals::Get<Atlas>();
}

Atlas::Atlas() {
  // Chosen once, so the display's size must be set before; a later change of scale doesn't change
  // the folder of this atlas.
  const auto folder = AssetsFolder() / "pictures" / (Display::GetScale() > kLargeFrom ? "1.5" : "1");
  ReadIndex(folder.string());
  // No page offered room for glyphs, or the index couldn't be read. The painter takes its white
  // from this texture too, so there has to be one.
  if (glyphRoom_.texture) return;
  constexpr int kSide = 1024;
  glyphRoom_ = {std::make_shared<Texture>(kSide, kSide), 0, 0, kSide, kSide};
}

void Atlas::ReadIndex(const std::string& folder) {
  const std::string file = folder + "/pictures.json";
  Index index;
  const auto text = ReadFile(file);
  if (!text || !SerializeUtil::ToObject(*text, index)) {
    LogUtil::LogError("[Pictures]can't read {}", file);
    return;
  }
  std::vector<std::shared_ptr<Texture>> pages;
  for (const PageEntry& page : index.pages) {
    pages.push_back(std::make_shared<Texture>(folder + "/" + page.file, page.width, page.height));
    if (page.isFirst) pages.back()->Prepare();
    const auto& room = page.glyphs;
    // If several pages offer room, the last one wins.
    if (room.size() == 4) glyphRoom_ = {pages.back(), room[0], room[1], room[2], room[3]};
  }
  for (const auto& [name, entry] : index.pictures) {
    // MakePicture indexes these lists without looking, so they are checked here. A broken entry
    // costs only its own picture.
    const bool isSound = entry.page >= 0 && entry.page < static_cast<int>(pages.size()) &&
                         entry.at.size() == 4 && entry.size.size() == 2 && entry.offset.size() == 2;
    if (isSound) {
      pictures_[name] = MakePicture(name, entry, index.scale, pages[entry.page]);
    } else {
      LogUtil::LogError("[Pictures]{}: the entry {} is broken", file, name);
    }
  }
}

int Atlas::ReadFiles() const {
  // A set, since many pictures share a page and each page is to be read once.
  std::set<std::shared_ptr<Texture>> textures;
  for (const auto& [name, picture] : pictures_) textures.insert(picture.texture);
  for (const auto& texture : textures) texture->Read();
  return static_cast<int>(pictures_.size());
}

void Atlas::UnloadUnused() {
  std::map<std::shared_ptr<Texture>, int> pictureCounts;
  for (const auto& [name, picture] : pictures_) ++pictureCounts[picture.texture];
  for (const auto& [texture, count] : pictureCounts) {
    // With 40 pictures on a page, 41 owners mean that nobody else holds it, and a 42nd keeps it
    // loaded. Only copies of a Picture count as owners; a reference from Find doesn't. The page
    // with the glyph room is kept by glyphRoom_.
    const bool isUsed = texture.use_count() > count + 1;  // one is here
    if (!isUsed) texture->Unload();
  }
}

const Picture& Atlas::Find(std::string_view path) {
  if (const Picture& replaced = AssetSource<Picture>::Find(path)) return replaced;
  if (const auto found = pictures_.find(path); found != pictures_.end()) return found->second;
  if (const auto found = missing_.find(path); found != missing_.end()) return found->second;
  LogUtil::LogError("[Pictures]there is no picture {}", path);
  SDL_Surface* pattern = MakePattern(64, 64);
  // An empty picture is remembered as well, so a path is logged only the first time even when
  // there is no pattern.
  return missing_.emplace(path, pattern ? MakeWhole(std::make_shared<Texture>(pattern), path) : Picture{})
      .first->second;
}

const Picture& Pictures::Get(std::string_view path) {
  return Atlas::Get().Find(path);
}
bool Pictures::Has(std::string_view path) {
  return Atlas::Get().Has(path);
}

void Pictures::Prepare(std::string_view path) {
  if (const auto& texture = Get(path).texture) texture->Prepare();
}

bool Pictures::IsPreparing(std::string_view path) {
  const auto& texture = Get(path).texture;
  return texture && texture->IsPreparing();
}

int Pictures::ReadAll() {
  const Vec2 size = Display::GetSize();
  int count = 0;
  for (const float scale : {1.f, 1.5f}) {
    // The size decides which folder the next Atlas reads. That Atlas is a temporary one, so the
    // shared atlas keeps its pages, and the old size is put back after the loop.
    Display::SetSize(Vec2{720, 1280} * scale);
    count = Atlas().ReadFiles();
  }
  Display::SetSize(size);
  return count;
}

Picture Pictures::FromBytes(std::string_view bytes, std::string_view name, int largest, int shown) {
  // Decoding and shrinking share the one check below. The picture's size is that of the shrunk
  // pixels.
  SDL_Surface* pixels = Shrink(DecodePicture(bytes, largest), shown);
  if (pixels) return MakeWhole(std::make_shared<Texture>(pixels), name);
  LogUtil::LogError("[Pictures]can't decode {}: {}", name, SDL_GetError());
  return {};
}

Picture Pictures::FromPixels(int width, int height, const std::uint32_t* rgba, std::string_view name) {
  SDL_Surface* pixels = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
  if (!pixels) return {};
  // Row by row, because SDL may make the surface's rows longer than width * 4 bytes, while those
  // of rgba follow each other without a gap.
  for (int y = 0; y < height; ++y) {
    std::copy_n(
        rgba + y * width, width,
        reinterpret_cast<std::uint32_t*>(static_cast<std::uint8_t*>(pixels->pixels) + y * pixels->pitch));
  }
  return MakeWhole(std::make_shared<Texture>(pixels), name);
}

}  // namespace velomir
