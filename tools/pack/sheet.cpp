/*
 * Builds an SVG that shows all pictures with their names, grouped by folder, and has it drawn like
 * any other drawing. DrawSheet first draws every picture at scale 1, then adds them in order to a
 * Sheet, which tracks the current position and row height. Svg puts the collected content on two
 * grounds side by side.
 */
#include "sheet.h"

#include <fmt/format.h>

#include <algorithm>

namespace velomir::pack {
namespace fs = std::filesystem;

namespace {

constexpr double kSheetWidth = 1500;
constexpr double kLargest = 200;  // pictures that are larger are shown smaller

// Puts pictures into rows, a new one for every folder.
class Sheet {
 public:
  void Add(const Drawing& drawing, const fs::path& image) {
    // A picture of 400 x 100 gets 0.5 and is shown as 200 x 50; small ones aren't enlarged.
    double shrink = std::min(1.0, kLargest / std::max(drawing.size.width, drawing.size.height));
    double width = drawing.size.width * shrink, height = drawing.size.height * shrink;
    fs::path path = drawing.path;
    if (path.parent_path() != folder_) StartFolder(path.parent_path());
    // The cell is at least as wide as the name is estimated to be: 30.5 for "gem".
    double cell = std::max(width, 11.0 + 6.5 * path.filename().string().size());
    if (x_ + cell > kSheetWidth) StartRow();
    // The bare file name is enough, because Raster writes the sheet's SVG into the folder that
    // holds the pictures.
    content_ += fmt::format("<image href='{}' x='{}' y='{}' width='{}' height='{}'/>",
                            image.filename().string(), x_, y_, width, height);
    content_ += fmt::format("<text x='{}' y='{}' font-size='12'>{}</text>", x_, y_ + height + 14,
                            path.filename().string());
    x_ += cell + 10;
    // The name's baseline is 14 below the picture; the rest of the 26 keeps rows apart.
    rowHeight_ = std::max(rowHeight_, height + 26);
  }

  std::string Svg() const {
    double height = y_ + rowHeight_ + 10;
    auto half = [&](double x, const char* ground, const char* ink) {
      return fmt::format(
          "<g transform='translate({} 0)' fill='{}'><rect width='{}' height='{}' fill='{}'/>{}</g>", x, ink,
          kSheetWidth, height, ground, content_);
    };
    return fmt::format(
        "<svg xmlns='http://www.w3.org/2000/svg' width='{}' height='{}' font-family='Lato'>{}{}</svg>",
        2 * kSheetWidth, height, half(0, "#14646B", "#CDE8E4"), half(kSheetWidth, "#FFF8EA", "#232B45"));
  }

 private:
  void StartRow() {
    x_ = 10;
    y_ += rowHeight_;
    rowHeight_ = 0;
  }
  void StartFolder(const fs::path& folder) {
    folder_ = folder;
    StartRow();
    y_ += 34;
    content_ += fmt::format("<text x='10' y='{}' font-size='22'>{}</text>", y_ - 8, folder.generic_string());
  }

  std::string content_;
  // Differs from the folder of the pictures, even an empty one, so that the first picture starts a
  // heading.
  fs::path folder_ = "?";
  double x_ = 10, y_ = 0, rowHeight_ = 0;
};

}  // namespace

void DrawSheet(const std::vector<Drawing>& drawings, const Raster& raster, const fs::path& file) {
  std::vector<fs::path> images(drawings.size());
  // Each task writes only its own element, so no lock is needed.
  InParallel(images.size(), [&](std::size_t i) { images[i] = raster.Draw(drawings[i], 1); });
  Sheet sheet;
  for (std::size_t i = 0; i < images.size(); ++i) sheet.Add(drawings[i], images[i]);
  fs::copy_file(raster.Draw({.path = "sheet", .svg = sheet.Svg()}, 1), file,
                fs::copy_options::overwrite_existing);
}

}  // namespace velomir::pack
