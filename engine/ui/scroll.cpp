/*
 * Shifts its parts behind a window by a single offset, which drawing and picking follow. Drags,
 * the wheel and calls from code all end in Move, which tells the hook and the listeners. A drag
 * gathers speed_ from step to step; on release that speed decides where a glide ends, and Rest
 * reports the end. A touch or a newly set offset kills a running glide first, as both would write
 * the same offset.
 */
#include "engine/ui/scroll.h"

#include <algorithm>

#include "engine/time/time.h"
#include "engine/time/tween.h"

namespace velomir {
namespace {

constexpr float kGlideTime = 0.6f;
constexpr float kGlideShare = 0.2f;  // of a second's way that a flick goes on for
constexpr float kWheelStep = 80;

}  // namespace

std::optional<float> UiScroll::GetMissingHeight(float) const {
  if (way_ != Way::Down || !IsShown()) return std::nullopt;
  return GetContentSize().y - GetSize().y;
}

Vec2 UiScroll::GetContentSize() const {
  Vec2 end;
  for (const auto& part : parts_) {
    if (!part->IsShown()) continue;
    const Rect bounds = part->GetBounds();
    end = {std::max(end.x, bounds.Right()), std::max(end.y, bounds.Bottom())};
  }
  return end;
}

// Content 1000 high in a window of 400 can go 600. The floor of 0 also keeps the bounds in Clamped
// in order, which std::clamp requires.
Vec2 UiScroll::GetFarthest() const {
  const Vec2 content = GetContentSize(), view = GetSize();
  const bool goesAcross = way_ == Way::Across || way_ == Way::Both,
             goesDown = way_ == Way::Down || way_ == Way::Both;
  return {goesAcross ? std::max(0.f, content.x - view.x) : 0,
          goesDown ? std::max(0.f, content.y - view.y) : 0};
}

Vec2 UiScroll::Clamped(Vec2 offset) const {
  const Vec2 farthest = GetFarthest();
  return {std::clamp(offset.x, 0.f, farthest.x), std::clamp(offset.y, 0.f, farthest.y)};
}

// Doesn't clamp, since a drag may go beyond the ends. The offset is stored before the hooks run,
// so they read the new one.
void UiScroll::Move(Vec2 offset) {
  if (offset == offset_) return;
  offset_ = offset;
  MarkPartsMoved();
  OnScrolled();
  onScroll();
}

void UiScroll::SetOffset(Vec2 offset) {
  if (gliding_) gliding_->Kill();
  Move(Clamped(offset));
}

void UiScroll::ScrollTo(Vec2 offset, float time) {
  if (gliding_) gliding_->Kill();
  gliding_ = Tween::To(this, offset_, Clamped(offset), time, [this](Vec2 at) { Move(at); })
                 ->SetEase(Ease::CubicOut)
                 ->SetRealTime()
                 ->OnComplete({this, &UiScroll::Rest});
}

// The longer axis of the whole way since the press decides: 30 across and 10 down asks only for
// room across.
bool UiScroll::CanDrag(const PointerEvent& event) const {
  const Vec2 way = event.position - event.pressedAt, farthest = GetFarthest();
  return std::abs(way.x) > std::abs(way.y) ? farthest.x > 0 : farthest.y > 0;
}

bool UiScroll::OnPointer(PointerEvent& event) {
  switch (event.type) {
    case PointerEventType::Down:
      if (gliding_) gliding_->Kill();
      break;
    case PointerEventType::BeginDrag:
      if (!CanDrag(event)) break;
      event.isClickOff = true;
      speed_ = {};
      movedAt_ = Time::Get().realNow;
      if (gliding_) gliding_->Kill();
      if (event.pressed && event.pressed != this) {
        // Works on a copy, so the caller's event stays a BeginDrag.
        PointerEvent exit = event;
        exit.type = PointerEventType::Exit;
        event.pressed->OnPointer(exit);
      }
      return true;
    case PointerEventType::Drag:
      return Drag(event), true;
    case PointerEventType::EndDrag:
      return Release(), true;
    case PointerEventType::Scroll: {
      const Vec2 step = event.moved * -kWheelStep;
      if (GetFarthest() == Vec2{}) break;
      // A window that only goes across adds both axes, so an ordinary upright wheel moves it too.
      ScrollTo(offset_ + (way_ == Way::Across ? Vec2{step.x + step.y, 0} : step), 0.15f);
      return true;
    }
    default:
      break;
  }
  return UiGroup::OnPointer(event);
}

void UiScroll::Drag(const PointerEvent& event) {
  const Affine inverse = GetPlace().Inverse();
  // Subtracting the mapped origin leaves scale and rotation without the position: at half size, 10
  // pixels of the finger are 20 here.
  Vec2 moved = inverse(event.moved) - inverse({});
  const Vec2 farthest = GetFarthest();
  if (farthest.x <= 0) moved.x = 0;
  if (farthest.y <= 0) moved.y = 0;
  // Beyond the ends it follows the finger half the way.
  const Vec2 offset = offset_ - moved;
  Move(offset == Clamped(offset) ? offset : offset_ - moved * 0.5f);
  const double now = Time::Get().realNow;
  // The lower bound prevents a division by zero when two events share a time.
  const float passed = std::max(static_cast<float>(now - movedAt_), 1 / 120.f);
  // Blends old and new to smooth out jitter. Steady steps of -10 every 1/60 s add 360 each and
  // settle at 600, since 0.4 · 600 + 360 = 600.
  speed_ = speed_ * 0.4f - moved * (0.6f / passed);
  movedAt_ = now;
}

void UiScroll::Release() {
  // A finger that has rested before it went up doesn't throw.
  if (Time::Get().realNow - movedAt_ > 0.1) speed_ = {};
  // A speed of 500 carries it 100 further, unless an end or Settle stops it elsewhere.
  const Vec2 target = Settle(Clamped(offset_ + speed_ * kGlideShare));
  if (target == offset_) return Rest();
  ScrollTo(target, speed_.Length() > 100 ? kGlideTime : 0.2f);
}

void UiScroll::OnResized(Vec2 change) {
  UiGroup::OnResized(change);
  OnScrolled();
}

bool UiScroll::Set(Property property, const PropertyValue& value) {
  if (property != Property::Scroll) return UiGroup::Set(property, value);
  // The number is the word's index in UI_PROPERTIES, so Way must keep the same order: 1 is across.
  way_ = static_cast<Way>(std::get<float>(value));
  return true;
}

void UiScroll::DrawParts(const UiPen& pen) const {
  const Rect view{offset_.x, offset_.y, GetSize().x, GetSize().y};
  // What needn't scroll may reach out a little, such as a dot at the corner of a cell.
  const Vec2 content = GetContentSize();
  const bool isCut = offset_ != Vec2{} || content.x > view.w + 0.5f || content.y > view.h + 0.5f;
  if (isCut) pen.painter.PushClip(GetDisplayRect());
  for (const auto& part : parts_) {
    const Rect at = part->GetBounds();
    const bool isInView =
        at.x < view.Right() && at.Right() > view.x && at.y < view.Bottom() && at.Bottom() > view.y;
    if (isInView) part->Draw(pen);
  }
  if (isCut) pen.painter.PopClip();
}

bool UiScroll::PickParts(Vec2 display, std::vector<Ref<PointerTarget>>& hits) {
  // Without the first test, parts scrolled out of the window could be hit beyond its edges.
  return IsHit(FromDisplay(display)) && UiGroup::PickParts(display, hits);
}

}  // namespace velomir
