#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/ui/controller.h"
#include "engine/ui/group.h"
#include "engine/ui/transition.h"

namespace velomir {

// An item of a package, as it stands on the stage, with its named parts, controllers and transitions. Items
// that code works with have a class of their own, made by the build, with a member for each of them.
class UiComponent : public UiGroup {
 public:
  UiComponent() = default;
  ~UiComponent() override;

  // Of its item, such as "ui://common/panel".
  const std::string& GetAddress() const;

  UiController* FindController(std::string_view name) const;
  UiTransition* FindTransition(std::string_view name) const;

  // Of its part named "label", and of the one named "icon". What is said of a line to type in goes to
  // "input".
  void SetText(std::string_view text) { Set(Property::Text, std::string(text)); }
  std::string GetText() const { return std::get<std::string>(Get(Property::Text)); }
  void SetPicture(std::string_view address) { Set(Property::Picture, std::string(address)); }

  // What reaches out of it isn't seen.
  bool IsClipping() const { return isClipping_; }
  // Moves its parts away from edges that are covered: left and top, right and bottom.
  void KeepEdgesClear(Vec2 start, Vec2 end);

  bool Set(Property property, const PropertyValue& value) override;
  PropertyValue Get(Property property) const override;

 protected:
  friend class UiBuilder;
  friend class UiController;

  // When everything inside is there: first for the kind of component, then for the class that the build has
  // made.
  virtual void OnBuilt() {}
  virtual void TakeParts() {}
  // Fills a member. A part that the design doesn't have is logged and replaced by a visible stand-in.
  template<class T>
  void Take(Ref<T>& member, const char* name);
  void Take(Ref<UiController>& member, const char* name);
  void Take(Ref<UiTransition>& member, const char* name);

  bool IsTransparent() const override { return false; }
  void DrawParts(const UiPen& pen) const override;
  bool PickParts(Vec2 display, std::vector<Ref<PointerTarget>>& hits) override;

 private:
  // What pages do to one part.
  struct PageLink {
    struct Change {
      bool isOn = false;
      std::vector<PropertyValue> before;
      Ref<Tween> tween;
    };
    Ref<UiObject> part;
    const PartDesign* design;
    std::vector<Change> changes;
  };

  UiObject* FindPartWith(Property property) const;
  void OnPageChanged(int controller);
  void FollowPages(PageLink& link, bool isAtOnce);
  void SwitchOn(PageLink& link, int index, bool isAtOnce);
  void SwitchOff(PageLink& link, int index, bool isAtOnce);
  void Apply(PageLink& link, int index, std::vector<PropertyValue> values, bool isAtOnce);
  bool IsOnPage(const std::vector<PageRef>& pages) const;
  void LogMissing(const char* name) const;
  static Owned<UiObject> CreateItem(const char* address);
  UiObject& AddStandIn(Owned<UiObject> part, const char* name);

  std::shared_ptr<const ItemDesign> item_;  // keeps the designs below alive
  std::vector<Owned<UiController>> controllers_;
  std::vector<Owned<UiTransition>> transitions_;
  std::vector<PageLink> links_;
  bool isClipping_ = false;
};

template<class T>
void UiComponent::Take(Ref<T>& member, const char* name) {
  member = dynamic_cast<T*>(FindPart(name));
  if (member) return;
  LogMissing(name);
  Owned<UiObject> standIn;
  if constexpr (requires { T::kAddress; }) standIn = CreateItem(T::kAddress);
  if (!dynamic_cast<T*>(standIn.get())) standIn.reset(new T);
  member = static_cast<T*>(&AddStandIn(std::move(standIn), name));
}

}  // namespace velomir
