#include "framework/ui/ui_mgr.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <functional>
#include <random>

#include "engine/base/make.h"
#include "engine/draw/display.h"
#include "engine/files/files.h"
#include "engine/frame/engine.h"
#include "engine/input/pointer_system.h"
#include "engine/scene/camera.h"
#include "engine/scene/renderers.h"
#include "engine/scene/world.h"
#include "engine/ui/parts.h"
#include "framework/core/dispatcher.h"
#include "framework/core/event_util.h"
#include "framework/res/asset_loader.h"
#include "places/places.h"
#include "support/expect_error.h"
#include "support/layers.h"
#include "support/temporary_folder.h"

namespace velomir {
namespace {

// A dialog with one button, which tells the test what happens to it.
class Dialog : public BaseUI {
 public:
  using Hook = std::function<void(Dialog&)>;

  std::string* log = nullptr;
  Hook onOpen, onClose, onCloseEnd, onDestroy;
  int taps = 0, switches = 0, refreshed = 0;

  explicit Dialog(std::string name, UILayerType layer = UILayerType::Normal) {
    uiName = std::move(name);
    uiInfo.layerType = layer;
    OnMade();
  }
  UiButton& Button() { return static_cast<UiButton&>(*baseUI->FindPart("button")); }

 protected:
  void SetUIInfo(UIInfo& info) override {
    info.packageName = "test";
    info.assetName = "dialog";
    info.isNeedUIAnimation = info.isNeedUIMask = info.isClosetWorldRaycast = true;
  }
  void OnOpen(const Payload&) override {
    EXPECT_TRUE(Loader().SyncLoadSprite("Sprite/Maps/2"));
    baseUI->FindPart("panel")->Set(Property::Text, uiName);
    Button().onClick.Add({this, [this] { ++taps; }});
    Note("open", onOpen);
  }
  void AddListener() override { Listen(AppMsg::Scene_Switch, &Dialog::OnSwitch); }
  void OnSwitch() { ++switches; }
  void Refresh() override { ++refreshed; }
  void OnOpenUIAnimEnd() override { Note("shown", {}); }
  void OnClose() override { Note("close", onClose); }
  void OnCloseUIAnimEnd() override { Note("hidden", onCloseEnd); }
  void OnDestroy() override { Note("gone", onDestroy); }
  void Note(const char* what, const Hook& hook) {
    if (log) *log += uiName + " " + what + "; ";
    if (hook) hook(*this);
  }
};

constexpr Vec2 kButton{360, 900}, kBeside{360, 60};
constexpr float kShade = 1 - UIInfoConst::DefaultUIMaskColor.a;

class UIMgrTest : public testing::Test {
 protected:
  UIMgrTest() {
    setenv("VELOMIR_ASSETS", folder_.path.c_str(), 1);
    namespace fs = std::filesystem;
    for (const auto& asset : fs::directory_iterator(InAssets(""))) {
      if (asset.path().filename() != "screens") Link(asset.path(), "");
    }
    fs::create_directory(folder_.path / "screens");
    Link(InAssets("screens/common"), "screens");
    Link(InAssets("screens/look.xml"), "screens");
    WriteFile(folder_.path / "screens/test/dialog.xml", R"(<component>
        <panel name="panel" x="40" y="372" height="620"/>
        <primary name="button" x="222" y="854" text="Go on"/>
        <close name="btn_close" x="634" y="352"/>
      </component>)");
    if (pictures_) Display::Open("test", {720, 1280});
    ui.Init();
  }
  ~UIMgrTest() override {
    Globals::Clear();
    unsetenv("VELOMIR_ASSETS");
  }

  static void Frames(int count) {
    for (int i = 0; i < count; ++i) Engine::Get().Step(0.02f);
  }
  static void Tap(Vec2 point) {
    PointerSystem::Get().Press(0, point);
    PointerSystem::Get().Release(0, point);
  }
  // With VELOMIR_PICTURES=folder and SDL_VIDEODRIVER=offscreen the test shows what it sees.
  void Shoot(const std::string& name) {
    if (!pictures_) return;
    Painter painter;
    painter.Begin(Color::Rgb(0x0B5E55));
    ui.GetStage().Draw(painter);
    painter.End();
    Display::SavePng(std::string(pictures_) + "/" + name + ".png");
  }
  void ExpectAllGone() {
    Frames(30);
    EXPECT_EQ(ui.GetExistDynamicUICount(), 0);
    EXPECT_EQ(ListParts().size(), 0u);
    EXPECT_TRUE(World::Get().isPickingEnabled);
  }

  const char* pictures_ = std::getenv("VELOMIR_PICTURES");
  TemporaryFolder folder_;
  UIMgr& ui = *UIMgr::Instance();

 private:
  void Link(const std::filesystem::path& asset, const char* place) {
    std::filesystem::create_symlink(asset, folder_.path / place / asset.filename());
  }
};

TEST_F(UIMgrTest, ClosesTheDialogInFrontWithTheBackKey) {
  Dialog behind("behind", UILayerType::Top), front("front", UILayerType::Top), last("last");
  for (Dialog* dialog : {&behind, &front, &last}) {
    dialog->onOpen = [](Dialog& ui) {
      ui.baseUI->FindPart("btn_close")->onClick.Add({&ui, [&ui] { ui.Close(); }});
    };
    dialog->Open();
  }
  for (Dialog* dialog : {&front, &behind, &last}) {
    EXPECT_TRUE(dialog->IsOpen());
    Raise(AppMsg::KeyCode_Escape);
    EXPECT_FALSE(dialog->IsOpen());
  }
  Raise(AppMsg::KeyCode_Escape);

  // One that is hidden keeps out of it.
  behind.Open();
  front.Open();
  front.Hide();
  Raise(AppMsg::KeyCode_Escape);
  EXPECT_FALSE(behind.IsOpen());
  EXPECT_TRUE(front.IsOpen());
}

TEST_F(UIMgrTest, DialogsOverOneAnotherDarkenTheTableOnce) {
  Dialog behind("behind"), front("front", UILayerType::Top);
  const auto expectShade = [&](const char* when) { EXPECT_NEAR(GetLight(), kShade, 0.001f) << when; };
  behind.Open();
  Frames(20);
  front.Open();
  for (int i = 0; i < 20; ++i) Frames(1), expectShade("while one comes");
  EXPECT_EQ(behind.uiMask->GetColor().a, 0) << "its panel is as dark as the table";
  front.Close();
  for (int i = 0; i < 20; ++i) Frames(1), expectShade("while it goes");
  behind.Close();
  front.Open();
  for (int i = 0; i < 20; ++i) Frames(1), expectShade("while one follows another");
  front.CloseAtOnce();
  behind.Open();
  for (int i = 0; i < 20; ++i) Frames(1), expectShade("while one follows another that is gone at once");
}

TEST_F(UIMgrTest, NothingDarkensADialogThatFollowsOneFurtherInFront) {
  Dialog question("question", UILayerType::System), next("next");
  question.Open();
  Frames(20);
  ui.WhenGone({&next, [&] { next.Open(); }});
  question.Close();
  for (int i = 0; i < 40; ++i) {
    Frames(1);
    ASSERT_NEAR(GetLight(), kShade, 0.001f) << i;
    if (next.IsOpen()) {
      ASSERT_EQ(ListParts().back(), next.baseUI.Get()) << i;
    }
  }
  EXPECT_TRUE(next.IsOpen());
}

TEST_F(UIMgrTest, APageThatComesWithADialogDoesNotFlash) {
  Dialog page("page"), rules("rules", UILayerType::Top);
  page.uiInfo.isNeedUIAnimation = page.uiInfo.isNeedUIMask = false;
  page.onOpen = [&](Dialog&) { rules.Open(); };
  page.Open();
  for (int i = 0; i < 20; ++i) {
    Frames(1);
    ASSERT_NEAR(GetLight(), kShade, 0.001f) << i;
  }
}

TEST_F(UIMgrTest, APageComesOutOfTheDarknessOfTheDialogBefore) {
  Dialog question("question", UILayerType::Top), page("page", UILayerType::Canvas);
  page.uiInfo.isNeedUIAnimation = page.uiInfo.isNeedUIMask = false;
  question.Open();
  Frames(20);
  ui.WhenGone({&page, [&] { page.Open(); }});
  question.Close();
  for (int i = 0; i < 40 && !page.IsOpen(); ++i) Frames(1);
  EXPECT_NE(ListParts().back(), page.baseUI.Get()) << "it would flash up";
  EXPECT_NEAR(GetLight(), kShade, 0.001f);
  Frames(20);
  EXPECT_EQ(ListParts().back(), page.baseUI.Get());
}

TEST_F(UIMgrTest, WhatComesOfADialogIsSeenInItsPlace) {
  Dialog question("question"), offer("offer"), wait("wait", UILayerType::System), prize("prize");
  offer.uiInfo.isNeedUIAnimation = prize.uiInfo.isNeedUIAnimation = wait.uiInfo.isNeedUIAnimation = false;
  wait.uiInfo.isWait = true;
  const auto expectDark = [&](int frames) {
    for (int i = 0; i < frames; ++i) {
      Frames(1);
      ASSERT_NEAR(GetLight(), kShade, 0.001f) << i;
    }
  };
  question.Open();
  Frames(20);
  ui.WhenGone({&wait, [&] {
                 EXPECT_FALSE(question.baseUI->IsVisible());
                 wait.Open();
               }});
  question.Close();
  expectDark(40);
  ASSERT_TRUE(wait.IsOpen());
  offer.Open();
  offer.Close();  // never seen
  EXPECT_TRUE(offer.isClose);
  wait.Close();
  Frames(20);
  EXPECT_EQ(GetLight(), 1);

  // What closes first and asks then is in sight until the answer is there.
  for (Dialog* asking : {&offer, &question}) {
    asking->Open();
    Frames(20);
    asking->Close();
    wait.Open();
    expectDark(40);
    EXPECT_EQ(asking->baseUI->GetScale(), Vec2(1, 1));
    EXPECT_TRUE(asking->baseUI->IsVisible());
    wait.Close();
    prize.Open();
    Frames(1);
    EXPECT_EQ(asking->isClose, asking == &offer);
    expectDark(40);
    prize.Close();
    Frames(20);
  }
  ExpectAllGone();
}

TEST_F(UIMgrTest, WhatOpensBehindAnotherGrowsOnceItIsSeen) {
  Dialog results("results");
  results.onOpen = [](Dialog& dialog) { dialog.baseUI->SetVisible(false); };
  results.Open();
  Frames(30);
  results.baseUI->SetVisible(true);
  Frames(1);
  EXPECT_LT(results.baseUI->GetScale().x, 0.5f);
  Frames(30);
  EXPECT_EQ(results.baseUI->GetScale(), Vec2(1, 1));
}

TEST_F(UIMgrTest, WhatADialogHasChangedIsSeenAsItLeaves) {
  Dialog beneath("beneath"), front("front");
  beneath.Open();
  front.Open();
  Frames(55);
  const int before = beneath.refreshed;
  Frames(3);
  EXPECT_EQ(beneath.refreshed, before);
  front.Close();
  Frames(3);
  EXPECT_EQ(beneath.refreshed, before + 1);
}

TEST_F(UIMgrTest, ScreensCanBeOutOfReach) {
  Dialog dialog("dialog");
  dialog.Open();
  Frames(20);
  EventUtil::SetUIRaycasterEnabled(false);
  Tap(kButton);
  EXPECT_EQ(dialog.taps, 0);
  EventUtil::SetUIRaycasterEnabled(true);
  Tap(kButton);
  EXPECT_EQ(dialog.taps, 1);
}

TEST_F(UIMgrTest, EachLayerLiesAboveTheOneBefore) {
  std::vector<Owned<Dialog>> dialogs;
  const char* names[] = {"Bottom", "Normal", "Top", "Highest", "Animation", "Tips", "Loading", "System"};
  for (const int layer : {3, 0, 7, 1, 5, 2, 6, 4}) {
    dialogs.emplace_back(new Dialog(names[layer], static_cast<UILayerType>(layer)));
    dialogs.back()->Open();
    EXPECT_TRUE(ui.IsExistUI(names[layer]));
    Frames(3);
    Shoot("opening " + dialogs.back()->uiName);
  }
  Frames(20);
  Shoot("all open");
  EXPECT_FALSE(World::Get().isPickingEnabled);
  for (int layer = 7; layer >= 0; --layer) {
    BaseUI* top = ui.GetDynamicUI(names[layer]);
    ASSERT_TRUE(top);
    Tap(kButton);
    EXPECT_EQ(static_cast<Dialog*>(top)->taps, 1) << names[layer];
    top->Close();
    Frames(8);
    Shoot("closing " + top->uiName);
    Frames(12);
  }
  ExpectAllGone();
}

TEST_F(UIMgrTest, WhatFliesInTheWorldIsDrawnOverItsOwnScreensOnly) {
  std::string drawn;
  struct Noted : UiObject {
    Noted(std::string& drawn, std::string name) : drawn(drawn) { this->name = std::move(name); }
    void DrawSelf(const UiPen&) const override { drawn += name + " "; }
    std::string& drawn;
  };
  const auto open = [&](Dialog& screen, bool isOfTheWorld) {
    if (isOfTheWorld) screen.uiInfo.isNeedUIMask = screen.uiInfo.isClosetWorldRaycast = false;
    screen.Open();
    screen.baseUI->Add(Owned<Noted>(new Noted(drawn, screen.uiName)));
  };
  const auto draw = [&] {
    drawn.clear();
    Painter painter;
    World::Get().Draw(painter);
    Engine::Get().onDraw(painter);
    return drawn;
  };
  SceneObject::Create("camera")->Add<Camera>();
  auto& card = SceneObject::Create("card")->Add<CustomRenderer>();
  card.sortingOrder = UIMgr::kOrderInWorld + 1;
  card.draw = [&](Painter&, const Affine&, Color) { drawn += "card "; };

  Dialog bar("bar", UILayerType::Top), controls("controls", UILayerType::Bottom), dialog("dialog");
  open(bar, true);
  open(controls, true);
  EXPECT_EQ(draw(), "controls bar card ");
  open(dialog, false);
  EXPECT_EQ(draw(), "controls card dialog bar ");
  Frames(20);
  dialog.Close();
  EXPECT_EQ(draw(), "controls card dialog bar ") << "it is still leaving";
  Frames(30);
  EXPECT_EQ(draw(), "controls bar card ");
}

TEST_F(UIMgrTest, HooksAndEventsComeInOrder) {
  std::string log;
  Dialog dialog("A");
  dialog.log = &log;
  AppDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(AppMsg::UIEvent_UIOpen),
                                         {&dialog, [&] { log += "opened; "; }});
  AppDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(AppMsg::UIEvent_UIClose),
                                         {&dialog, [&] { log += "closed; "; }});
  dialog.Open();
  Frames(20);
  dialog.Close();
  EXPECT_FALSE(ui.IsExistUI("A"));
  EXPECT_FALSE(dialog.isClose);
  Frames(20);
  EXPECT_TRUE(dialog.isClose);
  EXPECT_EQ(log, "A open; opened; A shown; A close; A hidden; A gone; closed; ");
}

TEST_F(UIMgrTest, AScreenThatWasClosedAndOpenedHearsEverythingOnce) {
  Dialog dialog("a");
  for (int opening = 1; opening <= 3; ++opening) {
    dialog.Open();
    Frames(20);
    Tap(kButton);
    Raise(AppMsg::Scene_Switch);
    EXPECT_EQ(dialog.taps, opening);
    EXPECT_EQ(dialog.switches, opening);
    dialog.Close();
    Raise(AppMsg::Scene_Switch);
    EXPECT_EQ(dialog.switches, opening);
    if (opening == 1) Frames(20);  // the next time it is opened on its way out
  }
  ExpectAllGone();
}

TEST_F(UIMgrTest, NoTapIsLostWhileADialogComesOrGoes) {
  Dialog below("below"), above("above");
  below.Open();
  Frames(20);
  above.Open();
  Frames(7);
  // The button moves on between press and release.
  const Vec2 edge = above.Button().ToDisplay({10, 86});
  PointerSystem::Get().Press(0, edge);
  Frames(3);
  PointerSystem::Get().Release(0, edge);
  EXPECT_EQ(above.taps, 1);

  above.Close();
  Frames(1);
  Tap(kButton);  // the second tap of a hasty player
  EXPECT_EQ(above.taps, 1);
  EXPECT_EQ(below.taps, 0);
  below.baseUI->FindPart("button")->SetPosition({222, 20});
  Tap(kBeside);
  EXPECT_EQ(below.taps, 1);
  below.Close();
  EXPECT_TRUE(World::Get().isPickingEnabled);
  ExpectAllGone();
}

TEST_F(UIMgrTest, WhatComesByItselfTakesNoTapThatWasMeantForTheTable) {
  Dialog offer("offer");
  offer.uiInfo.isDeafAtFirst = true;
  offer.Open();
  for (int tap = 0; tap < 3; ++tap) {
    Frames(4);
    Tap(offer.Button().ToDisplay({138, 46}));
  }
  EXPECT_EQ(offer.taps, 0);
  Frames(20);
  Tap(kButton);
  EXPECT_EQ(offer.taps, 1);
  offer.Close();
  ExpectAllGone();
}

TEST_F(UIMgrTest, ADoubleTapMeansOneButton) {
  Dialog home("home"), page("page");
  page.uiInfo.isNeedUIAnimation = false;
  home.Open();
  Frames(20);
  home.Button().onClick.Add({&home, [&] { page.Open(); }});
  for (int times = 1; times <= 2; ++times) {
    Tap(kButton);  // opens the page
    ASSERT_TRUE(page.IsOpen());
    page.Button().onClick.Add({&page, &Dialog::Close});
    Frames(5);
    Tap(kButton);
    EXPECT_TRUE(page.IsOpen());
    Frames(20);
    Tap(kButton);  // leaves it
    Frames(5);
    Tap(kButton + Vec2(30, -30));  // fingers stray
    EXPECT_FALSE(page.IsOpen());
    EXPECT_EQ(home.taps, times);
    Frames(20);
  }
  home.Close();
  ExpectAllGone();
}

TEST_F(UIMgrTest, WhatATapHasBroughtTakesNoOtherThatFollowsAtOnce) {
  Dialog below("below"), home("home");
  home.uiInfo.isNeedUIAnimation = false;
  below.Open();
  below.baseUI->FindPart("button")->SetPosition({222, 20});
  for (const int frames : {3, 10}) {
    home.Open();
    home.Button().onClick.Add({&home, &Dialog::Close});
    Frames(20);
    Tap(kButton);
    Frames(frames);
    Tap(kBeside);
    EXPECT_EQ(below.taps, frames > 3) << frames;
  }
  below.Close();
  ExpectAllGone();
}

TEST_F(UIMgrTest, AScreenMayChangeOthersAndItselfWhileItComesOrGoes) {
  Dialog a("a"), b("b");
  a.onOpen = [&](Dialog&) { b.Open(); };
  b.onOpen = [&](Dialog&) { a.Close(); };
  a.Open();
  Frames(20);
  EXPECT_FALSE(a.IsOpen());
  EXPECT_TRUE(b.IsOpen());

  // Asked for again on its way out, it stays.
  b.onOpen = nullptr;
  b.Close();
  Frames(5);
  b.Open();
  Frames(20);
  EXPECT_TRUE(b.baseUI);
  b.onClose = [&](Dialog&) { b.onClose = nullptr, b.Open(); };
  b.Close();
  Frames(20);
  EXPECT_TRUE(b.baseUI);
  b.onCloseEnd = [&](Dialog&) { b.onCloseEnd = nullptr, b.Open(); };
  b.Close();
  Frames(40);
  EXPECT_TRUE(b.baseUI);
  b.onDestroy = [&](Dialog&) { b.onDestroy = nullptr, b.Open(); };
  b.Close();
  Frames(40);
  EXPECT_TRUE(b.baseUI);
  EXPECT_EQ(ListParts().size(), 2u);

  // What it shows is taken away behind its back.
  b.baseUI->Dispose();
  a.onOpen = [](Dialog&) { throw std::runtime_error("on purpose"); };
  ExpectError("on purpose");
  a.Open();
  ExpectAllGone();
}

TEST_F(UIMgrTest, GoesBackThroughNormalScreens) {
  Dialog a("a"), b("b"), tip("tip", UILayerType::Tips);
  b.uiInfo.assetName = "other";
  WriteFile(folder_.path / "screens/test/other.xml",
            R"(<component><panel name="panel"/><primary name="button"/></component>)");
  std::uint32_t number = 900;
  for (Dialog* dialog : {&a, &b}) {
    dialog->uiInfo.openMsg = ++number;
    UICtrlDispatcher::Instance()->AddListener(number, {dialog, [dialog] { dialog->Open(); }});
    dialog->uiInfo.closeMsg = ++number;
    UICtrlDispatcher::Instance()->AddListener(number, {dialog, [dialog] { dialog->Close(); }});
  }
  a.Open();
  tip.Open();
  EXPECT_EQ(ui.GetNowBaseUI(), &a);
  EXPECT_FALSE(ui.GetBeforeBaseUI());
  b.Open();
  a.Close();
  ui.OpenBeforeNormalUI();
  EXPECT_TRUE(a.IsOpen());
  EXPECT_FALSE(b.IsOpen());
  ui.OpenBeforeNormalUI();
  EXPECT_TRUE(a.IsOpen());

  tip.uiInfo.isSwitchSceneCloseUI = true;
  ui.SwitchSceneCloseAllUI();
  EXPECT_TRUE(a.IsOpen() && !tip.IsOpen());
  ui.DisposeAllUI();
  EXPECT_EQ(ListParts().size(), 0u);
}

TEST_F(UIMgrTest, LiftedPartsGoBackToTheirPlaces) {
  Dialog dialog("a");
  dialog.Open();
  Frames(20);
  UiObject& button = dialog.Button();
  const Rect place = button.GetDisplayRect();
  const int index = button.GetIndex();
  ui.SetGObjectLayer(UILayerType::System, {&button});
  ui.SetGObjectLayer(UILayerType::Tips, {&button});
  EXPECT_EQ(button.GetDisplayRect(), place);
  ui.ResetGObjectLayer({&button});
  EXPECT_EQ(button.GetDisplayRect(), place);
  EXPECT_EQ(button.GetParent(), dialog.baseUI.Get());
  EXPECT_EQ(button.GetIndex(), index);

  UiObject& panel = *dialog.baseUI->FindPart("panel");
  ui.SetGObjectLayer(UILayerType::Tips, {&panel, &button});
  ui.ResetGObjectLayer({&panel, &button});
  EXPECT_LT(panel.GetIndex(), button.GetIndex());
  ui.SetGObjectLayer(UILayerType::Tips, {&button});
  dialog.Close();
  ExpectAllGone();
}

TEST_F(UIMgrTest, AScreenThatHasNothingToShowIsNeverSeen) {
  Dialog dialog("a");
  dialog.onOpen = [](Dialog& self) { self.Close(); };
  dialog.Open();
  EXPECT_TRUE(dialog.isClose);
  EXPECT_EQ(ListParts().size(), 0u);
}

// Screens that open, close, hide and move one another at random, from inside every hook. Whatever they do,
// each goes through its hooks in order, only open ones are seen, and nothing stays behind.
class RandomWalk : public UIMgrTest {
 protected:
  static constexpr int kScreens = 6;

  // Checks the order of its hooks, and stirs in each of them.
  class Walker : public Dialog {
   public:
    enum class Phase { Closed, Bound, Open, Closing };

    Walker(RandomWalk& walk, int number)
        : Dialog(std::string(1, static_cast<char>('a' + number)), static_cast<UILayerType>(1 + number % 3)),
          walk_(walk) {
      uiInfo.isTickUpdate = true;
      uiInfo.isNeedUIAnimation = number != 1;
      uiInfo.isNeedUIMask = number != 2;
      uiInfo.isClosetWorldRaycast = number != 3;
      uiInfo.isSwitchSceneCloseUI = number % 2 == 0;
      uiInfo.isWait = number == 4;
      uiInfo.assetName = number % 2 ? "dialog" : "other";
    }
    Phase phase = Phase::Closed;

   private:
    void OnBind() override { Pass({Phase::Closed}, Phase::Bound); }
    void OnOpen(const Payload& args) override {
      Dialog::OnOpen(args);
      Pass({Phase::Bound}, Phase::Open);
    }
    void OnOpenUIAnimEnd() override { Pass({Phase::Open}, Phase::Open); }
    void Update() override { Pass({Phase::Open}, Phase::Open); }
    void OnHide() override { Pass({Phase::Bound, Phase::Open}, phase); }
    void OnDisplay(const Payload&) override { Pass({Phase::Bound, Phase::Open}, phase); }
    void OnClose() override { Pass({Phase::Bound, Phase::Open}, Phase::Closing); }
    void OnCloseUIAnimEnd() override { Pass({Phase::Closing}, Phase::Closing); }
    void OnDestroy() override { Pass({Phase::Closing}, Phase::Closed); }
    void Pass(std::vector<Phase> from, Phase to) {
      EXPECT_THAT(from, testing::Contains(phase)) << uiName << " on its way to " << static_cast<int>(to);
      phase = to;
      walk_.Stir();
    }

    RandomWalk& walk_;
  };

  RandomWalk() {
    WriteFile(folder_.path / "screens/test/other.xml", *ReadFile(folder_.path / "screens/test/dialog.xml"));
    for (int i = 0; i < kScreens; ++i) {
      Walker* walker = walkers_.emplace_back(new Walker(*this, i)).get();
      walker->uiInfo.openMsg = 900 + i;
      walker->uiInfo.closeMsg = 950 + i;
      UICtrlDispatcher::Instance()->AddListener(900 + i, {walker, [walker] { walker->Open(); }});
      UICtrlDispatcher::Instance()->AddListener(950 + i, {walker, [walker] { walker->Close(); }});
    }
  }

  int Dice(int sides) { return static_cast<int>(dice_() % sides); }
  Walker& Any() { return *walkers_[Dice(kScreens)]; }

  // One thing in three hooks, and no more than four deep.
  void Stir() {
    if (depth_ > 3 || Dice(3) != 0) return;
    ++depth_;
    Do();
    --depth_;
  }

  void Do() {
    Walker& one = Any();
    switch (Dice(17)) {
      case 0:
      case 1:
      case 2:
        return one.Open();
      case 3:
      case 4:
        return one.Close();
      case 5:
        return one.CloseAtOnce();
      case 6:
        return one.Hide();
      case 7:
        return one.Display();
      case 8:
        return ui.OpenBeforeNormalUI();
      case 9:
        return ui.CloseNowNormalUI();
      case 10:
        return ui.SetUILayer(one, static_cast<UILayerType>(Dice(8)));
      case 11:
        return ui.SetUILayerToTop(one, static_cast<UILayerType>(Dice(8)));
      case 12:
        if (Dice(8) == 0) Dice(2) ? ui.CloseAllUI() : ui.SwitchSceneCloseAllUI();
        return;
      case 13:
        return Lift(one);
      case 14:
        if (one.baseUI) Tween::KillAll(one.baseUI.Get());
        return;
      case 15:
        if (one.baseUI && Dice(8) == 0) one.baseUI->Dispose();
        return;
      case 16:
        ++promised_;
        return ui.WhenGone({&one, [this] { --promised_, Stir(); }});
    }
  }

  // Or puts back what was lifted last.
  void Lift(Walker& walker) {
    const bool isThere = walker.phase == Walker::Phase::Open && walker.baseUI;
    UiObject* const button = isThere ? walker.baseUI->FindPart("button") : nullptr;
    if (button) {
      ui.SetGObjectLayer(UILayerType::System, {button});
      lifted_ = button;
    } else if (lifted_) {
      ui.ResetGObjectLayer({lifted_.Get()});
    }
  }

  // Between frames.
  void Check() {
    bool isWorldFree = true;
    for (const auto& walker : walkers_) {
      if (walker->IsOpen() && walker->uiInfo.isClosetWorldRaycast) isWorldFree = false;
      if (!walker->baseUI) continue;  // taken away: the next frame closes the screen
      ASSERT_EQ(walker->IsOpen(), walker->phase == Walker::Phase::Open) << walker->uiName;
      if (!walker->IsOpen() || !walker->uiInfo.isNeedUIMask) continue;
      ASSERT_TRUE(walker->uiMask) << walker->uiName;
      ASSERT_EQ(walker->uiMask->GetParent(), walker->baseUI->GetParent());
      ASSERT_LT(walker->uiMask->GetIndex(), walker->baseUI->GetIndex());
      ASSERT_EQ(walker->uiMask->IsVisible(), walker->baseUI->IsVisible());
    }
    ASSERT_EQ(World::Get().isPickingEnabled, isWorldFree);
  }

  std::vector<Owned<Walker>> walkers_;
  Ref<UiObject> lifted_;
  std::mt19937 dice_{7};
  int depth_ = 0;
  int promised_ = 0;  // that is still to follow
};

TEST_F(RandomWalk, LeavesNothingBehind) {
  for (int i = 0; i < 4000; ++i) {
    Do();
    if (Dice(2)) Tap(kButton);
    Frames(Dice(6));
    ASSERT_NO_FATAL_FAILURE(Check()) << i;
    if (i % 20) continue;
    // At rest the one on top hears the first tap.
    depth_ = 9;
    Frames(20);
    Walker& one = Any();
    one.Close();
    one.Open();
    ui.SetUILayer(one, UILayerType::System);
    Frames(20);
    const int taps = one.taps;
    Tap(kButton);
    ASSERT_EQ(one.taps, taps + 1) << i;
    ui.CloseAllUI();
    ASSERT_NO_FATAL_FAILURE(ExpectAllGone()) << i;
    ASSERT_EQ(promised_, 0);
    depth_ = 0;
  }
}

}  // namespace
}  // namespace velomir
