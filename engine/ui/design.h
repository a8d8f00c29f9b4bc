#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/time/ease.h"
#include "engine/ui/property.h"

namespace velomir {

// What the XML of an item says, checked and ready to build from as often as needed.

enum class PartKind : std::uint8_t {
  Component,
  Button,
  Progress,
  Slider,
  Combo,
  List,
  Scroll,
  Group,
  Text,
  Input,
  Image,
  Loader,
  Graph,
  Item  // another item, placed here
};

// Where a part stays when what holds it grows.
enum class Pin : std::uint8_t { Start, Centre, End, Fill };

// A page of a controller of the component that the part lies in.
struct PageRef {
  int controller = 0;
  int page = 0;
  bool operator==(const PageRef&) const = default;
};

struct Setting {
  Property property;
  PropertyValue value;
};

// What is different about a part while one of some pages is selected.
struct PageChange {
  std::vector<PageRef> pages;
  std::vector<Setting> settings;
  float time = 0;
  Ease ease = Ease::QuadOut;
};

struct ControllerDesign {
  std::string name;
  std::vector<std::string> pages;
  int selected = 0;
  bool isBuiltIn = false;  // one that the kind of component selects by itself
};

struct TransitionStep {
  struct Change {
    Property property;
    std::optional<PropertyValue> from;  // where it stands when the step begins
    PropertyValue to;
  };
  std::string part;
  std::string label;
  std::string play;  // another transition
  std::string sound;
  std::vector<Change> changes;
  float at = 0;
  float time = 0;
  Ease ease = Ease::QuadOut;
};

struct TransitionDesign {
  std::string name;
  std::vector<TransitionStep> steps;
  bool isLoop = false;
  bool isAuto = false;  // plays as soon as the component is there
};

struct PartDesign {
  PartKind kind = PartKind::Component;
  std::string name;
  int line = 0;
  std::string item;                                          // the address of a placed item
  std::vector<std::pair<std::string, std::string>> choices;  // its controllers' pages, by their names
  std::vector<Setting> settings;
  Pin across = Pin::Start;
  Pin down = Pin::Start;
  std::vector<PageRef> shownOn;  // on all pages when empty
  std::vector<PageChange> changes;
  std::optional<PageRef> selects;  // a button's page
  std::vector<PartDesign> parts;
  std::vector<ControllerDesign> controllers;
  std::vector<TransitionDesign> transitions;
};

struct ItemDesign {
  std::string address;
  std::string file;
  std::string className;
  PartDesign root;
  int mistakes = 0;
};

inline constexpr Vec2 kDesignSize = {720, 1280};

const char* TagOf(PartKind kind);

// Reads one item. Each mistake is one logged error with file and line; what is wrong is left out. None when
// the text is no XML at all.
std::unique_ptr<ItemDesign> ReadItemDesign(const std::string& address, const std::string& file,
                                           const std::string& xml);

}  // namespace velomir
