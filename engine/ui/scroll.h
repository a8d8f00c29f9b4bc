#pragma once

#include "engine/ui/group.h"

namespace velomir {

// A window onto parts that need more room than it has. Drags and the wheel move them, with some momentum.
class UiScroll : public UiGroup {
 public:
  enum class Way : std::uint8_t { Down, Across, Both, None };

  Event<> onScroll;     // with every move
  Event<> onScrollEnd;  // when it has come to rest

  Way GetWay() const { return way_; }
  // How far the parts have been moved up and left.
  Vec2 GetOffset() const { return offset_; }
  void SetOffset(Vec2 offset);
  void ScrollTo(Vec2 offset, float time = 0.3f);
  Vec2 GetFarthest() const;
  virtual Vec2 GetContentSize() const;

  bool Set(Property property, const PropertyValue& value) override;
  bool OnPointer(PointerEvent& event) override;
  Affine GetInnerPlace() const override { return GetPlace() * Affine{1, 0, 0, 1, -offset_.x, -offset_.y}; }

 protected:
  bool WantsTouch() const override { return true; }
  void DrawParts(const UiPen& pen) const override;
  bool PickParts(Vec2 display, std::vector<Ref<PointerTarget>>& hits) override;
  void OnResized(Vec2 change) override;
  std::optional<float> GetMissingHeight(float spare) const override;
  virtual void OnScrolled() {}
  // Where it may come to rest near an offset.
  virtual Vec2 Settle(Vec2 offset) const { return offset; }

  Way way_ = Way::Down;

 private:
  bool CanDrag(const PointerEvent& event) const;
  void Drag(const PointerEvent& event);
  void Release();
  void Move(Vec2 offset);
  Vec2 Clamped(Vec2 offset) const;
  void Rest() { onScrollEnd(); }

  Vec2 offset_;
  Vec2 speed_;  // pixels a second
  double movedAt_ = 0;
  Ref<class Tween> gliding_;
};

}  // namespace velomir
