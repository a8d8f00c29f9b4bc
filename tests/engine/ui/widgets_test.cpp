#include "engine/draw/device.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "engine/ui/services.h"
#include "ui_test.h"

namespace velomir {
namespace {

TEST_F(UiTest, PartsThatAreAsWideAsTheirTextMoveTheOthers) {
  Write("test/badge", R"(
    <component width="34" height="34" fit="10">
      <box name="back" width="34" height="34" pin="fill"/>
      <text name="label" x="17" y="17" align="centre" style="badge" pin="centre"/>
    </component>)");
  auto& badge = Open("test/badge");
  badge.SetText("3");
  EXPECT_EQ(badge.GetSize().x, 34);
  badge.SetText("1,250");
  const UiObject& label = *badge.FindPart("label");
  EXPECT_EQ(badge.GetSize().x, label.GetSize().x + 20);
  EXPECT_EQ(badge.FindPart("back")->GetSize().x, badge.GetSize().x);
  EXPECT_NEAR(label.GetBounds().x, 10, 0.01f);

  Write("test/line", R"(
    <component width="300" height="50">
      <group name="row" x="150" layout="row" gap="10" align="centre">
        <box name="icon" width="40" height="40"/><box width="60" height="20"/>
      </group>
    </component>)");
  auto& line = Open("test/line");
  EXPECT_EQ(line.FindPart("row")->GetBounds(), (Rect{95, 0, 110, 40}));
  line.FindPart("icon")->SetVisible(false);
  EXPECT_EQ(line.FindPart("row")->GetBounds().x, 120);
}

struct Web : Tracked {
  void Load(UiLoader& loader, const std::string& url) { asked = url, asker = &loader; }
  std::string asked;
  Ref<UiLoader> asker;
};

TEST_F(UiTest, ANameThatIsTooLongStaysInItsRoom) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  ASSERT_TRUE(Display::Open("test", {720, 1280})) << Display::GetError();
  Write("test/name", R"(<component>
      <text x="100" y="100" width="200">Konstantina Papadopoulou</text>
      <text x="400" y="100" width="200" align="right">Konstantina Papadopoulou</text>
    </component>)");
  Open("test/name");
  stage->Fit();
  Painter painter;
  painter.Begin(Color::Rgb(0xffffff));
  stage->Draw(painter);
  painter.End();
  const auto isWritten = [](int x, int width) {
    std::vector<std::uint8_t> pixels(width * 60 * 3);
    Device::Get().gpu->Read({x, 70, width, 60}, pixels.data(), width * 3);
    return std::ranges::any_of(pixels, [](int shade) { return shade < 200; });
  };
  EXPECT_TRUE(isWritten(290, 10));
  EXPECT_FALSE(isWritten(301, 98));
  EXPECT_TRUE(isWritten(400, 10));
  EXPECT_FALSE(isWritten(601, 98));
  unsetenv("SDL_VIDEODRIVER");
}

TEST_F(UiTest, LoadersShowItemsPicturesAndOnlyTheLatestFromTheWeb) {
  Write("test/coin", R"(<component width="50" height="100"><box width="50" height="100"/></component>)");
  Write("test/head", R"(<component><loader name="head" width="100" height="100"/></component>)");
  auto& head = *static_cast<UiLoader*>(Open("test/head").FindPart("head"));
  EXPECT_FALSE(head.IsShown());
  head.SetUrl("ui://test/coin");
  EXPECT_TRUE(head.IsShown());
  EXPECT_EQ(head.GetItem()->GetDisplayRect(), (Rect{25, 0, 50, 100}));

  Web web;
  UiServices::Get().loadPicture = {&web, &Web::Load};
  const std::uint32_t pixel = 0;
  const Picture picture = Pictures::FromPixels(1, 1, &pixel, "web");
  head.SetUrl("https://a.example/anna.png");
  EXPECT_EQ(web.asked, "https://a.example/anna.png");
  head.SetUrl("https://a.example/berta.png");
  web.asker->SetPictureOf("https://a.example/anna.png", picture);
  EXPECT_FALSE(head.IsShown());
  web.asker->SetPictureOf("https://a.example/berta.png", picture);
  EXPECT_TRUE(head.IsShown());
  head.SetUrl("https://a.example/carla.png");
  head.SetPicture(picture);
  web.asker->SetPictureOf("https://a.example/carla.png", Picture{});
  EXPECT_TRUE(head.IsShown()) << "what was there stays";
  web.asked.clear();
  head.SetUrl("https://a.example/carla.png");
  EXPECT_EQ(web.asked, "https://a.example/carla.png") << "and the page asks again";
}

TEST_F(UiTest, BarsAndSlidersFollowTheirValue) {
  Write("test/bars", R"(
    <component>
      <progress name="goal" width="200" height="20">
        <box name="bar" width="200" height="20"/><box name="star" width="9" height="9" show="full"/>
      </progress>
      <slider name="volume" y="100" width="240" height="40" max="1">
        <box name="bar" width="240" height="40"/><box name="grip" width="40" height="40"/>
      </slider>
    </component>)");
  auto& bars = Open("test/bars");
  auto& goal = *static_cast<UiProgress*>(bars.FindPart("goal"));
  const auto width = [&] { return goal.FindPart("bar")->GetSize().x; };
  EXPECT_EQ(width(), 0);
  goal.SetValue(1);  // its round ends need their room
  EXPECT_EQ(width(), 20);
  goal.TweenValue(100, 0.5f);
  Pass(0.2f);
  EXPECT_GT(width(), 40);
  EXPECT_FALSE(goal.FindPart("star")->IsShown());
  Pass(0.5f);
  EXPECT_EQ(width(), 200);
  EXPECT_TRUE(goal.FindPart("star")->IsShown());

  auto& volume = *static_cast<UiSlider*>(bars.FindPart("volume"));
  auto& pointer = PointerSystem::Get();
  pointer.Press(0, {120, 120});
  EXPECT_EQ(volume.GetValue(), 0.5f);
  pointer.Move(0, {170, 150});
  EXPECT_EQ(volume.GetValue(), 0.75f);
  EXPECT_EQ(volume.FindPart("grip")->GetPosition().x, 150);
  pointer.Move(0, {700, 150});
  pointer.Release(0, {700, 150});
  EXPECT_EQ(volume.GetValue(), 1);
}

TEST_F(UiTest, AComboShowsTheChosenOfItsChoices) {
  Write("test/choice", R"(<component width="200" height="40"><text name="label"/></component>)");
  Write("test/country", R"(
    <component><combo name="country" width="200" height="40">
      <text name="label"/>
      <list name="choices" y="40" width="200" height="120" item="choice" show="open"/>
    </combo></component>)");
  auto& combo = *static_cast<UiCombo*>(Open("test/country").FindPart("country"));
  combo.SetChoices({"Austria", "Belgium", "Brazil"});
  EXPECT_EQ(combo.GetText(), "Austria");
  Click({20, 100});  // still closed
  EXPECT_EQ(combo.GetSelected(), 0);
  Click({20, 20});
  Click({20, 100});
  EXPECT_EQ(combo.GetText(), "Belgium");
  EXPECT_FALSE(combo.FindPart("choices")->IsShown());
}

TEST_F(UiTest, AnEffectOfTheSceneGoesWithTheGraphThatShowsIt) {
  Write("test/rain", R"(<component><graph name="holder" width="100" height="100"/></component>)");
  auto& rain = Open("test/rain");
  const Ref<SceneObject> effect = SceneObject::Create("eff_diamondRain");
  static_cast<UiGraph*>(rain.FindPart("holder"))->SetNative(effect.Get());
  rain.Dispose();
  Pass(0.1f);
  World::Get().DestroyDoomed();
  EXPECT_FALSE(effect);
}

// The blocks that texts are drawn from: what players see of them.
struct Seen {
  float size;
  std::string text;
};
Seen Look(const UiGroup& holder, const char* name) {
  const TextBlock& block = dynamic_cast<UiText&>(*holder.FindPart(name)).GetBlock();
  return {block.GetStyle().size, block.GetText()};
}

TEST_F(UiTest, TextsShrinkAsLongAsTheyCanBeReadAndThenEnd) {
  Write("test/row", R"(
    <component width="600" height="300">
      <text name="line" width="200" style="title"/>
      <text name="lines" y="100" width="200" height="52" wrap="true"/>
    </component>)");
  auto& row = Open("test/row");
  auto& line = dynamic_cast<UiText&>(*row.FindPart("line"));
  line.SetText("Anna");
  EXPECT_EQ(Look(row, "line").size, 46);
  line.SetText("Anna of the lake");
  EXPECT_LT(Look(row, "line").size, 46);
  EXPECT_EQ(Look(row, "line").text, "Anna of the lake");
  line.SetText("漢字漢字漢字漢字漢字漢字漢字漢字漢字漢字");
  EXPECT_EQ(Look(row, "line").size, 20);
  EXPECT_TRUE(Look(row, "line").text.ends_with("字…") || Look(row, "line").text.ends_with("漢…"));
  EXPECT_EQ(line.GetText(), "漢字漢字漢字漢字漢字漢字漢字漢字漢字漢字") << "what it says stays whole";
  line.SetText("Anna");
  EXPECT_EQ(Look(row, "line").size, 46);

  auto& lines = dynamic_cast<UiText&>(*row.FindPart("lines"));
  lines.SetText("One line and a second one below it, and many more words that nobody has room for.");
  EXPECT_EQ(Look(row, "lines").size, 20);
  EXPECT_LE(lines.GetBlock().GetTextSize().y, 52.5f);
  lines.SetHeight(400);
  EXPECT_EQ(Look(row, "lines").size, 26);
}

TEST_F(UiTest, ALongNameGivesWayToTheFigureBesideIt) {
  Write("test/row", R"(
    <component width="400" height="60">
      <group layout="spread" gap="10" width="400" height="60">
        <text name="name" text="Anna"/>
        <text name="figure" text="8,420" style="button"/>
      </group>
    </component>)");
  auto& row = Open("test/row");
  auto& name = dynamic_cast<UiText&>(*row.FindPart("name"));
  const UiObject& figure = *row.FindPart("figure");
  const float width = figure.GetSize().x;
  name.SetText("WWWWWWWWWWWWWWWWWWWW");
  EXPECT_EQ(figure.GetSize().x, width);
  EXPECT_NEAR(figure.GetBounds().Right(), 400, 0.1f);
  EXPECT_LE(name.GetBounds().Right(), figure.GetBounds().x - 9);
  EXPECT_GT(name.GetBounds().Right(), figure.GetBounds().x - 40) << "it takes what is left";
  name.SetText("Anna");
  EXPECT_EQ(Look(row, "name").size, 26);
}

TEST_F(UiTest, PaperIsAsHighAsWhatItsListHolds) {
  Write("test/row", R"(
    <component width="500" height="100"><group layout="row" x="0" width="500"><text name="label"/></group></component>)");
  Write("test/dialog", R"(
    <component>
      <group hug="middle">
        <box name="paper" x="100" y="200" width="520" height="800" pin="tall"/>
        <text name="title" x="110" y="220" text="Tasks"/>
        <list name="rows" item="row" x="110" y="300" width="500" height="600" pin="tall"/>
        <box name="ok" x="300" y="920" width="100" height="60" pin="bottom"/>
      </group>
    </component>)");
  auto& dialog = Open("test/dialog");
  auto& rows = dynamic_cast<UiList&>(*dialog.FindPart("rows"));
  const auto expect = [&](float top, float height) {
    EXPECT_EQ(dialog.FindPart("paper")->GetDisplayRect(), (Rect{100, top, 520, height}));
    EXPECT_EQ(dialog.FindPart("ok")->GetDisplayRect().Bottom(), top + height - 20);
    EXPECT_EQ(rows.GetDisplayRect().y, top + 100);
  };
  const auto tellCount = [&](int, UiComponent& row) { row.SetText(std::to_string(rows.GetCount())); };
  rows.SetRenderer(UiList::Renderer{&rows, tellCount});
  rows.SetCount(2);
  expect(400, 400);
  rows.SetCount(0);
  rows.SetCount(20);
  expect(220, 760);  // a row that is cut says that there are more
  EXPECT_TRUE(rows.GetRow(5)) << "the room that it has got is used";
  dialog.SetSize({720, 1600});  // a taller display
  expect(230, 1060);
  rows.SetCount(2);
  expect(560, 400);
  Time::Get().Advance(1);
  rows.SetCount(1);
  expect(560, 300);  // what can be touched stays
  rows.SetCount(20);
  expect(560, 760);  // and a longer list scrolls
}

TEST_F(UiTest, PaperFollowsWhatItsColumnShows) {
  Write("test/page", R"(
    <component>
      <controller name="state" pages="missing enough"/>
      <group hug="top">
        <box name="paper" x="12" y="200" width="696" height="1000" pin="tall"/>
        <group x="0" y="0" width="720" height="1200" pin="tall">
          <group layout="column" gap="10" x="44" y="220" width="632" height="900" pin="tall">
            <box width="632" height="300"/>
            <box width="632" height="90" show="missing"/>
          </group>
        </group>
        <box name="ok" x="300" y="1120" width="100" height="60" pin="bottom"/>
      </group>
    </component>)");
  auto& page = Open("test/page");
  EXPECT_EQ(page.FindPart("paper")->GetSize().y, 500);
  EXPECT_EQ(page.FindPart("ok")->GetBounds().Bottom(), 680);
  page.FindController("state")->Select("enough");
  EXPECT_EQ(page.FindPart("paper")->GetSize().y, 400);
  page.SetSize({720, 1600});
  EXPECT_EQ(page.FindPart("paper")->GetSize().y, 400);
}

TEST_F(UiTest, PaperFollowsTheTextOfItsPage) {
  Write("test/question", R"(
    <component>
      <controller name="state" pages="long short"/>
      <group hug="middle">
        <box name="paper" x="40" y="200" width="640" height="800" pin="tall"/>
        <group layout="column" x="92" y="300" width="200" height="600" pin="tall">
          <text name="text" width="200" wrap="true">Yes?
            <on page="long" text="This is longer and takes some lines"/>
          </text>
        </group>
      </group>
    </component>)");
  auto& question = Open("test/question");
  const float height = question.FindPart("paper")->GetSize().y;
  EXPECT_LT(height, 400);
  question.FindController("state")->Select("short");
  EXPECT_LT(question.FindPart("paper")->GetSize().y, height - 20);
}

}  // namespace
}  // namespace velomir
