#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/event.h"
#include "engine/base/math.h"
#include "engine/base/payload.h"
#include "engine/draw/painter.h"
#include "engine/input/pointer.h"
#include "engine/ui/design.h"

namespace velomir {

class UiGroup;

// How a part draws: what its parents are, it is too.
struct UiPen {
  Painter& painter;
  float alpha = 1;
  bool isGrey = false;
  float light = 1;

  Color operator()(Color color) const;
};

// What touches do to a part. Normal: pictures and shapes keep them from what lies beneath, texts and plain
// components don't. Through: it notices them, and so does what lies beneath. Deaf: it and its parts keep them
// from what lies beneath as they always do, but hear none.
enum class Touch : std::uint8_t { Normal, None, Solid, Through, Deaf };

// A part of a designed screen. Its parent owns it; everybody else holds a Ref.
class UiObject : public PointerTarget {
 public:
  UiObject() = default;
  UiObject(const UiObject&) = delete;

  std::string name;
  Payload data;  // free for whoever uses the part

  Event<UiObject&> onClick;
  // Other pointer events; a part with listeners takes them.
  Event<PointerEvent&>& On(PointerEventType type);

  // --- Its place in its parent, in pixels of the design: its corner, or its centre when it is anchored
  // there.
  Vec2 GetPosition() const { return position_; }
  void SetPosition(Vec2 position);
  void SetX(float x) { SetPosition({x, position_.y}); }
  void SetY(float y) { SetPosition({position_.x, y}); }
  Vec2 GetSize() const { return size_; }
  void SetSize(Vec2 size);
  void SetWidth(float width) { SetSize({width, size_.y}); }
  void SetHeight(float height) { SetSize({size_.x, height}); }
  Rect GetBounds() const;  // in its parent, before scale and rotation
  void SetCorner(Vec2 corner) { SetPosition(corner + Vec2{anchor_.x * size_.x, anchor_.y * size_.y}); }

  // Scale and rotation (degrees, clockwise) turn about the pivot: a share of its size, (0.5, 0.5) at first.
  Vec2 GetScale() const { return scale_; }
  void SetScale(Vec2 scale);
  void SetScale(float scale) { SetScale({scale, scale}); }
  float GetRotation() const { return rotation_; }
  void SetRotation(float degrees);
  void SetPivot(Vec2 pivot);
  // The share of its size that its position names.
  void SetAnchor(Vec2 anchor);

  void SetPins(Pin across, Pin down) { across_ = across, down_ = down; }

  float GetAlpha() const { return alpha_; }
  void SetAlpha(float alpha) { alpha_ = alpha; }
  void SetGrey(bool isGrey) { isGrey_ = isGrey; }
  // How much light falls on it: 0 is black.
  float GetLight() const { return light_; }
  void SetLight(float light) { light_ = light; }
  bool IsVisible() const { return isVisible_; }
  void SetVisible(bool isVisible);
  // Visible, and meant for the selected pages.
  virtual bool IsShown() const { return isVisible_ && isOnPage_; }
  void SetTouch(Touch touch) { touch_ = touch; }
  Touch GetTouch() const { return touch_; }

  // --- The tree
  // None for the item that a loader shows.
  UiGroup* GetParent() const;
  int GetIndex() const;
  // Stays where it is on the display.
  void SetParent(UiGroup& parent, int index = -1);
  // Takes it off its parent at once. Refs to it are none from now on; it is freed when the frame has ended,
  // so a button may close its own screen.
  void Dispose();

  // For what is as wide as its letters: how wide these would be, and how much room there is.
  virtual float GetWantedWidth() const { return 0; }
  virtual void SetWidest(float) {}

  // From its own pixels to those of the display.
  const Affine& GetPlace() const;
  // The same for its parts; a scrolled one moves them.
  virtual Affine GetInnerPlace() const { return GetPlace(); }
  Vec2 ToDisplay(Vec2 point) const { return GetPlace()(point); }
  Vec2 FromDisplay(Vec2 point) const { return GetPlace().Inverse()(point); }
  // The smallest rectangle of the display that holds it, or one of its own.
  Rect GetDisplayRect() const { return GetDisplayRect({0, 0, size_.x, size_.y}); }
  Rect GetDisplayRect(Rect rect) const;

  // What designs, pages and transitions speak: positions and sizes are those of the design, whatever the
  // display adds to them. False for a property that this kind of part doesn't have.
  virtual bool Set(Property property, const PropertyValue& value);
  virtual PropertyValue Get(Property property) const;
  // How far the display has moved it from its designed place.
  Vec2 GetShift() const { return {pinned_.x, pinned_.y}; }

  void Draw(const UiPen& pen) const;
  // Adds what can be touched there, front-most first. True when nothing beneath may be touched.
  bool Pick(Vec2 display, std::vector<Ref<PointerTarget>>& hits);

  bool OnPointer(PointerEvent& event) override;
  Ref<PointerTarget> GetPointerParent() const override;
  std::optional<Vec2> GetTouchPoint() const override { return ToDisplay(size_ * 0.5f); }

 protected:
  friend class UiGroup;
  friend class UiBuilder;
  friend class UiComponent;

  virtual void DrawSelf(const UiPen&) const {}
  virtual void DrawParts(const UiPen& pen) const;
  virtual bool PickParts(Vec2 display, std::vector<Ref<PointerTarget>>& hits);
  virtual void OnResized(Vec2 change);
  // A part has another size, or came into sight or out of it.
  virtual void OnPartResized(UiObject&) {}
  void TellParent();
  void AdoptPart(Owned<UiObject> part, int index = -1);
  // Whether it keeps touches from what lies beneath when the design doesn't say.
  virtual bool IsSolid() const { return false; }
  virtual bool IsHit(Vec2 point) const;
  virtual bool WantsTouch() const { return HasListeners(); }
  bool HasListeners() const { return !onClick.IsEmpty() || listeners_; }

  void MarkMoved();
  void MarkPartsMoved();
  void RetireTree();
  // Like what the display adds: designed places and sizes don't count it.
  void Adapt(Vec2 shift, Vec2 stretch);
  // The parent has grown by this much.
  void FollowParent(Vec2 growth);
  // Its edges are covered by this much, left and top, right and bottom. What fills it stays under the cover.
  virtual void KeepClear(Vec2 start, Vec2 end);

  UiObject* parent_ = nullptr;
  std::vector<Owned<UiObject>> parts_;
  Pin across_ = Pin::Start, down_ = Pin::Start;
  bool isAsWideAsContent_ = false;

 private:
  Affine GetLocalPlace() const;
  Vec2 position_, size_, scale_{1, 1}, pivot_{0.5f, 0.5f}, anchor_;
  float rotation_ = 0;
  float alpha_ = 1;
  float light_ = 1;
  Rect pinned_;  // what the display has added to the designed place and size
  Touch touch_ = Touch::Normal;
  bool isVisible_ = true;
  bool isOnPage_ = true;
  bool isGrey_ = false;
  mutable bool isPlaceKnown_ = false;
  mutable Affine place_;
  std::unique_ptr<std::map<PointerEventType, Event<PointerEvent&>>> listeners_;
};

}  // namespace velomir
