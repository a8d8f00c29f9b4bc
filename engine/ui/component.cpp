#include "engine/ui/component.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/ui/items.h"

namespace velomir {
namespace {

bool IsOfAPart(Property property) {
  // Hint to Password is a range, so this relies on the order of Property.
  return property == Property::Text || property == Property::Picture ||
         (property >= Property::Hint && property <= Property::Password);
}

}  // namespace

UiComponent::~UiComponent() = default;

const std::string& UiComponent::GetAddress() const {
  static const std::string none;
  return item_ ? item_->address : none;
}

UiController* UiComponent::FindController(std::string_view name) const {
  for (const auto& controller : controllers_) {
    if (controller->GetName() == name) return controller.get();
  }
  return nullptr;
}

UiTransition* UiComponent::FindTransition(std::string_view name) const {
  for (const auto& transition : transitions_) {
    if (transition->GetName() == name) return transition.get();
  }
  return nullptr;
}

UiObject* UiComponent::FindPartWith(Property property) const {
  return FindPart(property == Property::Text ? "label" : property == Property::Picture ? "icon" : "input");
}

bool UiComponent::Set(Property property, const PropertyValue& value) {
  if (IsOfAPart(property)) {
    UiObject* const part = FindPartWith(property);
    return part && part->Set(property, value);
  }
  if (property == Property::Clip) return isClipping_ = std::get<float>(value) != 0, true;
  return UiGroup::Set(property, value);
}

PropertyValue UiComponent::Get(Property property) const {
  if (IsOfAPart(property)) {
    const UiObject* const part = FindPartWith(property);
    // Even without the part a text comes back as a string, which GetText needs to read it.
    return part ? part->Get(property) : std::string();
  }
  return UiGroup::Get(property);
}

void UiComponent::KeepEdgesClear(Vec2 start, Vec2 end) {
  for (const auto& part : parts_) part->KeepClear(start, end);
}

void UiComponent::DrawParts(const UiPen& pen) const {
  if (isClipping_) pen.painter.PushClip(GetDisplayRect());
  UiGroup::DrawParts(pen);
  if (isClipping_) pen.painter.PopClip();
}

bool UiComponent::PickParts(Vec2 display, std::vector<Ref<PointerTarget>>& hits) {
  // While clipping, a point outside the component's rectangle reaches none of the parts inside.
  return (!isClipping_ || GetDisplayRect().Contains(display)) && UiGroup::PickParts(display, hits);
}

// With controller 0 on page 1, controller 0 on page 2 and controller 1 on page 0 in the list, the
// first must be on 1 or 2 and the second on 0. An empty list holds.
bool UiComponent::IsOnPage(const std::vector<PageRef>& pages) const {
  // One of the pages of each controller that is named.
  return std::all_of(pages.begin(), pages.end(), [&](PageRef named) {
    return std::any_of(pages.begin(), pages.end(), [&](PageRef page) {
      return page.controller == named.controller && controllers_[page.controller]->GetPage() == page.page;
    });
  });
}

void UiComponent::OnPageChanged(int controller) {
  for (PageLink& link : links_) {
    const auto isAbout = [&](PageRef page) { return page.controller == controller; };
    const auto& changes = link.design->changes;
    if (!link.part) continue;
    if (std::any_of(link.design->shownOn.begin(), link.design->shownOn.end(), isAbout) ||
        std::any_of(changes.begin(), changes.end(), [&](const PageChange& change) {
          return std::any_of(change.pages.begin(), change.pages.end(), isAbout);
        })) {
      FollowPages(link, false);
    }
  }
}

void UiComponent::FollowPages(PageLink& link, bool isAtOnce) {
  const bool isShown = link.design->shownOn.empty() || IsOnPage(link.design->shownOn);
  if (std::exchange(link.part->isOnPage_, isShown) != isShown) link.part->TellParent();
  const auto& changes = link.design->changes;
  link.changes.resize(changes.size());
  // What a page took away comes back before another one takes it.
  for (std::size_t i = 0; i < changes.size(); ++i) {
    // Say page 1 turns 10 into 20 and page 2 wants 30, both without a tween. Going from 1 to 2
    // restores 10 here, and SwitchOn then saves that. In the other order it would save 20.
    if (link.changes[i].isOn && !IsOnPage(changes[i].pages)) SwitchOff(link, i, isAtOnce);
  }
  for (std::size_t i = 0; i < changes.size(); ++i) {
    if (!link.changes[i].isOn && IsOnPage(changes[i].pages)) SwitchOn(link, i, isAtOnce);
  }
}

void UiComponent::SwitchOn(PageLink& link, int index, bool isAtOnce) {
  PageLink::Change& state = link.changes[index];
  std::vector<PropertyValue> values;
  // During a tween the part stands between two values, so what was saved earlier is kept instead
  // of being read again.
  if (!state.tween) state.before.clear();
  for (const Setting& setting : link.design->changes[index].settings) {
    if (!state.tween) state.before.push_back(link.part->Get(setting.property));
    values.push_back(setting.value);
  }
  state.isOn = true;
  Apply(link, index, std::move(values), isAtOnce);
}

void UiComponent::SwitchOff(PageLink& link, int index, bool isAtOnce) {
  PageLink::Change& state = link.changes[index];
  const auto& settings = link.design->changes[index].settings;
  std::vector<PropertyValue> values = state.before;
  // If the page turned 10 into 20 and code then set 25, the 25 is kept; an untouched 20 goes back
  // to 10. During a tween nothing is compared, as values on the way would pass for ones set by
  // code.
  for (std::size_t i = 0; i < settings.size() && !state.tween; ++i) {
    // What code has set meanwhile stays.
    const PropertyValue now = link.part->Get(settings[i].property);
    if (now != settings[i].value) values[i] = now;
  }
  state.isOn = false;
  Apply(link, index, std::move(values), isAtOnce);
}

void UiComponent::Apply(PageLink& link, int index, std::vector<PropertyValue> values, bool isAtOnce) {
  const PageChange& change = link.design->changes[index];
  Ref<Tween>& tween = link.changes[index].tween;
  // The old tween stops first, or both would write the same properties. The new one starts from
  // where the part stands now.
  if (tween) tween->Kill();
  tween = nullptr;
  if (isAtOnce || change.time <= 0) {
    for (std::size_t i = 0; i < values.size(); ++i) link.part->Set(change.settings[i].property, values[i]);
    return;
  }
  std::vector<PropertyValue> from;
  for (const Setting& setting : change.settings) from.push_back(link.part->Get(setting.property));
  UiObject* const part = link.part.Get();
  // Holding a reference to the change works because item_ keeps the design alive.
  tween = Tween::Start(part, change.time, [part, &change, from, values](float progress) {
            for (std::size_t i = 0; i < values.size(); ++i) {
              part->Set(change.settings[i].property, MixValues(from[i], values[i], progress));
            }
          })->SetEase(change.ease);
}

void UiComponent::LogMissing(const char* name) const {
  LogUtil::LogError("{}: '{}' is missing or of another kind", item_ ? item_->file : "A part without a design",
                    name);
}

Owned<UiObject> UiComponent::CreateItem(const char* address) {
  return UiItems::Create(address);
}

UiObject& UiComponent::AddStandIn(Owned<UiObject> part, const char* name) {
  part->name = name;
  part->Set(Property::Text, std::string(name));
  return Add(std::move(part));
}

void UiComponent::Take(Ref<UiController>& member, const char* name) {
  member = FindController(name);
  if (member) return;
  LogMissing(name);
  // Static, because the controller keeps a reference to its design. It has one page, since
  // GetPageName indexes the list. Appending leaves the indices of the other controllers alone.
  static const ControllerDesign missing{.name = "missing", .pages = {"missing"}};
  controllers_.emplace_back(new UiController(*this, missing, static_cast<int>(controllers_.size())));
  member = controllers_.back().get();
}

void UiComponent::Take(Ref<UiTransition>& member, const char* name) {
  member = FindTransition(name);
  if (member) return;
  LogMissing(name);
  static const TransitionDesign missing{.name = "missing"};
  transitions_.emplace_back(new UiTransition(*this, missing));
  member = transitions_.back().get();
}

}  // namespace velomir
