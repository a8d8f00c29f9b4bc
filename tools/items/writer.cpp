/*
 * Turns the designed items of one package into the text of a C++ header and source, and checks the
 * designs on the way. The constructor does the walking: AddClass takes one item after the other,
 * and its helpers append to header_, source_ and registrations_ while they log and count mistakes.
 * binds_ and members_ belong to the class being made and are emptied for the next one. Write then
 * puts the gathered strings together, so it can be left out where the checks alone are wanted.
 */
#include "writer.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <fstream>
#include <sstream>

#include "engine/base/log.h"

namespace velomir {
namespace {

// A placed item has no class by its kind: TypeOfPart looks it up before it comes here. Without a
// default case, compilers can warn about a kind that was forgotten.
const char* ClassOf(PartKind kind) {
  switch (kind) {
    case PartKind::Component:
      return "UiComponent";
    case PartKind::Button:
      return "UiButton";
    case PartKind::Progress:
      return "UiProgress";
    case PartKind::Slider:
      return "UiSlider";
    case PartKind::Combo:
      return "UiCombo";
    case PartKind::List:
      return "UiList";
    case PartKind::Scroll:
      return "UiScroll";
    case PartKind::Group:
      return "UiGroup";
    case PartKind::Text:
      return "UiText";
    case PartKind::Input:
      return "UiInput";
    case PartKind::Image:
      return "UiImage";
    case PartKind::Loader:
      return "UiLoader";
    case PartKind::Graph:
      return "UiGraph";
    case PartKind::Item:
      break;
  }
  return "UiObject";
}

// Words that a designer may choose and that C++ keeps for itself.
constexpr std::string_view kReserved =
    "and auto bool break case catch char class const continue default delete do double else enum explicit "
    "export false float for friend goto if inline int long new not operator or private protected public "
    "register return short signed static struct switch template this throw true try union unsigned using "
    "virtual void while xor";

// Letters, digits and '_' with no digit in front: "2nd", "btn-ok" and "new" are refused. The
// unsigned char matters, since the functions of cctype are undefined for negative values.
bool IsIdentifier(const std::string& name) {
  return !name.empty() && FindWord(kReserved, name) < 0 &&
         !std::isdigit(static_cast<unsigned char>(name[0])) &&
         std::all_of(name.begin(), name.end(), [](unsigned char c) { return std::isalnum(c) || c == '_'; });
}

// "cont_showStatus" -> "ShowStatus": the name of its pages.
std::string PagesOf(std::string name) {
  if (const auto end = name.find('_'); end != name.npos && name.starts_with("cont")) name.erase(0, end + 1);
  // The capital keeps the struct State apart from the member `state` in the same class.
  name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
  return name;
}

bool HasPart(const PartDesign& group, std::string_view name) {
  return std::any_of(group.parts.begin(), group.parts.end(), [&](const PartDesign& part) {
    // The kinds from List to Group must stay neighbours in PartKind, as AddParts relies on the
    // same range. Parts inside a placed item are not searched: they are that item's own.
    const bool isTransparent = part.kind >= PartKind::List && part.kind <= PartKind::Group;
    return part.name == name || (isTransparent && HasPart(part, name));
  });
}

std::string PackageOf(const std::string& address) {
  return address.substr(5, address.rfind('/') - 5);
}

}  // namespace

// The package's header, its source and the list of all packages take the name from here, so
// declaration and calls agree. The package's name becomes part of a C++ name.
std::string BinderOf(const std::string& package) {
  return "BindItemsOf_" + package;
}

void WriteIfChanged(const std::filesystem::path& file, const std::string& text) {
  std::stringstream old;
  if (std::ifstream in(file); in) old << in.rdbuf();
  // An unchanged file keeps its time, so a build doesn't compile again what includes it. A missing
  // file reads as empty and is written as soon as there is text.
  if (old.str() == text) return;
  std::filesystem::create_directories(file.parent_path());
  std::ofstream(file) << text;
}

// Nothing stops here: the walk goes on, so one run shows all mistakes of the package.
void PackageWriter::Mistake(const ItemDesign& item, int line, const std::string& text) {
  ++mistakes_;
  LogUtil::LogError("{}:{}: {}", item.file, line, text);
}

// Items and pictures are kept as references and must outlive the writer. All items are needed, not
// just the package's own, because parts may place items of other packages.
PackageWriter::PackageWriter(const Items& items, const std::set<std::string>& pictures, std::string package)
    : items_(items), pictures_(pictures), package_(std::move(package)) {
  for (const auto& [address, item] : items_) {
    if (PackageOf(address) != package_) continue;
    AddClass(*item);
    if (!item->className.empty())
      registrations_ += fmt::format("  UiItems::Register<{}>();\n", item->className);
  }
}

void PackageWriter::Write(const std::filesystem::path& folder) const {
  std::string includes, forwards;
  for (const std::string& package : packages_)
    includes += fmt::format("#include \"screens/{}.h\"\n", package);
  for (const std::string& name : classes_) forwards += fmt::format("class {};\n", name);
  const std::string origin = fmt::format("// Made from assets/screens/{}: changes belong there.\n", package_);

  // The names come before the includes: two packages may use each other.
  WriteIfChanged(
      folder / (package_ + ".h"),
      fmt::format(
          "{}#pragma once\n\n#include \"engine/ui/parts.h\"\n\nnamespace velomir {{\n\n{}\n}}\n\n{}\n"
          "namespace velomir {{\n\n{}// Lets its items be built as the classes above.\nvoid {}();\n\n}}\n",
          origin, forwards, includes, header_, BinderOf(package_)));
  WriteIfChanged(
      folder / (package_ + ".cpp"),
      fmt::format("{}#include \"screens/{}.h\"\n\nnamespace velomir {{\n\n{}void {}() {{\n{}}}\n\n}}\n",
                  origin, package_, source_, BinderOf(package_), registrations_));
}

// Items without a class are walked as well, for the checks on the way.
void PackageWriter::AddClass(const ItemDesign& item) {
  // An item without a class gets its text taken back at the end through this copy. Its mistakes
  // and the packages it needs remain.
  const std::string header = header_;
  header_ +=
      fmt::format("class {} : public {} {{\n public:\n  static constexpr const char* kAddress = \"{}\";\n\n",
                  item.className, ClassOf(item.root.kind), item.address);
  binds_.clear();
  members_.clear();
  // The pages of all controllers come first, then the members. Built-in controllers get neither.
  for (const auto& controller : item.root.controllers) {
    if (!controller.isBuiltIn) AddPages(item, controller);
  }
  for (const auto& controller : item.root.controllers) {
    if (!controller.isBuiltIn) AddMember(item, "UiController", controller.name, item.root.line);
  }
  // AddParts checks the parts below the root, so the root's own pictures are checked here.
  CheckPictures(item, item.root);
  AddParts(item, item.root);
  // Transitions share members_ with controllers and parts, so a name used for two of them is
  // found.
  for (const auto& transition : item.root.transitions) {
    AddMember(item, "UiTransition", transition.name, item.root.line);
  }
  header_ += "\n protected:\n  void TakeParts() override;\n};\n\n";
  if (item.className.empty()) {
    header_ = header;
    return;
  }
  classes_.insert(item.className);
  source_ += fmt::format("void {}::TakeParts() {{\n{}}}\n\n", item.className, binds_);
}

// Pages "normal" and "wrong" of "cont_state" become struct State with enum { normal, wrong }. The
// values count from 0 in the design's order, so moving a page changes its number. The struct keeps
// equal page names of two controllers apart.
void PackageWriter::AddPages(const ItemDesign& item, const ControllerDesign& controller) {
  std::string pages;
  for (const std::string& page : controller.pages) {
    CheckName(item, page, item.root.line);
    pages += (pages.empty() ? "" : ", ") + page;
  }
  header_ +=
      fmt::format("  struct {} {{\n    enum : int {{ {} }};\n  }};\n", PagesOf(controller.name), pages);
}

void PackageWriter::CheckName(const ItemDesign& item, const std::string& name, int line) {
  if (!IsIdentifier(name)) Mistake(item, line, fmt::format("'{}' is no name that code can use", name));
}

void PackageWriter::AddMember(const ItemDesign& item, const std::string& type, const std::string& name,
                              int line) {
  CheckName(item, name, line);
  // A mistake is counted, yet the member is still written.
  if (!members_.insert(name).second) Mistake(item, line, fmt::format("there are two '{}'", name));
  header_ += fmt::format("  Ref<{}> {};\n", type, name);
  // A text "title" becomes the member `Ref<UiText> title;` and, in TakeParts, `Take(title,
  // "title");`. So the member's name is also the one by which the part is found.
  binds_ += fmt::format("  Take({0}, \"{0}\");\n", name);
}

void PackageWriter::AddParts(const ItemDesign& item, const PartDesign& group) {
  for (const PartDesign& part : group.parts) {
    // Called for parts without a name too, because it checks the placed item and its choices.
    const std::string type = TypeOfPart(item, part);
    if (!part.name.empty()) AddMember(item, type, part.name, part.line);
    for (const Setting& setting : part.settings) {
      if (setting.property != Property::RowItem) continue;
      // Called for what it does besides: it reports a missing row item and notes the package to
      // include.
      FindItem(item, part, std::get<std::string>(setting.value));
    }
    CheckPictures(item, part);
    if (part.item == "ui://common/close" && part.name != "btn_close")
      Mistake(item, part.line, "<close> does nothing unless its name is btn_close");
    // Named parts inside lists, scrolls and groups become members of the same class, so names must
    // be unique through all these levels.
    if (part.kind >= PartKind::List && part.kind <= PartKind::Group) AddParts(item, part);
  }
}

void PackageWriter::CheckPictures(const ItemDesign& item, const PartDesign& part) {
  // A picture can be set in three places: by the part itself, by a page that changes the part, and
  // by a choice such as "icon.picture" for a part of the placed item.
  const auto check = [&](const std::vector<Setting>& settings) {
    for (const Setting& setting : settings)
      if (setting.property == Property::Picture)
        CheckPicture(item, part.line, std::get<std::string>(setting.value));
  };
  check(part.settings);
  for (const PageChange& change : part.changes) check(change.settings);
  for (const auto& [name, value] : part.choices)
    if (name.ends_with(".picture")) CheckPicture(item, part.line, value);
}

// A loader can show an item or a picture from the web, too.
void PackageWriter::CheckPicture(const ItemDesign& item, int line, const std::string& picture) {
  if (picture.empty() || picture.find("://") != picture.npos || pictures_.contains(picture)) return;
  // Pictures are named without their ending: "icon/gem" stands for assets/art/icon/gem.svg.
  Mistake(item, line, fmt::format("picture=\"{0}\": there is no assets/art/{0}.svg", picture));
}

std::string PackageWriter::TypeOfPart(const ItemDesign& item, const PartDesign& part) {
  if (part.kind != PartKind::Item) return ClassOf(part.kind);
  const ItemDesign* const placed = FindItem(item, part, part.item);
  // FindItem has already counted the mistake; a general type lets the walk go on.
  if (!placed) return "UiComponent";
  CheckChoices(item, part, *placed);
  return placed->className.empty() ? ClassOf(placed->root.kind) : placed->className;
}

// Code that works with the part works with the item's class too, so its package is included.
const ItemDesign* PackageWriter::FindItem(const ItemDesign& item, const PartDesign& part,
                                          const std::string& address) {
  const auto found = items_.find(address);
  if (found == items_.end()) {
    Mistake(item, part.line, fmt::format("there is no item '{}'", address));
    return nullptr;
  }
  const ItemDesign& placed = *found->second;
  const std::string package = PackageOf(address);
  // The package's own classes are declared at the top of its header, so it needs no include of
  // itself.
  if (!placed.className.empty() && package != package_) packages_.insert(package);
  return &placed;
}

// A choice either sets a controller of the placed item to a page, or something of one of its
// parts. Controllers are looked up first, built-in ones too.
void PackageWriter::CheckChoices(const ItemDesign& item, const PartDesign& part, const ItemDesign& placed) {
  const auto& controllers = placed.root.controllers;
  for (const auto& choice : part.choices) {
    const auto& name = choice.first;
    const auto& page = choice.second;
    const auto found = std::find_if(controllers.begin(), controllers.end(),
                                    [&](const auto& one) { return one.name == name; });
    if (found == controllers.end()) {
      // "title.text" asks for the part "title"; without a point the whole name is taken. What
      // follows the point is not checked here.
      if (HasPart(placed.root, name.substr(0, name.find('.')))) continue;
      Mistake(item, part.line,
              fmt::format("'{}' has no attribute, controller or part '{}'", part.item, name));
    } else if (std::find(found->pages.begin(), found->pages.end(), page) == found->pages.end()) {
      Mistake(item, part.line, fmt::format("{}=\"{}\": no such page", name, page));
    }
  }
}

}  // namespace velomir
