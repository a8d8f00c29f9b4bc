// Checks all designed items, and makes a C++ class of each that code works with.
//   items <folder of screens> [<folder for the sources>]

#include <fmt/format.h>

#include <fstream>
#include <sstream>

#include "engine/base/log.h"
#include "pack/drawing.h"
#include "pack/pages.h"
#include "writer.h"

using namespace velomir;
namespace fs = std::filesystem;

namespace {

std::string ReadText(const fs::path& file) {
  std::stringstream text;
  // A file that can't be opened gives an empty text, not an exception.
  text << std::ifstream(file).rdbuf();
  return text.str();
}

int ReadAll(const fs::path& folder, Items& items, std::set<std::string>& packages) {
  int mistakes = 0;
  std::map<std::string, std::string> classes;
  for (const auto& entry : fs::recursive_directory_iterator(folder)) {
    if (entry.path().extension() != ".xml" || entry.path().parent_path() == folder) continue;
    const std::string package = entry.path().parent_path().filename();
    const std::string address = "ui://" + package + "/" + entry.path().stem().string();
    auto item = ReadItemDesign(address, entry.path().string(), ReadText(entry.path()));
    if (!item) {
      ++mistakes;
      continue;
    }
    mistakes += item->mistakes;
    packages.insert(package);
    // emplace keeps the first file with a class name, so `other` leads to that one. Items without
    // a class share the empty name, which is no mistake.
    const auto [other, isNew] = classes.emplace(item->className, item->file);
    if (!isNew && !item->className.empty()) {
      LogUtil::LogError("{}:1: {} has a class '{}' too", item->file, other->second, item->className);
      ++mistakes;
    }
    // The item is moved away here, so its uses come before.
    items.emplace(address, std::move(item));
  }
  return mistakes;
}

void WriteList(const fs::path& folder, const std::set<std::string>& packages) {
  std::string calls, includes;
  // The set is sorted, so the same packages give the same text and the files stay untouched.
  for (const std::string& package : packages) {
    includes += fmt::format("#include \"screens/{}.h\"\n", package);
    calls += fmt::format("  {}();\n", BinderOf(package));
  }
  WriteIfChanged(
      folder / "all.h",
      "#pragma once\n\nnamespace velomir {\n\n// Lets all designed items be built as their classes. Called "
      "at every start.\nvoid BindAllItems();\n\n}\n");
  WriteIfChanged(folder / "all.cpp",
                 fmt::format("#include \"screens/all.h\"\n\n{}\nnamespace velomir {{\n\nvoid "
                             "BindAllItems() {{\n{}}}\n\n}}\n",
                             includes, calls));
}

}  // namespace

int main(int count, char** arguments) try {
  if (count < 2)
    return fmt::print(stderr, "Usage: items <folder of screens> [<folder for the sources>]\n"), 2;
  Items items;
  std::set<std::string> packages;
  int mistakes = ReadAll(arguments[1], items, packages);
  // The art lies beside the screens: assets/screens leads to assets/art.
  const auto pictures = pack::ListPictures(fs::path(arguments[1]).parent_path() / "art");
  for (const std::string& package : packages) {
    // The constructor already makes all checks, so without a second folder the items are checked
    // and nothing is written. Mistakes don't keep the sources from being written.
    const PackageWriter writer(items, pictures, package);
    if (count > 2) writer.Write(arguments[2]);
    mistakes += writer.GetMistakes();
  }
  if (count > 2) WriteList(arguments[2], packages);
  // 0 means no mistakes, 1 mistakes or an ArtError, 2 a wrong call.
  return mistakes == 0 ? 0 : 1;
} catch (const pack::ArtError& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
