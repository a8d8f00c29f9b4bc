#pragma once

#include <string>
#include <type_traits>

#include "engine/draw/text.h"
#include "engine/ui/object.h"

namespace velomir {

// A text in a style of the look. Without a width it is as wide as its letters, and x names their left edge,
// middle or right edge, by its alignment; without a height the same goes for y, which is the middle of the
// line at first.
class UiText : public UiObject {
 public:
  UiText();

  virtual void SetText(std::string_view text);
  template<class Number>
    requires std::is_integral_v<Number>
  void SetText(Number number) {
    SetText(std::to_string(number));
  }
  virtual const std::string& GetText() const { return block_.GetText(); }
  void SetColor(Color color);
  Color GetColor() const { return block_.GetStyle().color; }
  void SetStyle(const TextStyle& style);
  const TextStyle& GetStyle() const { return block_.GetStyle(); }
  // The room that the letters take.
  Vec2 GetTextSize() const { return block_.GetTextSize(); }

  bool Set(Property property, const PropertyValue& value) override;
  PropertyValue Get(Property property) const override;

 protected:
  void DrawSelf(const UiPen& pen) const override;
  void OnResized(Vec2 change) override;
  // After a change of what it says or how.
  void Measure();

  TextBlock block_;

 private:
  void UpdateAnchor();

  float namedStyle_;  // the look's one that the design asked for last
  bool isAsHighAsContent_ = true;
};

}  // namespace velomir
