// Draws the art and packs it into the pages that the game loads:
//   pack <art folder> <folder for finished drawings> <output folder> <scale>…
// All pictures side by side, to look at them:
//   pack <art folder> <folder for finished drawings> <sheet.png>
#include <fmt/format.h>

#include <iostream>
#include <map>
#include <set>

#include "atlas.h"
#include "drawing.h"
#include "pages.h"
#include "raster.h"
#include "sheet.h"

namespace velomir::pack {
namespace fs = std::filesystem;

namespace {

// Room for the letters of the game's texts on the main page, in pixels of the design.
constexpr int kGlyphRoom = 680;

// Reports every drawing that is broken, not only the first.
std::vector<Drawing> ReadDrawings(const fs::path& folder) {
  Art art(folder);
  PageRules rules(folder);
  std::vector<Drawing> drawings;
  std::set<std::string> mistakes;  // a drawing may be used by many
  for (const std::string& path : art.Paths()) {
    try {
      std::string page = rules.Find(path);
      if (page == "none") continue;
      drawings.push_back(art.Compose(path));
      drawings.back().page = page == "alone" ? path : page;
    } catch (const ArtError& error) {
      mistakes.insert(error.what());
    }
  }
  if (!mistakes.empty()) throw ArtError(fmt::format("{}", fmt::join(mistakes, "\n")));
  return drawings;
}

// The main page comes first.
std::vector<Page> Arrange(const std::vector<Drawing>& drawings, const std::vector<fs::path>& images,
                          double scale) {
  std::map<std::string, Page> pages;
  int room = int(kGlyphRoom * scale);
  pages["main"].glyphs = {0, 0, room, room};
  for (std::size_t i = 0; i < drawings.size(); ++i) {
    pages[drawings[i].page].sprites.push_back({&drawings[i], LoadImage(images[i]), {}, {}});
  }
  for (auto& [name, page] : pages) page.isFirst = name == "main" || name == "start";
  std::vector<Page> arranged = {std::move(pages.extract("main").mapped())};
  for (auto& [name, page] : pages) arranged.push_back(std::move(page));
  return arranged;
}

void Pack(const std::vector<Drawing>& drawings, const std::vector<fs::path>& images, double scale,
          const fs::path& output) {
  fs::path folder = output / fmt::format("{}", scale);
  fs::remove_all(folder);
  fs::create_directories(folder);
  std::vector<Page> pages = Arrange(drawings, images, scale);
  InParallel(pages.size(), [&](std::size_t i) {
    LayOut(pages[i]);
    SaveImage(Paint(pages[i]), folder / PageFile(i));
  });
  WriteIndex(pages, scale, folder / "pictures.json");
  std::cout << fmt::format("Scale {}: {} pictures on {} pages, the main one {} x {}\n", scale,
                           drawings.size(), pages.size(), pages[0].width, pages[0].height);
}

void PackAll(const std::vector<Drawing>& drawings, const Raster& raster, const std::vector<double>& scales,
             const fs::path& output) {
  std::vector<fs::path> images(drawings.size() * scales.size());
  InParallel(images.size(), [&](std::size_t i) {
    images[i] = raster.Draw(drawings[i % drawings.size()], scales[i / drawings.size()]);
  });
  raster.Forget(images);
  for (std::size_t s = 0; s < scales.size(); ++s) {
    auto first = images.begin() + s * drawings.size();
    Pack(drawings, {first, first + drawings.size()}, scales[s], output);
  }
}

}  // namespace
}  // namespace velomir::pack

int main(int count, char** arguments) {
  using namespace velomir::pack;
  std::vector<std::string> words(arguments + 1, arguments + count);
  try {
    if (words.size() < 3) throw ArtError("Usage: pack <art> <drawn> (<output> <scale>… | <sheet.png>)");
    std::vector<Drawing> drawings = ReadDrawings(words[0]);
    Raster raster(words[1]);
    std::vector<double> scales;
    for (std::size_t i = 3; i < words.size(); ++i) scales.push_back(std::stod(words[i]));
    scales.empty() ? DrawSheet(drawings, raster, words[2]) : PackAll(drawings, raster, scales, words[2]);
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
