#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

namespace velomir::pack {

struct Box {
  double x = 0, y = 0, width = 0, height = 0;
};

// A picture as it was designed: an SVG text that needs no other file.
struct Drawing {
  std::string path;  // how the game asks for it, such as "icon/gem"
  std::string page;  // what it is packed with
  std::string svg;
  Box size;
  std::optional<Box> inner;  // data-inner="x y width height": what stretches in a nine-slice
};

// What a designer has to mend: says file, line where there is one, and reason.
struct ArtError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// The SVG files below a folder. The name of a file is the path of its picture; a name with braces stands for
// many, as in a shell: "img_{clubs,hearts}_k1.svg" or "ground_{1..10}.svg", and {1}, {2} … in the text of
// the file stand for what the first, the second … braces of the name became.
//
// A drawing can use others, whole or in part: <use href="../icon/gem.svg"/>, <use href="suits.svg#heart"/>.
class Art {
 public:
  explicit Art(const std::filesystem::path& folder);

  const std::vector<std::string>& Paths() const { return paths_; }
  Drawing Compose(const std::string& path) const;

 private:
  friend class Composer;
  struct Source {
    std::filesystem::path file;
    std::vector<std::string> choices;
  };

  std::string Read(const Source& source) const;

  std::map<std::string, Source> sources_;
  std::vector<std::string> paths_;
};

}  // namespace velomir::pack
