#include "framework/core/compatable_values.h"

#include <gtest/gtest.h>

#include "engine/base/event.h"

namespace velomir {
namespace {

struct Row : Tracked {
  Event<> onClick;
};

// Binds once, as the views of a list's rows do.
struct View : Tracked {
  explicit View(Row& row) { row.onClick.Add({this, &View::OnClick}); }
  void OnClick() {
    ++clicks;
    if (onClicked) onClicked();
    ++clicks;  // still there, whatever the click has ended
  }
  std::function<void()> onClicked;
  int clicks = 0;
};

struct CompatableValuesTest : testing::Test {
  Event<> news;
  int heard = 0;
  CompatableValues<Row, View> views{[this](Row& row) {
    Owned<View> view(new View(row));
    news.Add({view.get(), [this] { ++heard; }});
    return view;
  }};
};

TEST_F(CompatableValuesTest, MakesOneViewForEachRow) {
  Row first, second;
  for (int refresh = 0; refresh < 10; ++refresh) views.Get(first), views.Get(second);
  first.onClick();
  EXPECT_EQ(views.Get(first).clicks, 2);
  EXPECT_EQ(views.Get(second).clicks, 0);
}

TEST_F(CompatableValuesTest, DropsTheViewAtOnceWhenItsRowIsGone) {
  Owned<Row> row(new Row);
  Row other;
  View& view = views.Get(*row);
  views.Get(other);
  // The click closes the screen that the row stands on.
  view.onClicked = [&row] { Disposed::Add(std::move(row)); };
  row->onClick();
  EXPECT_EQ(view.clicks, 2);
  news();
  EXPECT_EQ(heard, 1);
  EXPECT_EQ(views.GetCompatable().size(), 1);
  Disposed::Free();
}

}  // namespace
}  // namespace velomir
