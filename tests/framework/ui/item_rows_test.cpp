#include "framework/ui/item_rows.h"

#include <gtest/gtest.h>

#include "engine/ui/items.h"
#include "screens/all.h"
#include "screens/common.h"

namespace velomir {
namespace {

struct ClaimView : ItemView<GoalRowCom> {
  void AddListeners() override { component->btn_claim->onClick.Add({this, &ClaimView::Claim}); }
  void Refresh() override { component->SetText(data.Or<std::string>("")); }
  void Claim() { claimed += data.Or<std::string>(""); }
  static inline std::string claimed;
};

TEST(ItemRows, ClaimOnceHoweverOftenTheyAreShown) {
  BindAllItems();
  UiList list;
  list.SetItem("ui://common/row");
  list.SetSize({576, 400});
  ItemRows<ClaimView> rows;
  for (int i = 0; i < 10; ++i) rows.Show(list, std::vector<std::string>{"a", "b", "c"});
  rows.Show(list, std::vector<std::string>{"x", "y"});
  auto& row = dynamic_cast<GoalRowCom&>(*list.GetRow(1));
  row.btn_claim->onClick(*row.btn_claim);
  EXPECT_EQ(ClaimView::claimed, "y");
}

}  // namespace
}  // namespace velomir
