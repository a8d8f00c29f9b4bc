#include "app/lobby/dialogs/game_loading_ui.h"

#include "app/support/screen_test.h"

namespace velomir {
namespace {

struct GameLoadingTest : ScreenTest {
  GameLoadingTest() { Add<GameLoadingUICtrl>(); }
  static bool IsWaiting() { return UIMgr::Instance()->IsExistUI("GameLoadingUI"); }
  static float GetShade() { return UIMgr::Instance()->GetDynamicUI("GameLoadingUI")->uiMask->GetColor().a; }
  void OnTimeOver() { ++timesOver; }
  int timesOver = 0;
};

TEST_F(GameLoadingTest, LetsThePlayerGoOnWhenNoAnswerComes) {
  App::DisplayWaitTimeUI(2, {this, &GameLoadingTest::OnTimeOver});
  Pass(0.4f);
  EXPECT_EQ(GetShade(), 0) << "mostly the answer is there by now";
  Pass(0.3f);
  EXPECT_LT(GetShade(), UIInfoConst::DefaultUIMaskColor.a / 2) << "or a moment later: no need to blink";
  Pass(0.9f);
  EXPECT_TRUE(IsWaiting());
  EXPECT_EQ(GetShade(), UIInfoConst::DefaultUIMaskColor.a);
  EXPECT_TRUE(Shown<GameLoadingBinding>("GameLoadingUI").img_loading->IsVisible());
  Pass(0.5f);
  EXPECT_FALSE(IsWaiting());
  EXPECT_EQ(timesOver, 1);
}

TEST_F(GameLoadingTest, LeavesAPageThatComesWithItInTheLight) {
  Add<MaskUICtrl>();
  Raise(UICtrlMsg::MaskUI_Open);
  App::DisplayWaitUI();
  Pass(0.02f);
  EXPECT_EQ(GetShade(), 0);
}

TEST_F(GameLoadingTest, ForgetsTheTimeWhenTheAnswerIsThere) {
  App::DisplayWaitTimeUI(2, {this, &GameLoadingTest::OnTimeOver});
  App::HideWaitUI();
  App::DisplayWaitUI();  // the next wait, which has no end
  Pass(10);
  EXPECT_TRUE(IsWaiting());
  EXPECT_EQ(timesOver, 0);
}

// A video and an answer, for example.
TEST_F(GameLoadingTest, GoesWithTheLastWaitAndEachEndsByItself) {
  int othersOver = 0;
  const Callback<> other(this, [&] { ++othersOver; });
  App::DisplayWaitTimeUI(2, {this, &GameLoadingTest::OnTimeOver});
  App::DisplayWaitTimeUI(4, other);
  Pass(2.1f);
  EXPECT_EQ(timesOver, 1);
  EXPECT_TRUE(IsWaiting());
  App::DisplayWaitTimeUI(4, {this, &GameLoadingTest::OnTimeOver});
  App::HideWaitUI({this, &GameLoadingTest::OnTimeOver});
  EXPECT_TRUE(IsWaiting());
  Pass(2);
  EXPECT_EQ(othersOver, 1);
  EXPECT_EQ(timesOver, 1);
  EXPECT_FALSE(IsWaiting());
}

}  // namespace
}  // namespace velomir
