/*
 * Keeps a tree of parts, each with a place, a look and touches of its own, and passes changes
 * along it. A change of place drops the cached places of the part and of what it holds, and
 * GetPlace works them out again when asked. A change of size first reaches the parts, which follow
 * by their pins, and then the parent. Drawing runs from the first part to the last and picking
 * from the last to the first, so what is drawn on top is touched first.
 */
#include "engine/ui/object.h"

#include <algorithm>

#include "engine/base/disposed.h"
#include "engine/input/pointer_system.h"
#include "engine/ui/group.h"

namespace velomir {

Color UiPen::operator()(Color color) const {
  if (isGrey) {
    // The weights add up to 1, so white stays as bright as it was, while pure red turns into a
    // grey of 0.3.
    const float grey = 0.3f * color.r + 0.59f * color.g + 0.11f * color.b;
    // Pictures keep their colours, so it is paler as well.
    color = {grey, grey, grey, color.a * 0.45f};
  }
  return {color.r * light, color.g * light, color.b * light, color.a * alpha};
}

Event<PointerEvent&>& UiObject::On(PointerEventType type) {
  // Made on first use, as long as nobody listens there is no map. Once it exists, HasListeners is
  // true, so asking for an event is enough to make the part want touches.
  if (!listeners_) listeners_ = std::make_unique<std::map<PointerEventType, Event<PointerEvent&>>>();
  return (*listeners_)[type];
}

void UiObject::SetPosition(Vec2 position) {
  if (position == position_) return;
  position_ = position;
  MarkMoved();
}

void UiObject::SetSize(Vec2 size) {
  // The same size again tells nobody, which also ends a round where a parent sets the size of the
  // part that has just told it.
  if (size == size_) return;
  // The exchange stores the new size and hands back the old one, so growing from 100 to 120 gives
  // 20. The new size must be in place before OnResized and the parent look at it.
  const Vec2 change = size - std::exchange(size_, size);
  MarkMoved();
  OnResized(change);
  TellParent();
}

void UiObject::TellParent() {
  if (parent_) parent_->OnPartResized(*this);
}

Rect UiObject::GetBounds() const {
  return {position_.x - anchor_.x * size_.x, position_.y - anchor_.y * size_.y, size_.x, size_.y};
}

void UiObject::SetScale(Vec2 scale) {
  if (scale == scale_) return;
  scale_ = scale;
  MarkMoved();
}

void UiObject::SetRotation(float degrees) {
  if (degrees == rotation_) return;
  rotation_ = degrees;
  MarkMoved();
}

void UiObject::SetPivot(Vec2 pivot) {
  pivot_ = pivot;
  MarkMoved();
}

void UiObject::SetAnchor(Vec2 anchor) {
  anchor_ = anchor;
  MarkMoved();
}

void UiObject::SetVisible(bool isVisible) {
  if (isVisible == isVisible_) return;
  isVisible_ = isVisible;
  TellParent();
}

UiGroup* UiObject::GetParent() const {
  return dynamic_cast<UiGroup*>(parent_);
}

void UiObject::AdoptPart(Owned<UiObject> part, int index) {
  UiObject& added = *part;
  // A negative index or one beyond the end puts the part last, which is in front of the others.
  const bool isLast = index < 0 || index > static_cast<int>(parts_.size());
  parts_.insert(isLast ? parts_.end() : parts_.begin() + index, std::move(part));
  added.parent_ = this;
  added.MarkMoved();
  OnPartResized(added);
}

Rect UiObject::GetDisplayRect(Rect rect) const {
  // All four corners are needed, since after a rotation any of them may be the outermost: a square
  // of 100 turned by 45 degrees needs about 141 each way.
  const Vec2 corners[] = {ToDisplay({rect.x, rect.y}), ToDisplay({rect.Right(), rect.y}),
                          ToDisplay({rect.x, rect.Bottom()}), ToDisplay({rect.Right(), rect.Bottom()})};
  const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
  const auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
  return {left, top, right - left, bottom - top};
}

int UiObject::GetIndex() const {
  if (!parent_) return -1;
  const auto& parts = parent_->parts_;
  return static_cast<int>(std::find_if(parts.begin(), parts.end(), [&](auto& p) { return p.get() == this; }) -
                          parts.begin());
}

void UiObject::SetParent(UiGroup& parent, int index) {
  UiGroup* const from = GetParent();
  // Does nothing for a part whose parent is no group, as there is nothing to remove it from.
  if (!from) return;
  // Goes by way of the display: at 10 in a parent that starts at 100 it is at 110, so in one that
  // starts at 30 it gets 80. Only the position is carried over; scale and rotation of the new
  // parent apply in full.
  const Vec2 place = from->GetInnerPlace()(position_);
  parent.Add(from->Remove(*this), index);
  SetPosition(parent.GetInnerPlace().Inverse()(place));
}

void UiObject::Dispose() {
  UiGroup* const parent = GetParent();
  if (!parent) return;
  // From here on this function owns the part. It is handed to Disposed instead of being freed
  // here, because the call may come from one of its own handlers, which still runs in it.
  Owned<UiObject> self = parent->Remove(*this);
  RetireTree();
  Disposed::Add(std::move(self));
}

void UiObject::RetireTree() {
  for (const auto& part : parts_) part->RetireTree();
  Retire();
}

Affine UiObject::GetLocalPlace() const {
  // The position names the anchor point: a part of 100 x 50 anchored at its centre at (200, 100)
  // has its corner at (150, 75).
  const Vec2 corner = {position_.x - anchor_.x * size_.x, position_.y - anchor_.y * size_.y};
  if (rotation_ == 0 && scale_ == Vec2{1, 1}) return {1, 0, 0, 1, corner.x, corner.y};
  const Vec2 pivot = {pivot_.x * size_.x, pivot_.y * size_.y};
  const float radians = rotation_ * kPi / 180, sine = std::sin(radians), cosine = std::cos(radians);
  Affine place{cosine * scale_.x, sine * scale_.x, -sine * scale_.y, cosine * scale_.y};
  // Shifts it so that the pivot stays where it is without scale and rotation. At scale 2, with a
  // width of 100, its corner at 0 and its pivot at 50, the pivot would land on 100, so the offset
  // is -50 and the part covers -50 to 150.
  const Vec2 offset = corner + pivot - place(pivot);
  place.tx = offset.x;
  place.ty = offset.y;
  return place;
}

const Affine& UiObject::GetPlace() const {
  if (!isPlaceKnown_) {
    // The inner place of the parent counts, not its plain one, so that a parent can move its parts
    // without moving itself.
    place_ = parent_ ? parent_->GetInnerPlace() * GetLocalPlace() : GetLocalPlace();
    isPlaceKnown_ = true;
  }
  return place_;
}

void UiObject::MarkMoved() {
  // Working out a place works out those of its parents first, so below an unknown place there is
  // no known one and the walk can stop. An override of GetInnerPlace must keep asking for
  // GetPlace, or parts would miss a move.
  if (!isPlaceKnown_) return;
  isPlaceKnown_ = false;
  MarkPartsMoved();
}

void UiObject::MarkPartsMoved() {
  for (const auto& part : parts_) part->MarkMoved();
}

void UiObject::OnResized(Vec2 change) {
  for (const auto& part : parts_) part->FollowParent(change);
}

void UiObject::FollowParent(Vec2 growth) {
  // When the parent grows by 100, a part pinned to the centre moves by 50 and one pinned to the
  // end by 100; one that fills stays and gets 100 wider.
  const auto move = [](Pin pin, float growth) {
    return pin == Pin::Centre ? growth / 2 : pin == Pin::End ? growth : 0;
  };
  Adapt({move(across_, growth.x), move(down_, growth.y)},
        {across_ == Pin::Fill ? growth.x : 0, down_ == Pin::Fill ? growth.y : 0});
}

void UiObject::KeepClear(Vec2 start, Vec2 end) {
  // With 40 covered at the start and 20 at the end, a part pinned to the start moves by 40, one in
  // the centre by 10 and one at the end by -20.
  const auto move = [](Pin pin, float start, float end) {
    return pin == Pin::Start ? start : pin == Pin::Centre ? (start - end) / 2 : pin == Pin::End ? -end : 0;
  };
  Adapt({move(across_, start.x, end.x), move(down_, start.y, end.y)}, {});
}

void UiObject::Adapt(Vec2 shift, Vec2 stretch) {
  // Whatever is added here is also noted in pinned_, so that Set and Get can go on speaking in
  // designed values.
  pinned_ = {pinned_.x + shift.x, pinned_.y + shift.y, pinned_.w + stretch.x, pinned_.h + stretch.y};
  SetPosition(position_ + shift);
  SetSize(size_ + stretch);
}

bool UiObject::Set(Property property, const PropertyValue& value) {
  const float* const number = std::get_if<float>(&value);
  if (!number) return false;
  switch (property) {
    case Property::X:
      // A designed x of 10 on a part that was shifted by 50 puts it at 60, and Get gives 10 again.
      SetX(*number + pinned_.x);
      return true;
    case Property::Y:
      SetY(*number + pinned_.y);
      return true;
    case Property::Width:
      SetWidth(*number + pinned_.w);
      return true;
    case Property::Height:
      SetHeight(*number + pinned_.h);
      return true;
    case Property::Scale:
      SetScale(*number);
      return true;
    case Property::ScaleX:
      SetScale({*number, scale_.y});
      return true;
    case Property::ScaleY:
      SetScale({scale_.x, *number});
      return true;
    case Property::Rotation:
      SetRotation(*number);
      return true;
    case Property::PivotX:
      SetPivot({*number, pivot_.y});
      return true;
    case Property::PivotY:
      SetPivot({pivot_.x, *number});
      return true;
    case Property::Anchor:
      SetAnchor(Vec2{0.5f, 0.5f} * *number);
      return true;
    case Property::Alpha:
      SetAlpha(*number);
      return true;
    case Property::Grey:
      SetGrey(*number != 0);
      return true;
    case Property::Visible:
      SetVisible(*number != 0);
      return true;
    case Property::Touch:
      SetTouch(static_cast<Touch>(*number));
      return true;
    default:
      return false;
  }
}

PropertyValue UiObject::Get(Property property) const {
  switch (property) {
    case Property::X:
      return position_.x - pinned_.x;
    case Property::Y:
      return position_.y - pinned_.y;
    case Property::Width:
      return size_.x - pinned_.w;
    case Property::Height:
      return size_.y - pinned_.h;
    case Property::Scale:
    case Property::ScaleX:
      // One number can't tell two scales apart, so Scale answers with that of x.
      return scale_.x;
    case Property::ScaleY:
      return scale_.y;
    case Property::Rotation:
      return rotation_;
    case Property::PivotX:
      return pivot_.x;
    case Property::PivotY:
      return pivot_.y;
    case Property::Anchor:
      return anchor_.x * 2;
    case Property::Alpha:
      return alpha_;
    case Property::Grey:
      return isGrey_ ? 1.f : 0.f;
    case Property::Visible:
      return isVisible_ ? 1.f : 0.f;
    case Property::Touch:
      return static_cast<float>(touch_);
    default:
      return 0.f;
  }
}

void UiObject::Draw(const UiPen& pen) const {
  if (!IsShown() || alpha_ <= 0) return;
  // Alpha and light multiply down the tree, and grey holds for all below once a parent has it.
  const UiPen own{pen.painter, pen.alpha * alpha_, pen.isGrey || isGrey_, pen.light * light_};
  DrawSelf(own);
  DrawParts(own);
}

void UiObject::DrawParts(const UiPen& pen) const {
  for (const auto& part : parts_) part->Draw(pen);
}

bool UiObject::IsHit(Vec2 point) const {
  return point.x >= 0 && point.y >= 0 && point.x < size_.x && point.y < size_.y;
}

bool UiObject::Pick(Vec2 display, std::vector<Ref<PointerTarget>>& hits) {
  if (!IsShown() || touch_ == Touch::None) return false;
  if (touch_ == Touch::Deaf) {
    // The parts are asked with a list that is thrown away: they still block what lies beneath, but
    // none of them gets the touch.
    std::vector<Ref<PointerTarget>> unheard;
    return PickParts(display, unheard) || (IsSolid() && IsHit(FromDisplay(display)));
  }
  // A part that blocks ends the search, and this one isn't listed itself. With Through the search
  // goes on, so this part can be added behind its own parts.
  if (PickParts(display, hits) && touch_ != Touch::Through) return true;
  const bool isSolid = touch_ == Touch::Solid || (touch_ == Touch::Normal && IsSolid());
  if ((!isSolid && !WantsTouch()) || !IsHit(FromDisplay(display))) return false;
  hits.push_back(this);
  // A part that merely wants touches is listed too, but leaves what lies beneath to be asked as
  // well.
  return isSolid;
}

bool UiObject::PickParts(Vec2 display, std::vector<Ref<PointerTarget>>& hits) {
  for (auto part = parts_.rbegin(); part != parts_.rend(); ++part) {
    if ((*part)->Pick(display, hits)) return true;
  }
  return false;
}

bool UiObject::OnPointer(PointerEvent& event) {
  // Passed on before its own handlers run.
  if (touch_ == Touch::Through) PointerSystem::Get().PassOn(event, this);
  bool isTaken = false;
  if (listeners_) {
    const auto found = listeners_->find(event.type);
    isTaken = found != listeners_->end() && !found->second.IsEmpty();
    if (isTaken) found->second(event);
  }
  if (event.type == PointerEventType::Click && !onClick.IsEmpty()) {
    onClick(*this);
    return true;
  }
  // Who wants to know about clicks and drags must take the press that they begin with.
  return isTaken || (event.type == PointerEventType::Down && WantsTouch());
}

Ref<PointerTarget> UiObject::GetPointerParent() const {
  return parent_;
}

}  // namespace velomir
