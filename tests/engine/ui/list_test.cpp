#include "ui_test.h"

namespace velomir {
namespace {

struct Ranking : Tracked {
  void ShowRow(int index, UiComponent& row) {
    row.SetText(name + " " + std::to_string(index));
    if (index == tallRow) row.SetHeight(200);
    ++filled;
  }
  void OnRow(int index) { clicked = index; }
  void OnEnd() { ++ended; }
  std::string name = "Player";
  int filled = 0, tallRow = -1, clicked = -1, ended = 0;
};

struct UiListTest : UiTest {
  UiListTest() {
    Write("test/row", R"(
      <component width="300" height="90"><text name="label"/><button width="50" height="50"/></component>)");
    Write("test/ranking", R"(
      <component><list name="rows" width="300" height="500" gap="10" item="ui://test/row"/></component>)");
  }
  UiList& OpenList() {
    auto& list = *static_cast<UiList*>(Open("test/ranking").FindPart("rows"));
    list.SetRenderer({&ranking, &Ranking::ShowRow});
    return list;
  }
  static std::string TextOf(UiList& list, int index) {
    return list.GetRow(index) ? list.GetRow(index)->GetText() : "none";
  }
  Ranking ranking;
};

TEST_F(UiListTest, OnlyRowsInViewAreThereAndTheyAreUsedAgain) {
  UiList& list = OpenList();
  list.SetCount(1000);
  EXPECT_EQ(list.GetPartCount(), 5);
  EXPECT_EQ(ranking.filled, 5);
  EXPECT_EQ(list.GetContentSize().y, 1000 * 100 - 10);
  UiComponent* const first = list.GetRow(0);
  list.SetOffset({0, 40150});
  EXPECT_EQ(list.GetPartCount(), 6);
  EXPECT_EQ(TextOf(list, 401), "Player 401");
  EXPECT_EQ(TextOf(list, 407), "none");
  EXPECT_EQ(list.GetFirstInView(), 401);
  EXPECT_NE(list.GetIndexOf(*first), 0);
  // Fewer rows than before: it can't stay scrolled beyond them.
  list.SetCount(3);
  EXPECT_EQ(list.GetOffset().y, 0);
  EXPECT_EQ(TextOf(list, 2), "Player 2");
  EXPECT_EQ(list.GetPartCount(), 3);
}

TEST_F(UiListTest, ShowsNewTextsInAsManyRows) {
  UiList& list = OpenList();
  list.SetCount(3);
  ranking.name = "Winner";
  list.SetCount(3);
  EXPECT_EQ(TextOf(list, 2), "Winner 2");
  ranking.name = "Loser";
  list.Refresh();
  EXPECT_EQ(TextOf(list, 0), "Loser 0");
  EXPECT_EQ(list.GetPartCount(), 3);
}

TEST_F(UiListTest, RowsMayHaveLengthsOfTheirOwn) {
  UiList& list = OpenList();
  ranking.tallRow = 1;
  list.SetCount(4);
  EXPECT_EQ(list.GetRow(2)->GetPosition().y, 310);
  list.GetRow(1)->SetHeight(90);
  EXPECT_EQ(list.GetRow(2)->GetPosition().y, 200);
  list.ResizeToRows();
  EXPECT_EQ(list.GetSize().y, 390);
}

TEST_F(UiListTest, RowsStayInPlaceWhenTheyAreFilledAnew) {
  UiList& list = OpenList();
  ranking.tallRow = 1;
  list.SetCount(20);
  list.SetOffset({0, 400});
  list.Refresh();
  EXPECT_EQ(list.GetRow(4)->GetPosition().y, 510) << "the long one isn't in view";
}

TEST_F(UiListTest, ADragScrollsAndDoesNotClick) {
  UiList& list = OpenList();
  list.onRowClick.Add({&ranking, &Ranking::OnRow});
  list.onScrollEnd.Add({&ranking, &Ranking::OnEnd});
  list.SetCount(50);
  Click({200, 130});
  EXPECT_EQ(ranking.clicked, 1);
  auto& pointer = PointerSystem::Get();
  pointer.Press(0, {20, 420});  // on a button in a row
  for (float y = 400; y >= 200; y -= 20) {
    Pass(0.05f);
    pointer.Move(0, {20, y});
  }
  pointer.Release(0, {20, 200});
  EXPECT_EQ(list.GetOffset().y, 220);
  EXPECT_EQ(ranking.ended, 0);
  Pass(0.1f);
  list.Refresh();  // as an open screen does once a second
  Pass(1);
  EXPECT_GT(list.GetOffset().y, 250);
  EXPECT_EQ(ranking.ended, 1);
  EXPECT_EQ(ranking.clicked, 1);
}

TEST_F(UiListTest, PagesSnapIntoPlace) {
  Write("test/rules", R"(
    <component>
      <list name="pages" width="300" height="90" scroll="across" snap="true">
        <use item="row"/><use item="row"/><use item="row"/>
      </list>
    </component>)");
  auto& pages = *static_cast<UiList*>(Open("test/rules").FindPart("pages"));
  const auto swipe = [this](float from, float to, float rest) {
    auto& pointer = PointerSystem::Get();
    pointer.Press(0, {from, 50});
    pointer.Move(0, {to, 50});
    Pass(rest);
    pointer.Release(0, {to, 50});
    Pass(1);
  };
  swipe(250, 60, 0.2f);
  EXPECT_EQ(pages.GetOffset().x, 300);
  EXPECT_EQ(pages.GetFirstInView(), 1);
  swipe(60, 250, 0.2f);
  swipe(250, 60, 0);
  EXPECT_EQ(pages.GetFirstInView(), 1) << "a flick has turned two pages";
}

TEST_F(UiTest, InputsTakeTheKeysWhileTheyHaveTheFocus) {
  Write("test/code", R"(
    <component><input name="code" x="10" y="10" width="200" height="60" limit="6" hint="Code"/></component>)");
  auto& input = *static_cast<UiInput*>(Open("test/code").FindPart("code"));
  const auto type = [](const std::string& text) {
    return UiInput::TakeEvent({.type = DisplayEvent::Type::Text, .text = text});
  };
  const auto press = [](Key key) {
    return UiInput::TakeEvent({.type = DisplayEvent::Type::KeyDown, .key = key});
  };
  EXPECT_FALSE(type("lost"));
  Click({3, 30});  // on its frame
  type("añb");
  press(Key::Left);
  press(Key::Backspace);
  type("12345");
  EXPECT_EQ(input.GetText(), "a1234b");
  press(Key::Copy);
  press(Key::SelectAll);
  type("x");
  press(Key::Paste);
  EXPECT_EQ(input.GetText(), "xa1234");
  UiInput::TakeEvent({.type = DisplayEvent::Type::PointerDown, .position = {500, 500}});
  EXPECT_FALSE(type("lost"));
}

}  // namespace
}  // namespace velomir
