#pragma once

#include <cmath>
#include <string>
#include <type_traits>

#include "engine/draw/text.h"
#include "engine/ui/object.h"

namespace velomir {

// A text in a style of the look. Without a width it is as wide as its letters, and x names their left edge,
// middle or right edge, by its alignment; without a height the same goes for y, which is the middle of the
// line at first. What is too long for its room is written smaller, as long as it can be read well, and then
// ends in "…".
class UiText : public UiObject {
 public:
  UiText();

  virtual void SetText(std::string_view text);
  virtual const std::string& GetText() const { return text_; }
  void SetColor(Color color);
  Color GetColor() const { return style_.color; }
  void SetStyle(const TextStyle& style);
  const TextStyle& GetStyle() const { return style_; }
  // What is seen of it, and how: less or smaller where it was too long.
  const TextBlock& GetBlock() const { return block_; }

  bool Set(Property property, const PropertyValue& value) override;
  PropertyValue Get(Property property) const override;

  float GetWantedWidth() const override;
  void SetWidest(float width) override;

 protected:
  void DrawSelf(const UiPen& pen) const override;
  void OnResized(Vec2 change) override;
  virtual bool IsFitting() const { return true; }

  TextBlock block_;

 private:
  // After a change of what it says, how, or where.
  void Fit();
  void Shorten(Vec2 room);
  void UpdateAnchor();

  std::string text_;
  TextStyle style_;
  float namedStyle_;  // the look's one that the design asked for last
  float wantedWidth_ = 0;
  float widest_ = INFINITY;
  bool isAsHighAsContent_ = true;
};

}  // namespace velomir
