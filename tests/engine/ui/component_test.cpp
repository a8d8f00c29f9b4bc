/*
 * Checks designed components from their markup to what a user would notice. A test writes a small
 * item with Write, builds it with Open, and then selects pages, clicks points or lets time go by
 * with Pass. An expected error is announced with ExpectError ahead of the call that causes it.
 * Player collects the callbacks, so a test can tell whether parts were heard and in which order.
 */
#include "ui_test.h"

namespace velomir {
namespace {

// OnClick keeps the names of the senders in the order of their clicks, so one string shows both
// who was clicked and when; OnDone just counts.
struct Player : Tracked {
  void OnClick(UiObject& sender) { clicked += sender.name + " "; }
  void OnDone() { ++done; }
  std::string clicked;
  int done = 0;
};

TEST_F(UiTest, PagesChangeWhatTheyNameAndGiveItBack) {
  Write("test/slot", R"(
    <component width="100" height="100">
      <controller name="kind" pages="rocket wand" selected="wand"/>
      <controller name="count" pages="none some"/>
      <text name="number" text="-" show="some" x="10">
        <on page="wand" x="30" color="poppy" style="badge" align="right"/>
      </text>
      <box name="back" width="100" height="100" color="sand"><on page="rocket some" alpha="0.5"/></box>
    </component>)");
  auto& slot = Open("test/slot");
  auto& number = *static_cast<UiText*>(slot.FindPart("number"));
  auto& kind = *slot.FindController("kind");
  // The controller count starts on its first page, none, and the text is shown only on some.
  EXPECT_FALSE(number.IsShown());
  slot.FindController("count")->Select("some");
  EXPECT_TRUE(number.IsShown());
  // The page wand was selected from the start, so its values already hold when the text appears.
  EXPECT_EQ(number.GetPosition().x, 30);
  EXPECT_EQ(number.GetColor(), Look::GetColor("poppy"));
  EXPECT_EQ(number.GetStyle().size, 20);
  // Pages of different controllers listed together must all be selected: some is on by now, but
  // without rocket the box stays opaque.
  EXPECT_EQ(slot.FindPart("back")->GetAlpha(), 1);

  kind.Select("rocket");
  EXPECT_EQ(number.GetPosition().x, 10);
  // The colour ink, the size 26 and the alignment Start aren't in the markup; they are what this
  // text has when no page says otherwise.
  EXPECT_EQ(number.GetColor(), Look::GetColor("ink"));
  EXPECT_EQ(number.GetStyle().size, 26);
  EXPECT_EQ(number.GetStyle().align, Align::Start);
  EXPECT_EQ(slot.FindPart("back")->GetAlpha(), 0.5f);

  // What code sets on a page stays when the page goes.
  kind.Select("wand");
  // 44 is neither the designed 10 nor the page's 30, so it shows that leaving the page doesn't
  // undo what code has set.
  number.SetX(44);
  kind.Select(0);
  EXPECT_EQ(number.GetPosition().x, 44);
}

TEST_F(UiTest, ControllersTellOnlyWhatIsMeantToBeHeard) {
  Write("test/tabs", R"(
    <component width="400" height="100">
      <controller name="tab" pages="gems props cards"/>
      <button name="second" width="100" height="100" selects="props"/>
      <button name="third" x="200" width="100" height="100" selects="cards"/>
    </component>)");
  auto& tabs = Open("test/tabs");
  auto& tab = *tabs.FindController("tab");
  Player player;
  tab.onChange.Add({&player, &Player::OnDone});
  // A silent selection changes the page and checks the matching button but calls no listener.
  tab.SelectSilently("cards");
  EXPECT_EQ(player.done, 0);
  EXPECT_TRUE(static_cast<UiButton*>(tabs.FindPart("third"))->IsChecked());
  // This point lies on the button second, whose selects attribute turns the page to props and so
  // unchecks third.
  Click({50, 50});
  EXPECT_EQ(tab.GetPageName(), "props");
  EXPECT_EQ(player.done, 1);
  EXPECT_FALSE(static_cast<UiButton*>(tabs.FindPart("third"))->IsChecked());
  // An unknown name falls back to page 0, while an index out of range is reported; with three
  // pages, 3 is the first such index.
  tab.Select("no such page");
  EXPECT_EQ(tab.GetPage(), 0);
  ExpectError("'tab' has no page 3");
  tab.Select(3);
}

TEST_F(UiTest, TouchesReachWhatIsInFrontAndItsParents) {
  Write("test/dialog", R"(
    <component>
      <box name="mask" width="720" height="1280" color="black 75%"/>
      <group name="content">
        <box name="panel" x="100" y="100" width="500" height="500" color="ivory"/>
        <text name="title" x="110" y="150" width="300" height="40" text="Title"/>
        <component name="slot" x="100" y="300" width="100" height="100">
          <box width="50" height="50" color="teal"/>
        </component>
        <button name="close" x="500" y="100" width="64" height="64"/>
        <button name="off" x="300" y="300" width="64" height="64" enabled="false"/>
        <button name="under" x="100" y="500" width="80" height="80"/>
        <button name="over" x="100" y="500" width="80" height="80" touch="through"><box width="80" height="80"/></button>
      </group>
    </component>)");
  auto& dialog = Open("test/dialog");
  Player player;
  // Panel, title and the picture in the slot get no handler, so a click on them can show up only
  // through a parent that has one.
  for (const char* name : {"mask", "slot", "close", "off", "under", "over"}) {
    dialog.FindPart(name)->onClick.Add({&player, &Player::OnClick});
  }
  Click({20, 20});    // beside the panel
  Click({120, 150});  // on the title: the panel keeps it from the mask
  Click({110, 310});  // on a picture of the slot
  Click({180, 380});  // on its empty part
  Click({510, 110});
  Click({310, 310});  // disabled
  EXPECT_EQ(player.clicked, "mask slot slot close ");
  player.clicked.clear();
  // A part with touch set to through lets the click also reach what lies beneath it, and the one
  // beneath is told first.
  Click({140, 540});
  EXPECT_EQ(player.clicked, "under over ");

  // A disabled stage drops a click that the close button would otherwise get.
  stage->isEnabled = false;
  Click({510, 110});
  EXPECT_EQ(player.clicked, "under over ");
}

TEST_F(UiTest, AButtonMayCloseItsOwnScreen) {
  Write("test/dialog", R"(<component><button name="close" width="100" height="100"/></component>)");
  struct Screen : Tracked {
    UiComponent* root;
    void Close() { root->Dispose(); }
  } screen;
  screen.root = &Open("test/dialog");
  // Held by a Ref, which turns empty when the button is destroyed within its own click; a plain
  // pointer couldn't tell.
  const Ref<UiObject> button = screen.root->FindPart("close");
  button->onClick.Add({&screen, &Screen::Close});
  Click({50, 50});
  EXPECT_FALSE(button);
  EXPECT_EQ(layer->GetPartCount(), 0);
  // Lets time go on after closing, so that anything still due for the destroyed button gets its
  // turn.
  Pass(0.2f);
}

TEST_F(UiTest, PartsKeepTheirPlaceOnTallerAndWiderDisplays) {
  Write("test/screen", R"(
    <component>
      <box name="back" width="720" height="1280" pin="fill"/>
      <box name="panel" x="40" y="400" width="640" height="300"/>
      <box name="bar" y="1168" width="720" height="112" pin="wide bottom"/>
      <group name="top" pin="top"><box name="pill" x="10" y="10" width="100" height="50"/></group>
      <transition name="fall"><step part="panel" y="0 400" time="1" ease="linear" label="land"/></transition>
    </component>)");
  // 1080 pixels for 720 units give a scale of 1.5, and 2400 / 1.5 makes 1600 units, 320 more than
  // designed.
  Display::SetSize({1080, 2400});  // 720 x 1600
  stage->Fit();
  auto& screen = Open("test/screen");
  screen.SetSize(layer->GetSize());
  const auto rect = [&](const char* name) { return screen.FindPart(name)->GetBounds(); };
  EXPECT_EQ(rect("back"), (Rect{0, 0, 720, 1600}));
  // An unpinned part moves by half of the extra height, 400 + 160, while the bar pinned to the
  // bottom moves by all of it, 1168 + 320.
  EXPECT_EQ(rect("panel"), (Rect{40, 560, 640, 300}));
  EXPECT_EQ(rect("bar"), (Rect{0, 1488, 720, 112}));
  EXPECT_EQ(screen.FindPart("pill")->ToDisplay({}), (Vec2{15, 15}));
  EXPECT_EQ(stage->FromDisplay({1080, 2400}), (Vec2{720, 1600}));

  // Designed values count from the designed place, those of code are meant as they are.
  screen.FindTransition("fall")->Play();
  // Play sets the first value at once: the designed 0 plus the shift of 160.
  EXPECT_EQ(rect("panel").y, 160);
  Pass(1.1f);
  EXPECT_EQ(rect("panel").y, 560);
  screen.FindTransition("fall")->SetValue("land", {0, 100});
  screen.FindTransition("fall")->Play();
  Pass(1.1f);
  EXPECT_EQ(rect("panel").y, 100);

  // A notch covers 45 pixels at the top: only the background reaches below it.
  Display::SetMargins(0, 45, 0, 0);
  UiComponent& clear = stage->Show(UiItems::Create("ui://test/screen"), *layer);
  // 45 pixels are 30 units. The pill moves from 15 to 60 pixels. The panel is centred in the 1570
  // units that are left, so 30 + (1570 - 1280) / 2 + 400 gives 575.
  EXPECT_EQ(clear.FindPart("pill")->ToDisplay({}), (Vec2{15, 60}));
  EXPECT_EQ(clear.FindPart("panel")->GetBounds().y, 575);
  EXPECT_EQ(clear.FindPart("bar")->GetBounds().y, 1488);
  EXPECT_EQ(clear.FindPart("back")->GetBounds().y, 0);

  // On a display wider in shape than the design the height sets the scale, here 1, and the extra
  // room goes into the width.
  Display::SetSize({1600, 1280});
  stage->Fit();
  EXPECT_EQ(stage->GetSize(), (Vec2{1600, 1280}));
}

TEST_F(UiTest, MovingBetweenParentsKeepsThePlaceOnTheDisplay) {
  Write("test/bar", R"(
    <component width="300" height="100">
      <group x="20" y="30" width="200" height="50"><box name="pill" x="5" y="5" width="50" height="20"/></group>
    </component>)");
  auto& bar = Open("test/bar");
  bar.SetPosition({100, 200});
  UiComponent& above = stage->AddLayer("System", 7);
  UiObject& pill = *bar.FindPart("pill");
  UiGroup& home = *pill.GetParent();
  pill.SetParent(above);
  // The offsets of both parents are added, 100 + 20 + 5 and 200 + 30 + 5, so the pill looks
  // unmoved in its new layer.
  EXPECT_EQ(pill.GetPosition(), (Vec2{125, 235}));
  pill.SetParent(home, 0);
  EXPECT_EQ(pill.GetPosition(), (Vec2{5, 5}));
  EXPECT_EQ(pill.GetIndex(), 0);
}

TEST_F(UiTest, TransitionsTellTheirLabelsAndStartOthers) {
  Write("test/reward", R"(
    <component width="300" height="100">
      <box name="glow" width="50" height="50" alpha="0"/>
      <transition name="open">
        <step part="glow" alpha="1" time="0.2" label="show"/>
        <step at="0.5" label="end" play="turn"/>
      </transition>
      <transition name="turn" loop="true"><step part="glow" rotation="0 360" time="1" ease="linear"/></transition>
    </component>)");
  auto& reward = Open("test/reward");
  UiTransition& open = *reward.FindTransition("open");
  UiTransition& turn = *reward.FindTransition("turn");
  Player shown, over;
  // The hook belongs to the label show, while the callback given to Play waits for the end of the
  // whole transition.
  open.SetHook("show", {&shown, &Player::OnDone});
  open.Play({&over, &Player::OnDone});
  Pass(0.3f);
  EXPECT_EQ(reward.FindPart("glow")->GetAlpha(), 1);
  EXPECT_EQ(shown.done, 1);
  EXPECT_FALSE(turn.IsPlaying());
  // At 0.6 seconds open is over, although the transition turn, which it started at 0.5, loops on;
  // completion doesn't wait for it.
  Pass(0.3f);
  EXPECT_EQ(over.done, 1);
  Pass(2.25f);
  EXPECT_TRUE(turn.IsPlaying());
  // By now turn has run about 2.35 rounds, so the angle is near 126 degrees and the remainder near
  // 36.
  EXPECT_NEAR(std::fmod(reward.FindPart("glow")->GetRotation(), 90), 0, 45);
  // A loop doesn't end by itself, so Stop has to remove its tween for the count to reach 0.
  turn.Stop();
  EXPECT_EQ(Tween::Count(), 0);
}

}  // namespace
}  // namespace velomir
