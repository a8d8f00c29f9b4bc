#include "engine/draw/texture.h"

#include <SDL_image.h>

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/global.h"
#include "engine/base/log.h"
#include "engine/draw/device.h"
#include "engine/files/files.h"

namespace velomir {
namespace {

struct Prepared {
  std::vector<Texture*> textures;
};

SDL_Surface* MakeSurface(int width, int height) {
  return SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
}

// Of RGBA bytes, each colour by the last.
void MultiplyByAlpha(SDL_Surface* surface) {
  for (int y = 0; y < surface->h; ++y) {
    auto* pixel = static_cast<std::uint8_t*>(surface->pixels) + y * surface->pitch;
    for (const auto* end = pixel + surface->w * 4; pixel != end; pixel += 4) {
      for (int i = 0; i < 3; ++i) pixel[i] = static_cast<std::uint8_t>((pixel[i] * pixel[3] + 127) / 255);
    }
  }
}

}  // namespace

SDL_Surface* MakePattern(int width, int height) {
  SDL_Surface* surface = MakeSurface(width, height);
  constexpr int kTile = 16;
  for (int y = 0; surface && y < height; y += kTile) {
    for (int x = 0; x < width; x += kTile) {
      const SDL_Rect tile{x, y, kTile, kTile};
      const bool isOdd = (x + y) / kTile % 2;
      SDL_FillRect(surface, &tile, SDL_MapRGBA(surface->format, isOdd ? 255 : 40, 0, isOdd ? 200 : 40, 255));
    }
  }
  return surface;
}

Texture::Texture(std::string file, int width, int height)
    : file_(std::move(file)), width_(width), height_(height) {}
Texture::Texture(SDL_Surface* pixels) : width_(pixels->w), height_(pixels->h), pixels_(pixels) {
  MultiplyByAlpha(pixels);
}
Texture::Texture(int width, int height) : width_(width), height_(height) {}

Texture::~Texture() {
  if (Globals::Has<Prepared>()) std::erase(Globals::Get<Prepared>().textures, this);
  if (prepared_.valid()) SDL_FreeSurface(prepared_.get());
  SDL_FreeSurface(pixels_);
  if (const auto gpu = gpu_.lock()) gpu->DeleteTexture(texture_);
}

void Texture::Unload() {
  const auto gpu = file_.empty() ? nullptr : gpu_.lock();
  if (!gpu) return;
  gpu->DeleteTexture(texture_);
  gpu_.reset();
}

SDL_Surface* Texture::Load() const {
  if (file_.empty()) return MakeSurface(width_, height_);
  constexpr int kLargest = 4096;
  SDL_Surface* pixels = DecodePicture(ReadFile(file_).value_or(""), kLargest);
  if (pixels && pixels->w == width_ && pixels->h == height_) {
    MultiplyByAlpha(pixels);
    return pixels;
  }
  LogUtil::LogError("[Texture]can't read {}: {}", file_,
                    pixels ? "it has another size than its index says" : SDL_GetError());
  SDL_FreeSurface(pixels);
  return MakePattern(width_, height_);
}

void Texture::Prepare() {
  const bool isThere = file_.empty() || prepared_.valid() || !gpu_.expired();
  if (isThere || !Device::Get().window) return;
  IMG_Init(IMG_INIT_PNG);  // which threads mustn't do at the same time
  prepared_ = std::async(std::launch::async, [this] { return Load(); });
  Globals::Get<Prepared>().textures.push_back(this);
}

void Texture::UploadPrepared() {
  if (!Globals::Has<Prepared>()) return;
  auto& textures = Globals::Get<Prepared>().textures;
  const auto isRead = [](const Texture* texture) { return !texture->IsPreparing(); };
  const auto read = std::find_if(textures.begin(), textures.end(), isRead);
  if (read == textures.end()) return;
  Texture& texture = **read;
  textures.erase(read);
  texture.Get();
}

bool Texture::IsPreparing() const {
  return prepared_.valid() && prepared_.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
}

unsigned Texture::Get() {
  if (!gpu_.expired()) return texture_;
  const auto& gpu = Device::Get().gpu;
  if (!gpu) return 0;
  SDL_Surface* pixels = pixels_             ? std::exchange(pixels_, nullptr)
                        : prepared_.valid() ? prepared_.get()
                                            : Load();
  texture_ = pixels ? gpu->MakeTexture(width_, height_, static_cast<std::uint32_t*>(pixels->pixels)) : 0;
  SDL_FreeSurface(pixels);
  if (!texture_) LogUtil::LogError("[Texture]no room for {} × {} pixels", width_, height_);
  gpu_ = gpu;
  return texture_;
}

void Texture::Read() const {
  SDL_FreeSurface(Load());
}

void Texture::Write(int x, int y, int width, int height, std::uint32_t* pixels) {
  if (const unsigned texture = Get()) Device::Get().gpu->WriteTexture(texture, {x, y, width, height}, pixels);
}

}  // namespace velomir
