/*
 * Finds the SVG files below a folder and turns each picture into one SVG text that stands alone.
 * The constructor of Art maps every picture path to its file and brace choices; Compose then gives
 * one path to a fresh Composer. That loads the file, rewrites ids and references, and copies the
 * drawings it refers to, directly or through others, into one defs element as symbols. Files are
 * read through Art::Read, so that the choices are filled in both for parsing and for counting
 * lines in an error.
 */
#include "drawing.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <functional>
#include <pugixml.hpp>
#include <set>
#include <sstream>

namespace velomir::pack {
namespace fs = std::filesystem;

namespace {

// "1..10" gives "1" to "10" with both ends, since stoi stops at the first dot; "clubs,hearts"
// gives the two words. A range that runs downwards gives nothing.
std::vector<std::string> Alternatives(const std::string& braces) {
  std::vector<std::string> found;
  if (auto dots = braces.find(".."); dots != std::string::npos) {
    for (int n = std::stoi(braces); n <= std::stoi(braces.substr(dots + 2)); ++n)
      found.push_back(std::to_string(n));
    return found;
  }
  std::istringstream words(braces);
  for (std::string word; std::getline(words, word, ',');) found.push_back(word);
  return found;
}

using Visit = std::function<void(const std::string& path, const std::vector<std::string>& choices)>;

// Replaces the first pair of braces and calls itself for the rest, so that two pairs give every
// combination and choices stay in the order of the name. "img_{clubs,hearts}_k1" visits
// "img_clubs_k1" with {"clubs"}, then "img_hearts_k1" with {"hearts"}.
void ExpandBraces(const std::string& name, const std::vector<std::string>& choices, const Visit& visit) {
  auto open = name.find('{');
  auto close = name.find('}', open);
  if (open == std::string::npos || close == std::string::npos) return visit(name, choices);
  for (const std::string& choice : Alternatives(name.substr(open + 1, close - open - 1))) {
    auto more = choices;
    more.push_back(choice);
    ExpandBraces(name.substr(0, open) + choice + name.substr(close + 1), more, visit);
  }
}

// 0 unless it is a length in pixels.
double PixelsOf(pugi::xml_attribute length) {
  // strtod leaves end at the first character it didn't read: "64px" gives 64 with the unit "px",
  // while "50%" gives 0. A missing attribute reads as an empty text and gives 0 too.
  char* end = nullptr;
  const double pixels = std::strtod(length.value(), &end);
  const std::string_view unit = end;
  return unit.empty() || unit == "px" ? pixels : 0;
}

// The numbers are parted by white space; with a comma after the first one the second can't be
// read, and there is no box.
std::optional<Box> ParseBox(const char* text) {
  std::istringstream numbers(text);
  Box box;
  if (numbers >> box.x >> box.y >> box.width >> box.height) return box;
  return std::nullopt;
}

// Visits a parent before its children and skips text and comments.
template<typename Action>
void ForEachElement(pugi::xml_node node, const Action& action) {
  action(node);
  for (pugi::xml_node child : node.children()) {
    if (child.type() == pugi::node_element) ForEachElement(child, action);
  }
}

// Plain href wins over the older xlink:href. With neither, the result is a null attribute, which
// tests as false.
pugi::xml_attribute Reference(pugi::xml_node element) {
  auto plain = element.attribute("href");
  return plain ? plain : element.attribute("xlink:href");
}

}  // namespace

// Brings all that a drawing uses into one text: rsvg-convert opens no other files.
class Composer {
 public:
  Composer(const Art& art, const std::string& path) : art_(art), path_(path) {}

  Drawing Compose() {
    pugi::xml_node root = Load(path_, document_);
    Drawing drawing{.path = path_};
    drawing.size = {0, 0, PixelsOf(root.attribute("width")), PixelsOf(root.attribute("height"))};
    if (drawing.size.width <= 0 || drawing.size.height <= 0)
      Fail(path_, root, "needs width and height in pixels, as in width=\"64\" height=\"64\"");
    if (auto inner = root.attribute("data-inner")) {
      drawing.inner = ParseBox(inner.value());
      if (!drawing.inner) Fail(path_, root, "data-inner isn't \"x y width height\"");
      // In a picture 64 wide, x 40 with width 30 would end at 70 and is refused.
      if (drawing.inner->x + drawing.inner->width > drawing.size.width ||
          drawing.inner->y + drawing.inner->height > drawing.size.height) {
        Fail(path_, root, "data-inner reaches beyond the picture");
      }
    }
    // BringIn appends to this element, so it has to exist before Resolve. As the first child it is
    // also passed, still empty, before the shapes after it bring in symbols; further back, the
    // walk would reach those symbols and look for their prefixed ids among the ids of this
    // drawing.
    definitions_ = root.prepend_child("defs");
    Resolve(root, path_, "");
    std::ostringstream text;
    document_.save(text, "", pugi::format_raw);
    drawing.svg = text.str();
    return drawing;
  }

 private:
  [[noreturn]] void Fail(const std::string& path, pugi::xml_node element, const std::string& reason) const {
    const Art::Source& source = art_.sources_.at(path);
    const std::string text = art_.Read(source);
    const auto offset = std::clamp<std::ptrdiff_t>(element.offset_debug(), 0, text.size());
    const auto line = 1 + std::count(text.begin(), text.begin() + offset, '\n');
    throw ArtError(fmt::format("{}:{}: {}", source.file.generic_string(), line, reason));
  }

  pugi::xml_node Load(const std::string& path, pugi::xml_document& document) const {
    const Art::Source& source = art_.sources_.at(path);
    std::string text = art_.Read(source);
    // White space between elements is kept, since it can be a visible gap between two pieces of
    // text. The document holds its own copy of the buffer, so text may end here.
    auto result = document.load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_ws_pcdata);
    if (!result) {
      auto line = 1 + std::count(text.begin(), text.begin() + result.offset, '\n');
      throw ArtError(fmt::format("{}:{}: {}", source.file.generic_string(), line, result.description()));
    }
    pugi::xml_node root = document.child("svg");
    if (!root) throw ArtError(fmt::format("{}: is no SVG", source.file.generic_string()));
    return root;
  }

  // Ids of a drawing that is brought in get its path in front, so that they can't meet another's.
  static std::string Prefix(const std::string& path) {
    // "icon/gem" becomes "icon-gem-".
    std::string prefix = path + "-";
    std::replace_if(
        prefix.begin(), prefix.end(), [](unsigned char c) { return !std::isalnum(c); }, '-');
    return prefix;
  }

  // Works in two passes: the first collects all ids as the file names them, the second checks and
  // rewrites. A reference may thus point to an element further down, and a drawing that is brought
  // in meanwhile can already look up ids here. The prefix is empty for the drawing that is
  // composed.
  void Resolve(pugi::xml_node root, const std::string& path, const std::string& prefix) {
    std::set<std::string>& ids = ids_[path];
    ForEachElement(root, [&](pugi::xml_node element) { ids.insert(element.attribute("id").value()); });
    ForEachElement(root, [&](pugi::xml_node element) {
      if (std::string_view(element.name()).starts_with("flow"))
        Fail(path, element, "text that flows isn't drawn: turn it into paths");
      for (pugi::xml_attribute attribute : element.attributes()) {
        attribute = LinkPaints(path, element, attribute.value(), prefix).c_str();
      }
      if (auto id = element.attribute("id")) id = (prefix + id.value()).c_str();
      if (auto reference = Reference(element))
        reference = ("#" + Target(path, element, reference.value(), prefix)).c_str();
    });
  }

  // Gradients, clips and the like: "url(#light)", several of them in a style.
  std::string LinkPaints(const std::string& path, pugi::xml_node element, std::string value,
                         const std::string& prefix) {
    // With the prefix "icon-gem-", "fill:url(#light)" becomes "fill:url(#icon-gem-light)". The
    // search goes on from the inserted prefix, which holds only letters, digits and dashes and so
    // can't match again.
    constexpr std::string_view kLink = "url(#";
    for (auto at = value.find(kLink); at != value.npos; at = value.find(kLink, at)) {
      at += kLink.size();
      CheckId(path, element, path, value.substr(at, value.find(')', at) - at));
      value.insert(at, prefix);
    }
    return value;
  }

  // Returns the id that a reference has in the composed text. From "icon/shop",
  // "../suits.svg#heart" leads to the path "suits" and the id "suits-heart"; "gem.svg" without a
  // part leads to "icon-gem-", the id that BringIn gives the whole symbol.
  std::string Target(const std::string& from, pugi::xml_node element, const std::string& reference,
                     const std::string& prefix) {
    if (reference.starts_with("data:")) Fail(from, element, "holds a photo: draw it with shapes");
    // Without a hash the whole reference is the file name.
    auto hash = std::min(reference.find('#'), reference.size());
    std::string id = hash < reference.size() ? reference.substr(hash + 1) : "";
    if (hash == 0) return CheckId(from, element, from, id), prefix + id;
    fs::path file = (fs::path(from).parent_path() / reference.substr(0, hash)).lexically_normal();
    std::string path = file.replace_extension().generic_string();
    if (!art_.sources_.contains(path))
      Fail(from, element, fmt::format("uses {}, which doesn't exist", reference));
    // The path is noted before the drawing is loaded, so that drawings which use each other don't
    // bring each other in forever, and one used twice is copied once.
    if (broughtIn_.insert(path).second) BringIn(path);
    if (!id.empty()) CheckId(from, element, path, id);
    return Prefix(path) + id;
  }

  // The ids of path must have been collected before, or at() throws; that is why Target calls
  // BringIn first.
  void CheckId(const std::string& from, pugi::xml_node element, const std::string& path,
               const std::string& id) const {
    if (ids_.at(path).contains(id)) return;
    Fail(from, element, fmt::format("uses {}#{}, which doesn't exist", path == from ? "" : path, id));
  }

  void BringIn(const std::string& path) {
    pugi::xml_document other;
    pugi::xml_node root = Load(path, other);
    // The viewBox takes over the size, so it has to be made before width and height are removed.
    if (!root.attribute("viewBox")) {
      root.append_attribute("viewBox") =
          fmt::format("0 0 {} {}", root.attribute("width").value(), root.attribute("height").value()).c_str();
    }
    // Its colour, like its size, is for when it stands alone: here the user's holds.
    for (const char* own : {"width", "height", "color", "id"}) root.remove_attribute(own);
    // A symbol isn't drawn where it stands, only where a use element refers to it.
    root.set_name("symbol");
    Resolve(root, path, Prefix(path));
    // Set after Resolve, which would otherwise put the prefix in front a second time.
    root.append_attribute("id") = Prefix(path).c_str();
    definitions_.append_copy(root);
  }

  const Art& art_;
  std::string path_;
  pugi::xml_document document_;
  pugi::xml_node definitions_;
  // Paths whose symbol is in definitions_ or on its way there.
  std::set<std::string> broughtIn_;
  std::map<std::string, std::set<std::string>> ids_;  // of each drawing, as it names them
};

Art::Art(const fs::path& folder) {
  for (const auto& entry : fs::recursive_directory_iterator(folder)) {
    if (entry.path().extension() != ".svg") continue;
    // The path is relative to the folder, with forward slashes and no ending, so braces in folder
    // names are expanded too.
    std::string name = fs::relative(entry.path(), folder).replace_extension().generic_string();
    ExpandBraces(name, {}, [&](const std::string& path, const std::vector<std::string>& choices) {
      // emplace leaves an existing entry alone, so the error can name both files: "gem.svg" and
      // "{gem,ruby}.svg" would clash.
      auto [other, isNew] = sources_.emplace(path, Source{entry.path(), choices});
      if (!isNew)
        throw ArtError(fmt::format("{} and {} draw the same picture", other->second.file.generic_string(),
                                   entry.path().generic_string()));
    });
  }
  // The map is sorted, so the order doesn't depend on how the file system lists the files.
  for (const auto& [path, source] : sources_) paths_.push_back(path);
}

Drawing Art::Compose(const std::string& path) const {
  return Composer(*this, path).Compose();
}

std::string Art::Read(const Source& source) const {
  std::ifstream file(source.file, std::ios::binary);
  std::string text(std::istreambuf_iterator<char>(file), {});
  for (std::size_t i = 0; i < source.choices.size(); ++i) {
    // Doubled braces are literal ones for fmt: the first choice replaces "{1}".
    std::string mark = fmt::format("{{{}}}", i + 1);
    for (auto at = text.find(mark); at != std::string::npos; at = text.find(mark, at)) {
      text.replace(at, mark.size(), source.choices[i]);
    }
  }
  return text;
}

}  // namespace velomir::pack
