/*
 * Declares the builder for one item: Build is the entry for the whole tree, while the private
 * steps call each other again as groups and components nest.
 */
#pragma once

#include <memory>

#include "engine/base/log.h"
#include "engine/ui/component.h"

namespace velomir {

// Makes the parts that a design describes.
class UiBuilder {
 public:
  explicit UiBuilder(std::shared_ptr<const ItemDesign> item) : item_(std::move(item)) {}

  // Fills a fresh component of the class that the item wants.
  void Build(UiComponent& component);
  static Owned<UiComponent> MakeComponent(PartKind kind);

 private:
  void Fill(UiComponent& component, const PartDesign& design);
  void AddPart(UiComponent& component, UiGroup& parent, const PartDesign& design);
  Owned<UiObject> MakePart(const PartDesign& design);
  // With isContent false it applies settings of the part itself, with true those that need its
  // insides.
  void ApplySettings(UiObject& part, const PartDesign& design, bool isContent);
  void Choose(UiObject& part, const PartDesign& design);
  void SetInside(UiComponent& component, const PartDesign& design, std::string_view name,
                 const std::string& text);
  void Link(UiComponent& component, UiObject& part, const PartDesign& design);

  template<class... Args>
  void Mistake(const PartDesign& design, fmt::format_string<Args...> text, Args&&... args);

  // Shared with each component that Fill handles, so the designs can outlive the builder.
  std::shared_ptr<const ItemDesign> item_;
};

}  // namespace velomir
