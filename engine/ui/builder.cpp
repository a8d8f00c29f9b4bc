/*
 * Turns the design of one item into live parts. Build applies the root's own settings, lets Fill
 * make controllers, parts and transitions, then applies the settings meant for parts inside and
 * links the root to its pages. AddPart does much the same for one part and goes on to Fill or to
 * itself for what lies inside, so the tree grows depth first. Mistakes in the design are logged
 * with file and line, and building goes on.
 */
#include "engine/ui/builder.h"

#include "engine/base/log.h"
#include "engine/ui/parts.h"

namespace velomir {

template<class... Args>
void UiBuilder::Mistake(const PartDesign& design, fmt::format_string<Args...> text, Args&&... args) {
  LogUtil::LogError("{}:{}: {}", item_->file, design.line, fmt::format(text, std::forward<Args>(args)...));
}

Owned<UiComponent> UiBuilder::MakeComponent(PartKind kind) {
  switch (kind) {
    case PartKind::Button:
      return Owned<UiComponent>(new UiButton);
    case PartKind::Progress:
      return Owned<UiComponent>(new UiProgress);
    case PartKind::Slider:
      return Owned<UiComponent>(new UiSlider);
    case PartKind::Combo:
      return Owned<UiComponent>(new UiCombo);
    default:
      return Owned<UiComponent>(new UiComponent);
  }
}

Owned<UiObject> UiBuilder::MakePart(const PartDesign& design) {
  switch (design.kind) {
    case PartKind::Group:
      return Owned<UiObject>(new UiGroup);
    case PartKind::Scroll:
      return Owned<UiObject>(new UiScroll);
    case PartKind::List:
      return Owned<UiObject>(new UiList);
    case PartKind::Input:
      return Owned<UiObject>(new UiInput);
    case PartKind::Text:
      return Owned<UiObject>(new UiText);
    case PartKind::Image:
      return Owned<UiObject>(new UiImage);
    case PartKind::Loader:
      return Owned<UiObject>(new UiLoader);
    case PartKind::Graph:
      return Owned<UiObject>(new UiGraph);
    case PartKind::Item:
      if (!UiItems::Has(design.item)) Mistake(design, "there is no item '{}'", design.item);
      return UiItems::Create(design.item);
    default:
      return MakeComponent(design.kind);
  }
}

void UiBuilder::Build(UiComponent& component) {
  ApplySettings(component, item_->root, false);
  Fill(component, item_->root);
  ApplySettings(component, item_->root, true);
  Link(component, component, item_->root);
}

// Expects a fresh component: a controller's index is its place in controllers_, and the page
// references in the design count in the same order. Controllers come before parts because Link
// already reads their pages.
void UiBuilder::Fill(UiComponent& component, const PartDesign& design) {
  // Nested components share the item, which keeps their designs alive and gives them its address.
  component.item_ = item_;
  for (const ControllerDesign& controller : design.controllers) {
    const int index = static_cast<int>(component.controllers_.size());
    component.controllers_.emplace_back(new UiController(component, controller, index));
  }
  for (const PartDesign& part : design.parts) AddPart(component, component, part);
  for (const TransitionDesign& transition : design.transitions) {
    component.transitions_.emplace_back(new UiTransition(component, transition));
  }
  component.OnBuilt();
  component.TakeParts();
  for (std::size_t i = 0; i < design.transitions.size(); ++i) {
    if (design.transitions[i].isAuto) component.transitions_[i]->Play();
  }
}

void UiBuilder::AddPart(UiComponent& component, UiGroup& parent, const PartDesign& design) {
  Owned<UiObject> made = MakePart(design);
  UiObject& part = *made;
  part.name = design.name;
  part.across_ = design.across;
  part.down_ = design.down;
  const bool isItem = design.kind == PartKind::Item;
  ApplySettings(part, design, false);
  // This relies on the order of PartKind: the kinds up to Combo are components that own what the
  // design puts in them. Item comes later, so a placed item isn't filled from the design that
  // places it.
  if (auto* inner = dynamic_cast<UiComponent*>(&part); inner && design.kind <= PartKind::Combo) {
    Fill(*inner, design);
  } else if (auto* group = dynamic_cast<UiGroup*>(&part); group && !isItem) {
    // Children of a plain group still belong to the surrounding component and follow its
    // controllers.
    for (const PartDesign& child : design.parts) AddPart(component, *group, child);
  }
  ApplySettings(part, design, true);
  if (isItem) Choose(part, design);
  parent.Add(std::move(made));
  // Linking can make the part tell its parent about a changed visibility, so it has to be added
  // first.
  Link(component, part, design);
}

// Runs before and after the insides are made, and each setting is applied in just one of the two
// passes. The order of Property decides which: Picture and what follows it wait for the second.
void UiBuilder::ApplySettings(UiObject& part, const PartDesign& design, bool isContent) {
  for (const Setting& setting : design.settings) {
    // What goes to parts inside has to wait for them.
    if ((setting.property >= Property::Picture) != isContent) continue;
    if (!part.Set(setting.property, setting.value)) {
      Mistake(design, "this <{}> can't have '{}'", TagOf(design.kind), NameOf(setting.property));
    }
  }
}

void UiBuilder::Choose(UiObject& part, const PartDesign& design) {
  auto* const component = dynamic_cast<UiComponent*>(&part);
  for (const auto& [name, value] : design.choices) {
    UiController* const controller = component ? component->FindController(name) : nullptr;
    if (!controller) {
      if (component) SetInside(*component, design, name, value);
    } else if (controller->Select(value); controller->GetPageName() != value) {
      Mistake(design, "{}=\"{}\": no such page", name, value);
    }
  }
}

// Says something about a part of a placed item: its text, or "part.property".
void UiBuilder::SetInside(UiComponent& component, const PartDesign& design, std::string_view name,
                          const std::string& text) {
  // Without a dot the position becomes the length, so "title" means the text of the part "title".
  // In "title.x" the dot is at 5, and "x" is looked up as the property.
  const std::size_t dot = std::min(name.find('.'), name.size());
  const auto property = dot == name.size() ? Property::Text : FindProperty(name.substr(dot + 1));
  UiObject* const part = component.FindPart(name.substr(0, dot));
  if (!part || !property) {
    return Mistake(design, "'{}' has no attribute, controller or part '{}'", design.item, name);
  }
  std::string expected;
  const auto value = ParseProperty(*property, text, expected);
  if (!value) return Mistake(design, "{}=\"{}\": expected {}", name, text, expected);
  if (!part->Set(*property, *value)) Mistake(design, "'{}' can't have '{}'", part->name, NameOf(*property));
}

void UiBuilder::Link(UiComponent& component, UiObject& part, const PartDesign& design) {
  if (auto* button = dynamic_cast<UiButton*>(&part); button && design.selects) {
    button->SetSelected(*component.controllers_[design.selects->controller], design.selects->page);
  }
  if (design.shownOn.empty() && design.changes.empty()) return;
  component.links_.push_back({.part = &part, .design = &design});
  // At once, so that a new part starts out as the current pages want it instead of easing there.
  component.FollowPages(component.links_.back(), true);
}

}  // namespace velomir
