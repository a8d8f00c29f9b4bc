/*
 * Shows rows in one of two ways. While count_ is negative the rows are the parts written in the
 * design; SetCount switches to rows made from item_, of which only those in view exist. ShowRows
 * then finds the first line at the offset, takes rows from spare_ or makes them, has renderer_
 * fill them and puts those out of view back into spare_. A line is columns_ rows side by side, and
 * lengths_ holds its length, a guess from rowSize_ until ShowLine has measured it.
 */
#include "engine/ui/list.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/ui/items.h"

namespace velomir {

void UiList::LogWrongRow(const UiComponent& row, const std::type_info& wanted) {
  LogUtil::LogError("{}: a row of the list is no {}", row.GetAddress(), TypeName(wanted));
}

UiList::UiList() {
  // Goes through Set below, which gives designed rows their layout along with the way of
  // scrolling.
  Set(Property::Scroll, 0.f);
  // One that code makes keeps the size that it is given.
  Set(Property::Width, 0.f);
  Set(Property::Height, 0.f);
}

void UiList::SetItem(std::string_view address) {
  if (address == item_) return;
  item_ = address;
  // The range is empty, so all rows go to spare_, which is then cleared because they are built
  // from the old item. The empty rowSize_ makes the next SetCount measure a new one.
  HideRows(0, -1);
  spare_.clear();
  rowSize_ = {};
  lengths_.clear();
}

void UiList::SetCount(int count) {
  const Vec2 farthest = GetFarthest();
  // The first count ends the use of the design's own rows.
  if (count_ < 0) DisposeParts();
  count_ = std::max(0, count);
  HideRows(0, CountLines() - 1);
  if (count_ > 0 && rowSize_ == Vec2{}) {
    // One row is made to learn its size and then waits in spare_ for its first use.
    spare_.push_back(UiItems::Create(item_));
    rowSize_ = spare_.back()->GetSize();
  }
  // Only lines that are new get the guess; measured ones keep their length.
  lengths_.resize(CountLines(), LengthOf(rowSize_));
  // Goes through a copy, since filling a row can resize it and so lead to ShowRows, which changes
  // rows_.
  for (const auto& [index, row] : std::map(rows_)) {
    if (index < count_) FillRow(index, *row);
  }
  ShowRows();
  // A finger or its momentum may be moving it just now.
  const Vec2 left = GetFarthest();
  if (left.x < farthest.x || left.y < farthest.y) SetOffset(GetOffset());
}

// With a count, a row out of view has no component, so null is a normal answer.
UiComponent* UiList::GetRow(int index) const {
  if (count_ < 0) return index < GetPartCount() ? dynamic_cast<UiComponent*>(&GetPart(index)) : nullptr;
  const auto found = rows_.find(index);
  return found == rows_.end() ? nullptr : found->second;
}

int UiList::GetIndexOf(const UiObject& row) const {
  if (count_ < 0) return row.GetParent() == this ? row.GetIndex() : -1;
  for (const auto& [index, one] : rows_) {
    if (one == &row) return index;
  }
  return -1;
}

float UiList::GetStart(int line) const {
  float start = 0;
  for (int i = 0; i < line && i < static_cast<int>(lengths_.size()); ++i) start += lengths_[i] + gap_;
  return start;
}

int UiList::FindLine(float at) const {
  float end = 0;
  for (int line = 0; line < static_cast<int>(lengths_.size()); ++line) {
    end += lengths_[line] + gap_;
    if (end > at) return line;
  }
  return std::max(0, static_cast<int>(lengths_.size()) - 1);
}

int UiList::GetFirstInView() const {
  // One that has almost left counts no more.
  return FindLine(LengthOf(GetOffset()) + LengthOf(rowSize_) * 0.25f) * columns_;
}

void UiList::ScrollToRow(int index, float time) {
  const float start = GetStart(index / columns_);
  ScrollTo(IsAcross() ? Vec2{start, 0} : Vec2{0, start}, time);
}

void UiList::ResizeToRows(float longest) {
  const Vec2 content = GetContentSize();
  if (IsAcross()) {
    SetWidth(std::min(content.x, longest));
  } else {
    SetHeight(std::min(content.y, longest));
  }
}

Vec2 UiList::GetContentSize() const {
  if (count_ < 0) return UiScroll::GetContentSize();
  // GetStart adds a gap after the last line too, which is taken off; an empty list would otherwise
  // come out negative.
  const float length = std::max(0.f, GetStart(CountLines()) - gap_);
  return IsAcross() ? Vec2{length, GetSize().y} : Vec2{GetSize().x, length};
}

// Without rows it leaves room for saying so.
std::optional<float> UiList::GetMissingHeight(float spare) const {
  constexpr float kEmpty = 240;
  if (way_ != Way::Down || (count_ < 0 && parts_.empty())) return std::nullopt;
  const float room = GetSize().y + spare, length = GetContentSize().y;
  const float wanted = count_ == 0 || !IsShown() ? kEmpty : length > room ? EndWithinRow(room) : length;
  // The difference to the present height, so it is below zero when the list should shrink.
  return wanted - GetSize().y;
}

// A row that is cut about its middle says that there is more to scroll to.
float UiList::EndWithinRow(float room) const {
  // With rows of 100, a gap of 10 and room for 260, the third row is cut at 40 and the end stays
  // 260. With room for 240 too little of it would show, so the end goes back to 170, where the
  // second is cut at 60.
  constexpr float kLeast = 0.3f, kMost = 0.6f;
  float start = 0, end = room;
  for (const float length : lengths_) {
    if (start + length * kLeast > room) break;
    end = std::min(room, start + length * kMost);
    start += length + gap_;
  }
  return end;
}

Vec2 UiList::Settle(Vec2 offset) const {
  if (!isSnapping_ || lengths_.empty()) return offset;
  const int nearest = FindLine(LengthOf(offset) + lengths_[0] / 2);
  // However fast a flick is, it turns to the next page and no further.
  const int shown = FindLine(LengthOf(GetOffset()));
  const float start = GetStart(std::clamp(nearest, shown, shown + 1));
  return IsAcross() ? Vec2{start, 0} : Vec2{0, start};
}

// Lines are filled one after the other: what a row shows may make it longer.
void UiList::ShowRows() {
  // Filling a row can resize it and lead back here; the pass that is under way measures it anyway.
  if (count_ < 0 || isShowing_) return;
  isShowing_ = true;
  const float offset = LengthOf(GetOffset());
  const int first = FindLine(offset);
  int line = first;
  float at = GetStart(line);
  // What a row shows can also make the list longer.
  for (; line < CountLines() && at < offset + LengthOf(GetSize()); ++line) {
    ShowLine(line, at);
    // ShowLine has just measured the line, so the next one starts behind its real length.
    at += lengths_[line] + gap_;
  }
  HideRows(first, line - 1);
  isShowing_ = false;
  const float length = GetContentSize().y;
  // Stored before the holder is told, so a further pass that this sets off finds the same length
  // and ends.
  if (std::exchange(toldLength_, length) != length) TellHolder();
}

void UiList::ShowLine(int line, float at) {
  float length = 0;
  for (int index = line * columns_; index < std::min(count_, (line + 1) * columns_); ++index) {
    UiComponent& row = TakeRow(index);
    const float beside = (index % columns_) * ((IsAcross() ? rowSize_.y : rowSize_.x) + gap_);
    row.SetCorner(IsAcross() ? Vec2{at, beside} : Vec2{beside, at});
    length = std::max(length, LengthOf(row.GetSize()));
  }
  lengths_[line] = length;
}

UiComponent& UiList::TakeRow(int index) {
  if (UiComponent* row = GetRow(index)) return *row;
  Owned<UiObject> made;
  if (spare_.empty()) {
    made = UiItems::Create(item_);
  } else {
    made = std::move(spare_.back());
    spare_.pop_back();
  }
  auto& row = static_cast<UiComponent&>(Add(std::move(made)));
  // Entered before it is filled, so that GetRow and GetIndexOf already know it within the
  // renderer. The list of parts owns the row; this is a plain pointer.
  rows_[index] = &row;
  FillRow(index, row);
  return row;
}

// A row from spare_ still shows what it had for another index, so the renderer must set everything
// that differs between rows.
void UiList::FillRow(int index, UiComponent& row) {
  Guarded("A list's row", [&] { renderer_(index, row); });
}

void UiList::HideRows(int firstLine, int lastLine) {
  for (auto row = rows_.begin(); row != rows_.end();) {
    const int line = row->first / columns_;
    // The last condition matters within a line that stays: when 9 rows in 3 columns become 7, rows
    // 7 and 8 go though row 6 of their line remains.
    if (line >= firstLine && line <= lastLine && row->first < count_) {
      ++row;
      continue;
    }
    spare_.push_back(Remove(*row->second));
    row = rows_.erase(row);
  }
}

void UiList::Arrange() {
  // With a count, ShowLine has already placed the rows.
  if (count_ >= 0) return;
  UiScroll::Arrange();
  lengths_.clear();
  // Each designed row counts as a line, so that FindLine and Settle work for both kinds of list.
  for (const auto& part : parts_) lengths_.push_back(LengthOf(part->GetSize()));
  rowSize_ = parts_.empty() ? Vec2{} : parts_[0]->GetSize();
}

void UiList::OnPartResized(UiObject& part) {
  if (count_ < 0) return UiScroll::OnPartResized(part);
  // While ShowRows runs it reads the sizes itself, and a part that is no row gives -1 as well.
  const int index = isShowing_ ? -1 : GetIndexOf(part);
  if (index >= 0) ShowRows();
}

bool UiList::Set(Property property, const PropertyValue& value) {
  switch (property) {
    case Property::RowItem:
      SetItem(std::get<std::string>(value));
      return true;
    case Property::Snap:
      isSnapping_ = std::get<float>(value) != 0;
      return true;
    case Property::Scroll:
      // Rows that are written in the design stand below or beside each other too.
      UiScroll::Set(property, value);
      return UiScroll::Set(Property::Layout, static_cast<float>(IsAcross() ? Layout::Row : Layout::Column));
    default:
      break;
  }
  return UiScroll::Set(property, value);
}

bool UiList::OnPointer(PointerEvent& event) {
  if (event.type == PointerEventType::Click && !onRowClick.IsEmpty()) {
    const Vec2 point = GetInnerPlace().Inverse()(event.position);
    for (int i = 0; i < GetPartCount(); ++i) {
      const Rect bounds = GetPart(i).GetBounds();
      // Parts stand in the order in which they were added, which scrolling mixes up, so the place
      // among them has to be turned into the row's index.
      if (bounds.Contains(point)) return onRowClick(GetIndexOf(GetPart(i))), true;
    }
  }
  return UiScroll::OnPointer(event);
}

}  // namespace velomir
