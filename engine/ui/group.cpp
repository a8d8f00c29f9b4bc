/*
 * Holds parts, lays them out and fits its own size to them or to the room that it was given. A
 * change of a part's size comes in through OnPartResized, which follows the width, arranges, hugs
 * and then tells the groups above. Resizing itself leads back into OnResized, so Arrange and Hug
 * each have a flag that stops them from entering themselves again. Hug relies on the line length
 * that Arrange measured, so it has to come after it.
 */
#include "engine/ui/group.h"

#include <algorithm>
#include <vector>

#include "engine/time/time.h"

namespace velomir {
namespace {

constexpr float kComing = 0.4f;  // seconds in which a new screen comes up

}  // namespace

// Hands the part to the caller without disposing of it; empty if it isn't directly in this group.
Owned<UiObject> UiGroup::Remove(UiObject& part) {
  const auto found =
      std::find_if(parts_.begin(), parts_.end(), [&](const auto& p) { return p.get() == &part; });
  if (found == parts_.end()) return {};
  Owned<UiObject> removed = std::move(*found);
  parts_.erase(found);
  removed->parent_ = nullptr;
  removed->MarkMoved();
  Arrange();
  return removed;
}

// Each Dispose() has to take its part out of parts_, or the loop wouldn't end.
void UiGroup::DisposeParts() {
  while (!parts_.empty()) parts_.back()->Dispose();
}

UiObject* UiGroup::FindPart(std::string_view name) const {
  for (const auto& part : parts_) {
    if (part->name == name) return part.get();
  }
  // Direct parts were all tried first, so a near name wins over the same one deeper down. A group
  // that isn't transparent can be found itself, but not what it holds.
  for (const auto& part : parts_) {
    const auto* group = dynamic_cast<const UiGroup*>(part.get());
    if (!group || !group->IsTransparent()) continue;
    if (UiObject* found = group->FindPart(name)) return found;
  }
  return nullptr;
}

bool UiGroup::Set(Property property, const PropertyValue& value) {
  if (const float* const number = std::get_if<float>(&value)) {
    switch (property) {
      // Sets defaults that other properties then override, so it has to come before them: rows
      // align to the middle vertically, a layout takes its width from its content, a column its
      // height too.
      case Property::Layout:
        layout_ = static_cast<Layout>(*number);
        valign_ = layout_ == Layout::Row || layout_ == Layout::Spread;
        isAsWideAsContent_ = layout_ != Layout::None;
        isAsHighAsContent_ = layout_ == Layout::Column;
        return true;
      case Property::Align:
        align_ = static_cast<std::uint8_t>(*number);
        // Like a text without a width, it hangs from its edge or its middle.
        if (isAsWideAsContent_) SetAnchor({align_ / 2.f, 0});
        return true;
      case Property::Valign:
        valign_ = static_cast<std::uint8_t>(*number);
        return true;
      case Property::Columns:
        // At least 1, since ArrangeGrid divides by it.
        columns_ = std::max(1, static_cast<int>(*number));
        return true;
      case Property::Gap:
        gap_ = *number;
        Arrange();
        return true;
      case Property::Hug:
        hug_ = static_cast<std::uint8_t>(*number);
        standsFrom_ = Time::Get().realNow + kComing;
        Hug();
        return true;
      case Property::Fit:
        margin_ = *number;
        return true;
      case Property::Width:
        // A given width ends following the content and takes back the anchor that Align may have
        // set. It stays the least width for FollowContent.
        if (std::exchange(isAsWideAsContent_, false)) SetAnchor({});
        smallestWidth_ = *number;
        break;
      case Property::Height:
        isAsHighAsContent_ = false;
        break;
      default:
        break;
    }
  }
  return UiObject::Set(property, value);
}

PropertyValue UiGroup::Get(Property property) const {
  switch (property) {
    case Property::Align:
      return static_cast<float>(align_);
    case Property::Valign:
      return static_cast<float>(valign_);
    case Property::Gap:
      return gap_;
    default:
      return UiObject::Get(property);
  }
}

void UiGroup::OnResized(Vec2 change) {
  UiObject::OnResized(change);
  Arrange();
  Hug(true);
}

void UiGroup::KeepClear(Vec2 start, Vec2 end) {
  // Its parts stand close together, so all of it goes where it can be seen.
  if (hug_ != 0) return Adapt({0, start.y}, {0, -start.y - end.y});
  UiObject::KeepClear(start, end);
  // One that fills its parent only holds parts together: these do what it doesn't.
  const bool isWide = across_ == Pin::Fill, isTall = down_ == Pin::Fill;
  if (!IsTransparent() || (!isWide && !isTall)) return;
  for (const auto& part : parts_) {
    part->KeepClear({isWide ? start.x : 0, isTall ? start.y : 0}, {isWide ? end.x : 0, isTall ? end.y : 0});
  }
}

void UiGroup::OnPartResized(UiObject&) {
  if (margin_ >= 0) FollowContent();
  Arrange();
  Hug();
  TellHolder();
}

// The widest shown content plus the margin on both sides: widths of 120 and 180 with a margin of
// 10 give 200. Parts that don't follow their content are left out, as their width may come from
// this group.
void UiGroup::FollowContent() {
  float width = 0;
  for (const auto& part : parts_) {
    if (part->isAsWideAsContent_ && part->IsShown()) width = std::max(width, part->GetSize().x);
  }
  SetWidth(std::max(smallestWidth_, width + 2 * margin_));
}

std::optional<float> UiGroup::GetMissingHeight(float spare) const {
  std::optional<float> most;
  if (!IsShown()) return most;
  // A column 300 long in a height of 200 lacks 100; one 150 long gives -50, which lets Hug shrink.
  if (layout_ == Layout::Column) return length_ - GetSize().y;
  for (const auto& part : parts_) {
    const auto* const group = dynamic_cast<const UiGroup*>(part.get());
    if (!group || group->down_ != Pin::Fill) continue;
    if (const auto missing = group->GetMissingHeight(spare))
      most = std::max(*missing, most.value_or(*missing));
  }
  return most;
}

// Goes all the way up, as a hugging group may be several levels above; the others return from Hug
// at once.
void UiGroup::TellHolder() {
  for (UiGroup* group = GetParent(); group; group = group->GetParent()) group->Hug();
}

// It stands about its middle. What has come up keeps its top, so that nothing runs away from the finger: a
// longer list scrolls in the room below, and only columns may still need more.
void UiGroup::Hug(bool isRoomNew) {
  if (hug_ == 0 || isHugging_) return;
  isHugging_ = true;
  const bool isPlaced = !isRoomNew && Time::Get().realNow >= standsFrom_;
  // What can still be had without moving the top, once it stands.
  const float room = spareHeight_ - (isPlaced ? lead_ : 0);
  // If nothing inside says what it needs, the spare height becomes 0 and the group takes its full
  // height. With 600 given and a column 400 long, 200 are spare.
  const float spare = std::max(0.f, spareHeight_ - GetMissingHeight(room).value_or(spareHeight_));
  // About its middle, a spare of 200 puts 100 above. If the content then grows by 50 once it
  // stands, the lead stays 100 and the bottom moves; the top moves up when the spare falls below
  // the lead.
  const float lead = hug_ == 1 ? 0 : isPlaced ? std::min(lead_, spare) : spare / 2;
  Adapt({0, lead - std::exchange(lead_, lead)}, {0, std::exchange(spareHeight_, spare) - spare});
  isHugging_ = false;
}

void UiGroup::Arrange() {
  if (layout_ == Layout::None || isArranging_) return;
  isArranging_ = true;
  if (layout_ == Layout::Grid) {
    ArrangeGrid();
  } else {
    ArrangeLine(layout_ != Layout::Column);
  }
  isArranging_ = false;
}

float UiGroup::GetWantedWidth() const {
  if (!isAsWideAsContent_ || layout_ != Layout::Row) return 0;
  // Starts one gap short, so that gaps count between parts only: a text of 80 and an icon of 20
  // with a gap of 10 give 110.
  float width = -gap_;
  for (const auto& part : parts_) {
    if (part->IsShown())
      width += gap_ + std::max(part->GetWantedWidth(), part->isAsWideAsContent_ ? 0 : part->GetSize().x);
  }
  return width;
}

void UiGroup::SetWidest(float width) {
  if (std::exchange(widest_, width) != width) Arrange();
}

// What is too long for its row gives way, the longest text first.
void UiGroup::ShareWidth(float room) {
  room += gap_;
  std::vector<UiObject*> texts;
  for (const auto& part : parts_) {
    if (!part->IsShown()) continue;
    const bool isText = part->GetWantedWidth() > 0;
    if (isText) texts.push_back(part.get());
    room -= gap_ + (isText ? 0 : part->GetSize().x);
  }
  // From the shortest, so that what short texts don't use goes to the longer ones. With 140 for
  // texts of 50 and 150, the share is 70 at first; the short one takes 50 and the long one is held
  // to the remaining 90.
  std::ranges::sort(texts, {}, &UiObject::GetWantedWidth);
  for (auto left = static_cast<float>(texts.size()); UiObject* const text : texts) {
    const float wanted = text->GetWantedWidth(), share = std::max(1.f, room / left--);
    text->SetWidest(wanted > share ? share : INFINITY);
    room -= std::min(wanted, share);
  }
}

void UiGroup::ArrangeLine(bool isRow) {
  // Before measuring, since a new limit can change the size of the texts.
  if (isRow) ShareWidth(isAsWideAsContent_ ? widest_ : GetSize().x);
  float length = -gap_, breadth = 0;
  int count = 0;
  for (const auto& part : parts_) {
    if (!part->IsShown()) continue;
    const Vec2 size = part->GetSize();
    length += gap_ + (isRow ? size.x : size.y);
    breadth = std::max(breadth, isRow ? size.y : size.x);
    ++count;
  }
  if (length < 0) length = 0;
  length_ = length;
  if (isAsWideAsContent_)
    SetSize(isRow ? Vec2{length, std::max(breadth, GetSize().y)} : Vec2{breadth, GetSize().y});
  if (isAsHighAsContent_) SetHeight(length);
  // Read again, because the lines above may have changed it.
  const Vec2 room = GetSize();
  const float align = align_ / 2.f, valign = valign_ / 2.f;
  float at = isRow ? (room.x - length) * align : (room.y - length) * valign, gap = gap_;
  // Shares the rest among the gaps: three parts of 50 with a gap of 10 in 300 leave 130, so each
  // gap becomes 75. A single part has no gap to widen.
  if (layout_ == Layout::Spread && count > 1) gap += (room.x - length) / static_cast<float>(count - 1);
  for (const auto& part : parts_) {
    if (!part->IsShown()) continue;
    const Vec2 size = part->GetSize();
    part->SetCorner(isRow ? Vec2{at, (room.y - size.y) * valign} : Vec2{(room.x - size.x) * align, at});
    at += gap + (isRow ? size.x : size.y);
  }
}

void UiGroup::ArrangeGrid() {
  int index = 0;
  Vec2 end;
  for (const auto& part : parts_) {
    if (!part->IsShown()) continue;
    const Vec2 size = part->GetSize();
    // Reckons with the part's own size as the cell, so parts line up if they are equally large.
    // With 3 columns, size 50 and gap 10, index 4 goes to 60, 60.
    const Vec2 corner = {index % columns_ * (size.x + gap_), index / columns_ * (size.y + gap_)};
    part->SetCorner(corner);
    end = {std::max(end.x, corner.x + size.x), corner.y + size.y};
    ++index;
  }
  if (isAsWideAsContent_) SetSize(end);
}

}  // namespace velomir
