#include "engine/ui/items.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/base/global.h"
#include "engine/base/log.h"
#include "engine/files/assets_folder.h"
#include "engine/files/files.h"
#include "engine/ui/builder.h"
#include "engine/ui/graph.h"
#include "engine/ui/services.h"
#include "engine/ui/text.h"

namespace velomir {
namespace {

namespace fs = std::filesystem;

struct Registry {
  std::map<std::string, UiItems::Maker, std::less<>> makers;
  // A null design marks an address that was looked up without success.
  std::map<std::string, std::shared_ptr<const ItemDesign>, std::less<>> designs;
  std::map<std::string, std::string, std::less<>> added;  // XML by address, in place of the game's own files
  std::set<std::string, std::less<>> packages;            // that somebody has asked for
  // The views own no text; each is taken off before the Create that was given it returns.
  std::vector<std::string_view> underWay;  // items that are being built, each within the one before
};

Registry& All() {
  return Globals::Get<Registry>();
}

constexpr std::string_view kScheme = "ui://";

fs::path FileOf(std::string_view address) {
  if (!address.starts_with(kScheme)) return {};
  return AssetsFolder() / "screens" / (std::string(address.substr(kScheme.size())) + ".xml");
}

std::optional<std::string> ReadXml(std::string_view address) {
  if (!address.starts_with(kScheme)) return std::nullopt;
  // The package is what stands before the first slash, or everything if there is none.
  std::string package(address.substr(kScheme.size()));
  package.resize(std::min(package.find('/'), package.size()));
  // Asked for once per package, and before the search below, so designs that are added during the
  // call are found at once.
  if (All().packages.insert(package).second) UiServices::Get().addPackage(package);
  const auto added = All().added.find(address);
  return added != All().added.end() ? added->second : ReadFile(FileOf(address));
}

std::vector<std::string> NamesIn(const fs::path& folder, bool areFolders) {
  std::vector<std::string> names;
  // With an error code, a folder that can't be opened gives an empty list instead of an exception.
  std::error_code none;
  for (const auto& entry : fs::directory_iterator(folder, none)) {
    if (entry.is_directory() != areFolders) continue;
    if (areFolders || entry.path().extension() == ".xml") names.push_back(entry.path().stem().string());
  }
  // The order in which a folder is walked isn't specified.
  std::sort(names.begin(), names.end());
  return names;
}

// Takes the address off again however the scope ends, also by an exception.
class UnderWay {
 public:
  UnderWay(std::vector<std::string_view>& list, std::string_view address) : list_(list) {
    list_.push_back(address);
  }
  ~UnderWay() { list_.pop_back(); }

 private:
  std::vector<std::string_view>& list_;
};

// What stands where an item is missing.
std::shared_ptr<const ItemDesign> MissingItem(std::string_view address) {
  auto item = std::make_shared<ItemDesign>();
  item->address = item->file = address;
  // The address itself is shown in magenta, so the gap can be read off the screen.
  item->root.settings = {{Property::Width, 200.f}, {Property::Height, 100.f}};
  item->root.parts.push_back(
      {.kind = PartKind::Text,
       .settings = {{Property::Color, Color::Rgb(0xFF00FF)}, {Property::Text, std::string(address)}}});
  return item;
}

}  // namespace

void UiItems::Register(std::string_view address, Maker maker) {
  // A later maker for the same address replaces the earlier one.
  All().makers[std::string(address)] = maker;
}

std::shared_ptr<const ItemDesign> UiItems::GetDesign(std::string_view address) {
  auto& designs = All().designs;
  if (const auto found = designs.find(address); found != designs.end()) return found->second;
  const fs::path file = FileOf(address);
  const auto xml = ReadXml(address);
  std::shared_ptr<const ItemDesign> design;
  if (xml) {
    const fs::path shown = fs::path("assets") / fs::relative(file, AssetsFolder());
    design = ReadItemDesign(std::string(address), shown.string(), *xml);
  } else {
    LogUtil::LogError("There is no designed item '{}'", address);
  }
  // Null is kept too, so asking again neither reads nor logs a second time.
  designs.emplace(address, design);
  return design;
}

// For a design that isn't read yet, it is enough that XML exists; it isn't parsed here.
bool UiItems::Has(std::string_view address) {
  const auto found = All().designs.find(address);
  return found != All().designs.end() ? found->second != nullptr : ReadXml(address).has_value();
}

Owned<UiComponent> UiItems::Create(std::string_view address) {
  auto& underWay = All().underWay;
  auto design = GetDesign(address);
  if (design && std::find(underWay.begin(), underWay.end(), address) != underWay.end()) {
    LogUtil::LogError("{}: the item holds itself", design->file);
    design = nullptr;
  }
  if (!design) design = MissingItem(address);
  // Comes after the check, which would otherwise find the item itself, and lasts until the build
  // is done.
  const UnderWay self(underWay, address);
  const auto maker = All().makers.find(address);
  Owned<UiComponent> component =
      maker != All().makers.end() ? maker->second() : UiBuilder::MakeComponent(design->root.kind);
  UiBuilder(std::move(design)).Build(*component);
  return component;
}

std::vector<std::string> UiItems::GetPackages() {
  return NamesIn(AssetsFolder() / "screens", true);
}

std::vector<std::string> UiItems::GetItems(std::string_view package) {
  std::vector<std::string> items = NamesIn(AssetsFolder() / "screens" / package, false);
  for (std::string& item : items) item = std::string(kScheme) + std::string(package) + "/" + item;
  return items;
}

bool UiItems::HasPackage(std::string_view package) {
  return fs::is_directory(AssetsFolder() / "screens" / package);
}

void UiItems::LoadPackage(std::string_view package) {
  if (!HasPackage(package)) return LogUtil::LogError("There is no package '{}' of designed items", package);
  // The designs stay in the registry, which is all that is wanted here. Only items with a file in
  // the folder are listed.
  for (const std::string& item : GetItems(package)) GetDesign(item);
}

void UiItems::AddPackage(std::string_view package, const std::map<std::string, std::string>& designs) {
  for (const auto& [item, xml] : designs) {
    const std::string address = std::string(kScheme) + std::string(package) + "/" + item;
    All().added[address] = xml;
    // Drops a design that was read earlier, or a failed search, so that the next request reads the
    // new XML.
    All().designs.erase(address);
  }
}

void UiItems::UnloadPackages() {
  All().designs.clear();
  All().added.clear();
  // Makes ReadXml ask for each package again. The makers stay, as they belong to the classes and
  // not to the designs.
  All().packages.clear();
}

}  // namespace velomir
