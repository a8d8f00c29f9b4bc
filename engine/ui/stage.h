#pragma once

#include <climits>
#include <string>

#include "engine/ui/component.h"

namespace velomir {

// What designed screens stand on, above the world. It is 720 × 1280 and scaled to fit the display: by width
// on taller ones and by height on wider ones, and gets the room that is left.
class UiStage : public PointerPicker {
 public:
  UiStage();
  ~UiStage() override;

  // A layer fills the stage. Those of a higher order lie above; those of equal order in the order they came
  // in.
  UiComponent& AddLayer(std::string name, int order);
  // Puts a screen on top of a layer, as large as the stage. Only what fills the screen reaches below the
  // notches and bars of the display.
  UiComponent& Show(Owned<UiComponent> screen, UiComponent& layer);
  // Whether a part of a layer lies above another one, of the same layer or not.
  static bool IsOver(const UiObject& part, const UiObject& other);

  // Fits it to the display. The frame does it before drawing, at no cost while nothing has changed.
  void Fit();
  Vec2 GetSize() const;
  float GetScale() const;  // pixels of the display for one of the design

  Vec2 ToDisplay(Vec2 point) const;
  Vec2 FromDisplay(Vec2 point) const;

  // Switched off it is neither drawn nor touched, and everything on it stays as it is.
  bool isEnabled = true;

  // All layers, or only some, counted from the lowest.
  void Draw(Painter& painter, int first = 0, int end = INT_MAX);
  void Pick(Vec2 display, std::vector<Ref<PointerTarget>>& hits) override;

 private:
  class Root;
  // Stops touches that a solid part has covered without wanting them itself.
  struct Wall : PointerTarget {
    bool OnPointer(PointerEvent&) override { return true; }
  };

  Owned<Root> root_;
  Wall wall_;
};

}  // namespace velomir
