#pragma once

#include <vector>

#include "engine/ui/list.h"
#include "framework/core/compatable_values.h"
#include "framework/ui/item_view.h"

namespace velomir {

// The rows of a list. Each row object keeps one view, which binds its buttons once and gets the records that
// it shows one after the other:
//   ItemRows<RankItem> rows_;
//   rows_.Show(*Com().list_rank, ranking);
template<class View>
class ItemRows : public Tracked {
 public:
  using Row = typename View::Row;

  template<class Record>
  void Show(UiList& list, const std::vector<Record>& records) {
    records_.assign(records.begin(), records.end());
    list.SetRenderer(this, &ItemRows::Fill);
    list.SetCount(static_cast<int>(records_.size()));
  }

 private:
  void Fill(int index, Row& row) { views_.Get(row).SetData(records_[index]); }

  std::vector<Payload> records_;
  CompatableValues<Row, View> views_{[](Row& row) { return MakeItemView<View>(&row); }};
};

}  // namespace velomir
