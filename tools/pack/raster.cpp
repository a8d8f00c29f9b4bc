/*
 * Loads and saves PNG files, draws SVG texts with rsvg-convert and spreads work over threads. Draw
 * names each result after a digest of scale and SVG text, so a file that exists needs no drawing.
 * Forget deletes whatever is not in its list, so it has to be given the results of every Draw that
 * should stay.
 */
#include "raster.h"

#include <SDL_image.h>
#include <fmt/format.h>

#include <atomic>
#include <cstdlib>
#include <cstring>
#include <exception>
#include <fstream>
#include <memory>
#include <mutex>
#include <set>
#include <thread>

namespace velomir::pack {
namespace fs = std::filesystem;

namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// FNV-1a: the same in every build, unlike std::hash.
std::uint64_t Digest(const std::string& text) {
  std::uint64_t digest = 14695981039346656037u;
  for (unsigned char c : text) digest = (digest ^ c) * 1099511628211u;
  return digest;
}

std::string FirstLine(const fs::path& file) {
  std::ifstream text(file);
  std::string line;
  std::getline(text, line);
  return line;
}

}  // namespace

Image LoadImage(const fs::path& file) {
  Surface loaded(IMG_Load(file.c_str()), SDL_FreeSurface);
  if (!loaded) throw ArtError(fmt::format("{}: {}", file.string(), IMG_GetError()));
  Surface surface(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
  Image image(surface->w, surface->h);
  for (int y = 0; y < image.height; ++y) {
    // Copied row by row, because the surface may pad its rows: pitch can be more than width * 4.
    std::memcpy(&image.At(0, y), static_cast<char*>(surface->pixels) + y * surface->pitch, image.width * 4u);
  }
  return image;
}

void SaveImage(const Image& image, const fs::path& file) {
  // SDL wants a pointer it could write to, but saving only reads. The surface borrows the pixels,
  // so the image has to outlive it.
  auto* pixels = const_cast<std::uint32_t*>(image.pixels.data());
  Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(pixels, image.width, image.height, 32, image.width * 4,
                                                     SDL_PIXELFORMAT_RGBA32),
                  SDL_FreeSurface);
  if (IMG_SavePNG(surface.get(), file.c_str()) != 0) {
    throw std::runtime_error(fmt::format("{}: {}", file.string(), IMG_GetError()));
  }
}

Raster::Raster(fs::path cache) : cache_(std::move(cache)) {
  fs::create_directories(cache_);
  IMG_Init(IMG_INIT_PNG);
}

fs::path Raster::Draw(const Drawing& drawing, double scale) const {
  // The text holds all drawings that were brought in, so a change in one of them changes the name
  // too.
  fs::path picture = cache_ / fmt::format("{:016x}.png", Digest(fmt::format("{} {}", scale, drawing.svg)));
  if (fs::exists(picture)) return picture;
  // Another name may draw the same at this moment.
  std::string base = fmt::format("{}-{:x}", picture.string(), Digest(drawing.path));
  auto with = [&](const char* ending) { return base + ending; };
  // The unnamed stream closes at the end of this statement, so the file is complete before the
  // command reads it.
  std::ofstream(with(".svg")) << drawing.svg;
  std::string command =
      fmt::format("exec rsvg-convert --zoom={1} -o '{0}.part' '{0}.svg' 2>'{0}.log'", base, scale);
  bool isDrawn = std::system(command.c_str()) == 0;
  std::string reason = FirstLine(with(".log"));
  fs::remove(with(".svg"));
  fs::remove(with(".log"));
  if (!isDrawn) throw ArtError(fmt::format("{}: rsvg-convert: {}", drawing.path, reason));
  fs::rename(with(".part"), picture);  // a build that was stopped leaves no half picture
  return picture;
}

void Raster::Forget(const std::vector<fs::path>& stillNeeded) const {
  std::set<fs::path> needed(stillNeeded.begin(), stillNeeded.end());
  std::vector<fs::path> stale;
  for (const auto& entry : fs::directory_iterator(cache_)) {
    if (!needed.contains(entry.path())) stale.push_back(entry.path());
  }
  // Removed after the walk, since it is unspecified whether an iterator notices changes to its
  // folder.
  for (const fs::path& file : stale) fs::remove(file);
}

void InParallel(std::size_t count, const std::function<void(std::size_t)>& work) {
  std::atomic<std::size_t> next = 0;
  std::exception_ptr failure;
  std::mutex failureMutex;
  auto run = [&] {
    // Each thread takes the next free index, so long tasks don't hold up the others.
    for (std::size_t i; (i = next++) < count;) {
      try {
        work(i);
      } catch (...) {
        std::lock_guard lock(failureMutex);
        if (!failure) failure = std::current_exception();
        // No further index is handed out; tasks that are already running still finish.
        next = count;
      }
    }
  };
  {
    // The threads are joined at the end of this block, so failure can be read below without the
    // lock.
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
      threads.emplace_back(run);
  }
  if (failure) std::rethrow_exception(failure);
}

}  // namespace velomir::pack
