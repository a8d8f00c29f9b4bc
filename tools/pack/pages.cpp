/*
 * Reads pairs of folder and page from pages.txt and answers for a picture with the nearest entry
 * above it.
 */
#include "pages.h"

#include <fmt/format.h>

#include <fstream>
#include <sstream>

#include "drawing.h"

namespace velomir::pack {
namespace fs = std::filesystem;

PageRules::PageRules(const fs::path& art) : file_((art / "pages.txt").generic_string()) {
  std::ifstream text(file_);
  for (std::string line; std::getline(text, line);) {
    // What follows '#' is dropped; lines with fewer than two words are skipped.
    std::istringstream words(line.substr(0, line.find('#')));
    if (std::string folder, page; words >> folder >> page) pages_[folder] = page;
  }
}

std::string PageRules::Find(const std::string& picture) const {
  // "icon/gem" looks for "icon/gem", then "icon", so a line for one picture beats that of its
  // folder.
  for (fs::path at = picture; !at.empty(); at = at.parent_path()) {
    if (auto found = pages_.find(at.generic_string()); found != pages_.end()) return found->second;
  }
  throw ArtError(fmt::format("{}: needs a line for {}", file_, picture));
}

std::set<std::string> ListPictures(const fs::path& art) {
  const PageRules rules(art);
  const Art drawings(art);
  std::set<std::string> pictures;
  for (const std::string& path : drawings.Paths()) {
    if (rules.Find(path) != "none") pictures.insert(path);
  }
  return pictures;
}

}  // namespace velomir::pack
