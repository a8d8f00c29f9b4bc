#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "drawing.h"
#include "raster.h"

namespace velomir::pack {

// Whole pixels of a page or of a picture.
struct Area {
  int x = 0, y = 0, width = 0, height = 0;
};

struct Sprite {
  const Drawing* drawing = nullptr;
  Image image;
  Area seen;   // the part of the image that has pixels
  Area place;  // where that part lies on the page
};

struct Page {
  std::vector<Sprite> sprites;
  Area glyphs;           // room for the letters that the game draws; empty on most pages
  bool isFirst = false;  // read before anything else
  int width = 0;
  int height = 0;
};

// Cuts off transparent rims and finds a place for every picture.
void LayOut(Page& page);
// The page's pixels. Transparent ones next to a picture take its colour, so that smooth scaling shows no dark
// rim.
Image Paint(const Page& page);
// What the game reads: pages, pictures and where they are.
void WriteIndex(const std::vector<Page>& pages, double scale, const std::filesystem::path& file);
std::string PageFile(std::size_t page);

}  // namespace velomir::pack
