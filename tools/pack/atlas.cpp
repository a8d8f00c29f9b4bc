/*
 * Packs pictures onto texture pages and writes the index by which they are found again. LayOut
 * comes first: it finds the seen area of each sprite, gives it a place and sets the page's size.
 * Paint copies the seen pixels to those places, and WriteIndex notes places, sizes and offsets, so
 * both rely on its results.
 */
#include "atlas.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <limits>
#include <nlohmann/json.hpp>
#include <numeric>

namespace velomir::pack {
namespace {

// Also the number of times that Paint runs Bleed.
constexpr int kGap = 2;        // between pictures
constexpr int kWidest = 4096;  // every phone that can run the game takes textures of this size
constexpr std::uint32_t kAlphaMask = 0xFF000000;

Area FindSeen(const Image& image) {
  // Right and bottom are one past the last seen pixel: columns 3 to 6 give 7 - 3 = 4. Where
  // nothing is seen, left stays at the image's width and right at 0, so the width isn't positive;
  // LayOut tests for that.
  int left = image.width, top = image.height, right = 0, bottom = 0;
  for (int y = 0; y < image.height; ++y) {
    for (int x = 0; x < image.width; ++x) {
      if (!(image.At(x, y) & kAlphaMask)) continue;
      left = std::min(left, x), right = std::max(right, x + 1);
      top = std::min(top, y), bottom = std::max(bottom, y + 1);
    }
  }
  return {left, top, right - left, bottom - top};
}

// Puts boxes side by side, each as high up as it fits.
class Skyline {
 public:
  explicit Skyline(int width) : depth_(width) {}

  bool Place(Area& box) {
    int width = box.width + kGap, best = std::numeric_limits<int>::max();
    for (int x = 0; x + box.width <= int(depth_.size()); ++x) {
      // Beside a column of equal depth, starting one further left is never worse.
      if (x > 0 && depth_[x] == depth_[x - 1]) continue;
      // At the right edge the gap may hang over the page; the box itself may not.
      int end = std::min<int>(x + width, depth_.size());
      int y = *std::max_element(depth_.begin() + x, depth_.begin() + end);
      if (y < best) best = y, box.x = x, box.y = y;
    }
    if (best == std::numeric_limits<int>::max()) return false;
    int end = std::min<int>(box.x + width, depth_.size());
    // On an empty page, a box of 50 by 30 lowers columns 0 to 51 to 32, so the next one can start
    // at x = 52, y = 0.
    std::fill(depth_.begin() + box.x, depth_.begin() + end, best + box.height + kGap);
    used_ = std::max(used_, best + box.height);
    return true;
  }
  int Used() const { return used_; }

 private:
  std::vector<int> depth_;
  int used_ = 0;
};

bool TryWidth(Page& page, const std::vector<Area*>& boxes, int width) {
  Skyline skyline(width);
  // The places are overwritten with each width tried, so those of the last try count.
  for (Area* box : boxes) {
    if (!skyline.Place(*box)) return false;
  }
  page.width = width;
  page.height = skyline.Used();
  return page.height <= kWidest;
}

}  // namespace

void LayOut(Page& page) {
  // These point into the page, so its sprites must not be added to or moved meanwhile.
  std::vector<Area*> boxes;
  if (page.glyphs.width > 0) boxes.push_back(&page.glyphs);
  for (Sprite& sprite : page.sprites) {
    sprite.seen = FindSeen(sprite.image);
    if (sprite.seen.width <= 0) throw ArtError(fmt::format("{}: draws nothing", sprite.drawing->path));
    sprite.place = {0, 0, sprite.seen.width, sprite.seen.height};
    boxes.push_back(&sprite.place);
  }
  // High boxes first leave fewer hollows. The stable sort keeps the order of equal heights, so the
  // result is the same each time.
  std::stable_sort(boxes.begin(), boxes.end(), [](Area* a, Area* b) { return a->height > b->height; });
  if (boxes.size() == 1) {
    page.width = boxes[0]->width, page.height = boxes[0]->height;
    return;
  }
  for (int width = 128; width <= kWidest; width *= 2) {
    // A page 256 wide may be 384 high; beyond that the width doubles. At 4096, TryWidth holds the
    // height to 4096 too.
    if (TryWidth(page, boxes, width) && page.height <= 1.5 * width) return;
  }
  throw ArtError(fmt::format("Too many pictures for page {}: see pages.txt", page.sprites[0].drawing->page));
}

static void Bleed(Image& image) {
  // Reading from a copy lets the colour spread by just one pixel in each step.
  Image before = image;
  for (int y = 0; y < image.height; ++y) {
    for (int x = 0; x < image.width; ++x) {
      // The whole pixel is tested, not its alpha: one coloured by an earlier step passes its
      // colour on in the next.
      if (before.At(x, y) != 0) continue;
      int sum[3] = {}, count = 0;
      for (int v = std::max(0, y - 1); v <= std::min(image.height - 1, y + 1); ++v) {
        for (int u = std::max(0, x - 1); u <= std::min(image.width - 1, x + 1); ++u) {
          std::uint32_t pixel = before.At(u, v);
          if (pixel == 0) continue;
          for (int c = 0; c < 3; ++c) sum[c] += pixel >> (8 * c) & 0xFF;
          ++count;
        }
      }
      // The mean colour of the neighbours, with alpha still 0: it stays invisible, but smooth
      // scaling then mixes no black into the edges.
      if (count > 0) image.At(x, y) = sum[0] / count | sum[1] / count << 8 | sum[2] / count << 16;
    }
  }
}

Image Paint(const Page& page) {
  Image image(page.width, page.height);
  for (const Sprite& sprite : page.sprites) {
    for (int y = 0; y < sprite.seen.height; ++y) {
      const std::uint32_t* row = &sprite.image.pixels[std::size_t(sprite.seen.y + y) * sprite.image.width];
      // Only the seen part is copied, from its row in the sprite to its place on the page.
      std::copy_n(row + sprite.seen.x, sprite.seen.width, &image.At(sprite.place.x, sprite.place.y + y));
    }
  }
  for (int step = 0; step < kGap; ++step) Bleed(image);
  return image;
}

std::string PageFile(std::size_t page) {
  return fmt::format("page{}.png", page);
}

void WriteIndex(const std::vector<Page>& pages, double scale, const std::filesystem::path& file) {
  nlohmann::json index = {{"scale", scale}, {"pages", nlohmann::json::array()}, {"pictures", {}}};
  for (std::size_t i = 0; i < pages.size(); ++i) {
    const Page& page = pages[i];
    nlohmann::json entry = {{"file", PageFile(i)}, {"width", page.width}, {"height", page.height}};
    if (const Area& room = page.glyphs; room.width > 0)
      entry["glyphs"] = {room.x, room.y, room.width, room.height};
    if (page.isFirst) entry["isFirst"] = true;
    index["pages"].push_back(entry);
    for (const Sprite& sprite : page.sprites) {
      const Drawing& drawing = *sprite.drawing;
      // "at" is in pixels of the page, while the offset is divided by the scale: 6 pixels at scale
      // 2 become 3.
      const Area& at = sprite.place;
      nlohmann::json& picture = index["pictures"][drawing.path];
      picture = {{"page", i},
                 {"at", {at.x, at.y, at.width, at.height}},
                 {"size", {drawing.size.width, drawing.size.height}},
                 {"offset", {sprite.seen.x / scale, sprite.seen.y / scale}}};
      if (const auto& inner = drawing.inner)
        picture["inner"] = {inner->x, inner->y, inner->width, inner->height};
    }
  }
  std::ofstream(file) << index.dump() << '\n';
}

}  // namespace velomir::pack
