#pragma once

#include <map>

#include "engine/ui/component.h"
#include "engine/ui/scroll.h"

namespace velomir {

// Rows of one item, filled by code. Only those in view are there; a row that leaves it is used again for
// another index, so whoever fills a row sets everything in it:
//   ui->list_rank->SetRenderer(this, &RankingUI::ShowRow);  // void ShowRow(int index, RankItemCom& row)
//   ui->list_rank->SetCount(ranking.size());
// Rows that are written in the design just stand there.
class UiList : public UiScroll {
 public:
  using Renderer = Callback<int, UiComponent&>;

  UiList();

  void SetRenderer(Renderer renderer) { renderer_ = std::move(renderer); }
  template<class T, class Owner, class Row>
  void SetRenderer(T* owner, void (Owner::*method)(int, Row&)) {
    SetRenderer(Renderer(owner, [owner, method](int index, UiComponent& row) {
      if (auto* typed = dynamic_cast<Row*>(&row)) return (owner->*method)(index, *typed);
      LogWrongRow(row, typeid(Row));
    }));
  }
  // The item that rows are made of, if not the designed one.
  void SetItem(std::string_view address);
  const std::string& GetItem() const { return item_; }

  // Fills all rows in view anew.
  void SetCount(int count);
  int GetCount() const { return count_; }
  void Refresh() { SetCount(count_); }

  // None when it isn't in view.
  UiComponent* GetRow(int index) const;
  int GetIndexOf(const UiObject& row) const;  // -1 for none of its rows
  int GetFirstInView() const;
  void ScrollToRow(int index, float time = 0.3f);
  // Makes the list as long as its rows, up to a limit.
  void ResizeToRows(float longest = 1e9f);

  Event<int> onRowClick;

  Vec2 GetContentSize() const override;
  bool Set(Property property, const PropertyValue& value) override;
  bool OnPointer(PointerEvent& event) override;

 protected:
  void OnScrolled() override { ShowRows(); }
  void OnPartResized(UiObject& part) override;
  void Arrange() override;
  std::optional<float> GetMissingHeight(float spare) const override;
  Vec2 Settle(Vec2 offset) const override;

 private:
  static void LogWrongRow(const UiComponent& row, const std::type_info& wanted);
  bool IsAcross() const { return way_ == Way::Across; }
  float LengthOf(Vec2 size) const { return IsAcross() ? size.x : size.y; }
  int CountLines() const { return (count_ + columns_ - 1) / columns_; }
  float GetStart(int line) const;
  int FindLine(float at) const;
  float EndWithinRow(float room) const;

  void ShowRows();
  void ShowLine(int line, float at);
  void HideRows(int firstLine, int lastLine);
  UiComponent& TakeRow(int index);
  void FillRow(int index, UiComponent& row);

  std::string item_;
  Renderer renderer_;
  int count_ = -1;  // none while the rows are those of the design
  bool isSnapping_ = false;
  bool isShowing_ = false;
  Vec2 rowSize_;
  std::vector<float> lengths_;  // of each line, as far as it has been seen
  float toldLength_ = -1;       // of all of them, as what holds the list knows it
  std::map<int, UiComponent*> rows_;
  std::vector<Owned<UiObject>> spare_;
};

}  // namespace velomir
