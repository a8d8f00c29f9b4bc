/*
 * Turns the XML of one design into an ItemDesign: a tree of parts with their settings,
 * controllers, page changes and transitions. ReadItemDesign parses the text and gives the root
 * element to a Reader, which goes down the tree through ReadPart and ReadInside. A Scope goes with
 * it: the component whose controllers and names count, and the pins and size for parts that don't
 * say. The order matters: controllers are read before what names their pages, transitions after
 * the parts that they move. A mistake in the design is logged and counted and reading goes on,
 * while malformed XML gives null.
 */
#include <algorithm>
#include <cstring>
#include <map>
#include <pugixml.hpp>

#include "engine/base/log.h"
#include "engine/ui/design.h"

namespace velomir {
namespace {

// What a tag stands for. With a shape, the tag is a short form: <ring> becomes a Graph that starts
// with a Shape setting of "ring".
struct Tag {
  const char* name;
  PartKind kind;
  const char* shape = nullptr;
};

// Searched from the front. "graph" has to stay before "box" and "ring", since TagOf returns the
// first tag of a kind.
constexpr Tag kTags[] = {
    {"component", PartKind::Component}, {"button", PartKind::Button}, {"progress", PartKind::Progress},
    {"slider", PartKind::Slider},       {"combo", PartKind::Combo},   {"list", PartKind::List},
    {"group", PartKind::Group},         {"scroll", PartKind::Scroll}, {"text", PartKind::Text},
    {"input", PartKind::Input},         {"image", PartKind::Image},   {"loader", PartKind::Loader},
    {"graph", PartKind::Graph},         {"use", PartKind::Item},      {"box", PartKind::Graph, "box"},
    {"ring", PartKind::Graph, "ring"}};

// What FindWord returns for a word is cast straight to Ease in ReadEase, so the words have to stay
// in the order of that enum.
constexpr const char* kEases =
    "linear sine-in sine-out sine quad-in quad-out quad cubic-in cubic-out cubic quart-out expo-out back-in "
    "back-out back elastic-out bounce-out";

// The controllers that a kind of component selects by itself; there as soon as a design names a page of them.
struct BuiltIn {
  PartKind kind;
  const char* name;
  const char* pages;
};
constexpr BuiltIn kBuiltIns[] = {{PartKind::Button, "state", "up down off"},
                                 {PartKind::Button, "check", "unchecked checked"},
                                 {PartKind::Combo, "state", "up down off"},
                                 {PartKind::Combo, "list", "closed open"},
                                 {PartKind::Progress, "progress", "empty partial full"},
                                 {PartKind::Slider, "progress", "empty partial full"}};

// A word of the pin attribute and the directions that it settles; an empty one leaves that
// direction as it was.
struct PinWord {
  std::string_view word;
  std::optional<Pin> across, down;
};
// "centre" settles nothing here because ReadPin deals with it beforehand. It is listed so that it
// isn't reported as an unknown word.
constexpr PinWord kPins[] = {{"left", Pin::Start, {}},       {"right", Pin::End, {}},
                             {"wide", Pin::Fill, {}},        {"top", {}, Pin::Start},
                             {"bottom", {}, Pin::End},       {"tall", {}, Pin::Fill},
                             {"fill", Pin::Fill, Pin::Fill}, {"centre", {}, {}}};

// Splits at spaces only. Several spaces in a row give no empty words: " up  down" becomes "up" and
// "down".
std::vector<std::string> Split(std::string_view text) {
  std::vector<std::string> words;
  while (!text.empty()) {
    const std::size_t end = std::min(text.find(' '), text.size());
    if (end > 0) words.emplace_back(text.substr(0, end));
    // The last word has no space behind it, so end + 1 would be one more than what is left;
    // removing more than the view holds is undefined.
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return words;
}

// Compares places in the enum: a kind put before or after Combo in PartKind changes its meaning
// here. Such a part has controllers and names of its own, while others share those of the
// component around them.
bool HasOwnScope(PartKind kind) {
  return kind <= PartKind::Combo;
}

// Fills one item. It holds references to the item and the text, so both have to outlive it. The
// text must be the one that the nodes were parsed from, because LineOf counts the line breaks in
// it.
class Reader {
 public:
  Reader(ItemDesign& item, const std::string& xml) : item_(item), xml_(xml) {}

  void Read(pugi::xml_node root) {
    item_.className = root.attribute("class").value();
    // One size attribute is enough to make it a component instead of a screen. A screen gets the
    // full design size, and its parts are centred unless they say otherwise.
    const bool isScreen = !root.attribute("width") && !root.attribute("height");
    item_.root.line = LineOf(root);
    item_.root.kind = KindOf(root);
    if (!HasOwnScope(item_.root.kind)) {
      Mistake(root, "an item can't be a <{}>", root.name());
      // Goes on as a component, so that the mistakes further down are reported in the same run.
      item_.root.kind = PartKind::Component;
    }
    const Pin pin = isScreen ? Pin::Centre : Pin::Start;
    Scope scope{item_.root, pin, pin, kDesignSize};
    if (isScreen) SetSize(item_.root, kDesignSize);
    // Before the attributes and changes, since these may name pages. Unlike a part inside, the
    // root looks them up in its own controllers.
    for (const auto child : root.children("controller")) ReadController(child, item_.root);
    ReadAttributes(root, item_.root, scope);
    ReadChanges(root, item_.root, scope);
    ReadInside(root, item_.root, scope);
  }

 private:
  // The component whose controllers and names count for the parts being read.
  struct Scope {
    PartDesign& component;
    Pin across, down;  // of parts that don't say
    Vec2 size;         // of what holds them
    std::map<std::string, int> names = {};
  };

  // Logs with file and line and counts it in the item. It doesn't stop the reading, so each caller
  // has to go on with something usable.
  template<class... Args>
  void Mistake(pugi::xml_node node, fmt::format_string<Args...> text, Args&&... args) {
    ++item_.mistakes;
    LogUtil::LogError("{}:{}: {}", item_.file, LineOf(node), fmt::format(text, std::forward<Args>(args)...));
  }
  int LineOf(pugi::xml_node node) const {
    const auto at = std::clamp<std::ptrdiff_t>(node.offset_debug(), 0, xml_.size());
    return 1 + static_cast<int>(std::count(xml_.begin(), xml_.begin() + at, '\n'));
  }

  // An unknown tag is no mistake here: it counts as an item, and ReadItemAddress makes its address
  // from the tag.
  static PartKind KindOf(pugi::xml_node node) {
    for (const Tag& tag : kTags) {
      if (std::strcmp(tag.name, node.name()) == 0) return tag.kind;
    }
    return PartKind::Item;  // of the common package, by its name
  }

  static const char* ShapeOf(pugi::xml_node node) {
    for (const Tag& tag : kTags) {
      if (tag.shape && std::strcmp(tag.name, node.name()) == 0) return tag.shape;
    }
    return nullptr;
  }

  static void SetSize(PartDesign& part, Vec2 size) {
    part.settings.push_back({Property::Width, size.x});
    part.settings.push_back({Property::Height, size.y});
  }
  // The first setting of that property counts. It must be one with a number, since std::get throws
  // on another type.
  static float NumberOf(const PartDesign& part, Property property, float otherwise) {
    for (const Setting& setting : part.settings) {
      if (setting.property == property) return std::get<float>(setting.value);
    }
    return otherwise;
  }

  PartDesign ReadPart(pugi::xml_node node, Scope& scope) {
    PartDesign part;
    part.kind = KindOf(node);
    part.line = LineOf(node);
    part.across = scope.across;
    part.down = scope.down;
    // Goes in before the attributes, so it also comes first among settings of the same property
    // after the stable sort.
    if (const char* shape = ShapeOf(node)) ReadSetting(node, Property::Shape, shape, part.settings);
    if (part.kind == PartKind::Item) part.item = ReadItemAddress(node);
    // With the scope around the part: pages that a button names in its attributes or its <on>
    // belong to the component that holds it, not to the button's own controllers.
    ReadAttributes(node, part, scope);
    const bool isLaidOut = NumberOf(part, Property::Layout, 0) != 0;
    // A plain group without a size covers what holds it: inside a holder of 300 by 200 it gets 300
    // by 200 and, without a pin, fills it both ways. One with a layout is left out, since UiGroup
    // takes the size of such a group from its parts.
    if (part.kind == PartKind::Group && !isLaidOut && !node.attribute("width") && !node.attribute("height")) {
      SetSize(part, scope.size);
      if (!node.attribute("pin")) part.across = part.down = Pin::Fill;
    }
    ReadChanges(node, part, scope);
    if (HasOwnScope(part.kind)) {
      // A fresh scope, so names may repeat those outside and pins start at the top left again. Its
      // size stays empty here because ReadInside sets it from the part.
      Scope inner{part, Pin::Start, Pin::Start, {}};
      for (const auto child : node.children("controller")) ReadController(child, part);
      ReadInside(node, part, inner);
    } else {
      // A group stays in the same scope, so its names and pages are the component's. Just the size
      // and the vertical pin change while its parts are read; both have to be put back for the
      // parts that follow the group.
      const Vec2 outer = std::exchange(
          scope.size, {NumberOf(part, Property::Width, 0), NumberOf(part, Property::Height, 0)});
      // A hugging group changes its height while it is shown, so parts that don't say hang from
      // its top.
      const bool isHugging = NumberOf(part, Property::Hug, 0) != 0;
      const Pin down = std::exchange(scope.down, isHugging ? Pin::Start : scope.down);
      ReadInside(node, part, scope);
      scope.size = outer;
      scope.down = down;
    }
    return part;
  }

  std::string ReadItemAddress(pugi::xml_node node) {
    std::string item = node.attribute("item").value();
    if (std::strcmp(node.name(), "use") != 0) return "ui://common/" + std::string(node.name());
    if (item.empty()) Mistake(node, "<use> needs an item");
    return AddressOf(item);
  }

  // "item" is one of the same package, "package/item" of another.
  std::string AddressOf(const std::string& item) const {
    if (item.starts_with("ui://")) return item;
    if (item.find('/') != item.npos) return "ui://" + item;
    return item_.address.substr(0, item_.address.rfind('/') + 1) + item;
  }

  void ReadAttributes(pugi::xml_node node, PartDesign& part, Scope& scope) {
    for (const auto attribute : node.attributes()) ReadAttribute(node, attribute, part, scope);
    const std::string_view text = node.text().get();
    // Cuts off blanks and line breaks at the end, such as the indentation before a closing tag,
    // but keeps those at the start. Text of nothing else gives no setting.
    const std::size_t end = text.find_last_not_of(" \n\t");
    if (end != text.npos) part.settings.push_back({Property::Text, std::string(text.substr(0, end + 1))});
    // Settings follow the order of Property, however the attributes were written. That order
    // counts: UiGroup::Set resets the alignment and the automatic size on Layout, so Layout has to
    // come before Valign, Width and Height. Being stable, the sort keeps equal properties as they
    // were added.
    std::stable_sort(part.settings.begin(), part.settings.end(),
                     [](const Setting& a, const Setting& b) { return a.property < b.property; });
  }

  // The order of the cases matters: "item" is the part's own address on an Item but the item of
  // its rows elsewhere, and what no case knows becomes a choice on an Item. A misspelt attribute
  // is thus reported on other kinds but not there.
  void ReadAttribute(pugi::xml_node node, pugi::xml_attribute attribute, PartDesign& part, Scope& scope) {
    const std::string_view name = attribute.name(), value = attribute.value();
    if (name == "name") {
      part.name = UniqueName(attribute.value(), scope);
    } else if (name == "class" || (name == "item" && part.kind == PartKind::Item)) {
      // read already
    } else if (name == "pin") {
      ReadPin(node, value, part);
    } else if (name == "show") {
      part.shownOn = ReadPages(node, value, scope);
    } else if (name == "selects") {
      const auto pages = ReadPages(node, value, scope);
      // A part selects a single page, so further words are checked but not used.
      if (!pages.empty()) part.selects = pages[0];
    } else if (name == "item") {
      part.settings.push_back({Property::RowItem, AddressOf(attribute.value())});
    } else if (const auto property = FindProperty(name)) {
      ReadSetting(node, *property, value, part.settings);
    } else if (part.kind == PartKind::Item) {
      part.choices.emplace_back(name, value);
    } else {
      Mistake(node, "<{}> has no attribute '{}'", node.name(), name);
    }
  }

  // The second part of the same name gets a 2 behind it, and so on.
  static std::string UniqueName(std::string name, Scope& scope) {
    // Counts the name as written: three parts called "row" become "row", "row_2" and "row_3".
    const int count = ++scope.names[name];
    return count == 1 ? name : name + "_" + std::to_string(count);
  }

  // Adds the value, or reports what ParseProperty expected and adds nothing, so a wrong value
  // leaves the property unset.
  void ReadSetting(pugi::xml_node node, Property property, std::string_view text, std::vector<Setting>& out) {
    std::string expected;
    if (auto value = ParseProperty(property, text, expected)) {
      out.push_back({property, std::move(*value)});
    } else {
      Mistake(node, "{}=\"{}\": expected {}", NameOf(property), text, expected);
    }
  }

  // "centre" goes for both ways, unless another word says more.
  void ReadPin(pugi::xml_node node, std::string_view value, PartDesign& part) {
    const std::vector<std::string> words = Split(value);
    // Goes first wherever the word stands, so "top centre" and "centre top" both give the top edge
    // and the middle across. Among the other words the later one wins.
    if (std::find(words.begin(), words.end(), "centre") != words.end()) part.across = part.down = Pin::Centre;
    for (const std::string& word : words) {
      const auto pin =
          std::find_if(std::begin(kPins), std::end(kPins), [&](auto& one) { return one.word == word; });
      if (pin == std::end(kPins)) {
        Mistake(node, "pin=\"{}\": expected left right wide top bottom tall fill centre", word);
        continue;
      }
      if (pin->across) part.across = *pin->across;
      if (pin->down) part.down = *pin->down;
    }
  }

  std::vector<PageRef> ReadPages(pugi::xml_node node, std::string_view value, Scope& scope) {
    std::vector<PageRef> pages;
    for (const std::string& word : Split(value)) {
      const auto found = FindPages(word, scope.component);
      // An unknown page is left out, while an ambiguous one is reported and the first match taken.
      // The result can thus be shorter than the list of words, or empty.
      if (found.empty()) Mistake(node, "no controller has a page '{}'", word);
      if (found.size() > 1)
        Mistake(node, "several controllers have a page '{0}': write controller.{0}", word);
      if (!found.empty()) pages.push_back(found[0]);
    }
    return pages;
  }

  // "page" or, where two controllers have such a page, "controller.page".
  static std::vector<PageRef> FindPages(std::string_view word, PartDesign& component) {
    const std::size_t dot = word.find('.');
    const std::string_view controller = dot == word.npos ? "" : word.substr(0, dot);
    const std::string_view page = dot == word.npos ? word : word.substr(dot + 1);
    AddBuiltIns(component, controller, page);
    std::vector<PageRef> found;
    for (std::size_t i = 0; i < component.controllers.size(); ++i) {
      const ControllerDesign& design = component.controllers[i];
      const auto place = std::find(design.pages.begin(), design.pages.end(), page);
      if (place == design.pages.end() || (!controller.empty() && design.name != controller)) continue;
      found.push_back({static_cast<int>(i), static_cast<int>(place - design.pages.begin())});
    }
    return found;
  }

  // Adds at the end, so that the indices in page references made earlier stay right. A controller
  // of the same name in the design takes the place of the built-in one, even with other pages.
  static void AddBuiltIns(PartDesign& component, std::string_view controller, std::string_view page) {
    for (const BuiltIn& one : kBuiltIns) {
      const bool isWanted = one.kind == component.kind && FindWord(one.pages, page) >= 0 &&
                            (controller.empty() || controller == one.name);
      const bool isThere = std::any_of(component.controllers.begin(), component.controllers.end(),
                                       [&](const ControllerDesign& other) { return other.name == one.name; });
      if (!isWanted || isThere) continue;
      component.controllers.push_back({.name = one.name, .pages = Split(one.pages), .isBuiltIn = true});
    }
  }

  // Reads what a part holds. For the component of the scope it also sets the size that its parts
  // see and reads its transitions; a group passes through without either.
  void ReadInside(pugi::xml_node node, PartDesign& part, Scope& scope) {
    const bool isComponent = &part == &scope.component;
    if (isComponent) scope.size = {NumberOf(part, Property::Width, 0), NumberOf(part, Property::Height, 0)};
    for (const auto child : node.children()) {
      const std::string_view tag = child.name();
      // Text and these three tags are read elsewhere; here they would be taken for items of the
      // common package.
      if (child.type() != pugi::node_element || tag == "controller" || tag == "transition" || tag == "on")
        continue;
      // Relies on the order of PartKind as well: kinds after Group hold no parts.
      if (part.kind > PartKind::Group) {
        Mistake(child, "a <{}> can't hold a <{}>", node.name(), tag);
      } else {
        part.parts.push_back(ReadPart(child, scope));
      }
    }
    if (!isComponent) return;
    // After the parts, because ReadStep checks its part against the names gathered so far.
    for (const auto child : node.children("transition"))
      part.transitions.push_back(ReadTransition(child, scope));
  }

  void ReadChanges(pugi::xml_node node, PartDesign& part, Scope& scope) {
    for (const auto child : node.children("on")) part.changes.push_back(ReadChange(child, scope));
  }

  void ReadController(pugi::xml_node node, PartDesign& part) {
    ControllerDesign controller{.name = node.attribute("name").value(),
                                .pages = Split(node.attribute("pages").value())};
    // Such a controller isn't added, so words that name its pages are reported too.
    if (controller.name.empty() || controller.pages.empty())
      return Mistake(node, "a controller needs name and pages");
    const std::string_view selected = node.attribute("selected").value();
    // Without the attribute this looks for an empty word, which Split never gives, so the default
    // selection stays.
    const auto found = std::find(controller.pages.begin(), controller.pages.end(), selected);
    if (found != controller.pages.end()) {
      controller.selected = static_cast<int>(found - controller.pages.begin());
    } else if (!selected.empty()) {
      Mistake(node, "selected=\"{}\": no such page", selected);
    }
    part.controllers.push_back(std::move(controller));
  }

  PageChange ReadChange(pugi::xml_node node, Scope& scope) {
    PageChange change;
    for (const auto attribute : node.attributes()) {
      const std::string_view name = attribute.name();
      if (name == "page")
        change.pages = ReadPages(node, attribute.value(), scope);
      else if (name == "time")
        change.time = attribute.as_float();
      else if (name == "ease")
        change.ease = ReadEase(node, attribute.value());
      else if (const auto property = FindProperty(name))
        ReadSetting(node, *property, attribute.value(), change.settings);
      else
        Mistake(node, "<on> has no attribute '{}'", name);
    }
    // It is reported but still returned, with no pages.
    if (change.pages.empty()) Mistake(node, "<on> needs a page");
    return change;
  }

  Ease ReadEase(pugi::xml_node node, std::string_view name) {
    const int index = FindWord(kEases, name);
    if (index < 0) Mistake(node, "ease=\"{}\": expected {}", name, kEases);
    // An unknown name falls back to QuadOut after the report.
    return index < 0 ? Ease::QuadOut : static_cast<Ease>(index);
  }

  TransitionDesign ReadTransition(pugi::xml_node node, Scope& scope) {
    TransitionDesign transition{.name = node.attribute("name").value(),
                                .isLoop = node.attribute("loop").as_bool(),
                                .isAuto = node.attribute("auto").as_bool()};
    if (transition.name.empty()) Mistake(node, "a transition needs a name");
    for (const auto child : node.children()) transition.steps.push_back(ReadStep(child, scope));
    // Steps may be written in any order. Those that start at the same time keep the order in the
    // file.
    std::stable_sort(transition.steps.begin(), transition.steps.end(),
                     [](const TransitionStep& a, const TransitionStep& b) { return a.at < b.at; });
    return transition;
  }

  TransitionStep ReadStep(pugi::xml_node node, Scope& scope) {
    TransitionStep step;
    for (const auto attribute : node.attributes()) {
      const std::string_view name = attribute.name();
      if (name == "part")
        step.part = attribute.value();
      else if (name == "label")
        step.label = attribute.value();
      else if (name == "play")
        step.play = attribute.value();
      else if (name == "sound")
        step.sound = attribute.value();
      else if (name == "at")
        step.at = attribute.as_float();
      else if (name == "time")
        step.time = attribute.as_float();
      else if (name == "ease")
        step.ease = ReadEase(node, attribute.value());
      else if (const auto property = FindProperty(name))
        ReadStepChange(node, *property, attribute.value(), step);
      else
        Mistake(node, "<step> has no attribute '{}'", name);
    }
    // A wrong tag is reported, but its attributes count as a step all the same.
    if (std::strcmp(node.name(), "step") != 0)
      Mistake(node, "a transition holds <step>, not <{}>", node.name());
    if (!step.part.empty() && !scope.names.contains(step.part)) Mistake(node, "no part '{}'", step.part);
    return step;
  }

  // One value is where it goes; two are from where and to where.
  void ReadStepChange(pugi::xml_node node, Property property, std::string_view text, TransitionStep& step) {
    std::vector<Setting> values;
    // Numbers are split at spaces: "0 100" goes from 0 to 100, "100" just to 100, and of three the
    // middle one is dropped. Other types are read as one value, since their text may contain
    // spaces.
    if (PropertyTypeOf(property) == PropertyType::Number) {
      for (const std::string& word : Split(text)) ReadSetting(node, property, word, values);
    } else {
      ReadSetting(node, property, text, values);
    }
    if (values.empty()) return;
    TransitionStep::Change change{.property = property, .to = std::move(values.back().value)};
    // Moved from only when there are two or more, since otherwise the first value is the last,
    // which has been moved already.
    if (values.size() > 1) change.from = std::move(values[0].value);
    step.changes.push_back(std::move(change));
  }

  ItemDesign& item_;
  const std::string& xml_;
};

}  // namespace

// The tag for messages and the like, as static text; empty for a kind that has none.
const char* TagOf(PartKind kind) {
  for (const Tag& tag : kTags) {
    if (tag.kind == kind) return tag.name;
  }
  return "";
}

// Returns null only when the XML can't be parsed. A design with mistakes still comes back, with
// their number in `mistakes`, so callers that need a faultless one have to check that.
std::unique_ptr<ItemDesign> ReadItemDesign(const std::string& address, const std::string& file,
                                           const std::string& xml) {
  pugi::xml_document document;
  const auto result = document.load_buffer(xml.data(), xml.size());
  if (!result) {
    const auto line =
        1 + std::count(xml.begin(), xml.begin() + std::min<std::size_t>(result.offset, xml.size()), '\n');
    LogUtil::LogError("{}:{}: {}", file, line, result.description());
    return nullptr;
  }
  auto item = std::make_unique<ItemDesign>();
  item->address = address;
  item->file = file;
  // Address and file have to be set by now: Reader uses them for addresses in the same package and
  // for messages.
  Reader(*item, xml).Read(document.document_element());
  return item;
}

}  // namespace velomir
