#include "app/session/login/update_ui.h"

#include "app/base/common_const.h"
#include "app/base/events/login.h"
#include "app/support/screen_test.h"

namespace velomir {
namespace {

struct UpdateTest : ScreenTest {
  UpdateTest() { Add<UpdataUICtrl>(); }
  void Offer() {
    Raise(UICtrlMsg::UpdateUI_ShowNeed, UpdatePromptRequest{{.ver = "1.4"}, {this, &UpdateTest::OnContinue}});
  }
  void OnContinue() { ++continued; }
  GameUpdateComponent& Screen() { return Shown<GameUpdateComponent>("UpdataUI"); }
  int continued = 0;
};

TEST_F(UpdateTest, LetsTheLoginGoOnOnceWhenItIsPutOff) {
  Offer();
  EXPECT_TRUE(CommonConst::UpdataStatus());
  EXPECT_EQ(Screen().text_version->GetText(), "Version 1.4");
  Click(*Screen().com_buttomStatus->btn_cancel);
  Raise(UICtrlMsg::C_CloseUpdateUI);
  EXPECT_EQ(continued, 1);
  EXPECT_FALSE(CommonConst::UpdataStatus());
}

TEST_F(UpdateTest, TakesTheWayOutWhenTheUpdateMustBe) {
  Offer();
  Raise(UICtrlMsg::UpdateUI_ShowMust, Update{.must = true});
  EXPECT_FALSE(Screen().btn_close->IsShown());
  EXPECT_FALSE(Screen().com_buttomStatus->btn_cancel->IsShown());
  Raise(UICtrlMsg::C_CloseUpdateUI);
  EXPECT_EQ(continued, 0);
}

TEST_F(UpdateTest, LongNewsScrollAboveTheButtons) {
  std::string log = "Fixed";
  for (int line = 0; line < 40; ++line) log += "\nand one more";
  Raise(UICtrlMsg::UpdateUI_ShowMust, Update{.must = true, .log = log});
  Pass(0.5f);
  const auto& window = dynamic_cast<UiScroll&>(*Screen().text_news->GetParent());
  EXPECT_GT(window.GetContentSize().y, window.GetSize().y);
  EXPECT_LE(window.GetBounds().Bottom(), Screen().com_buttomStatus->GetBounds().y);
}

}  // namespace
}  // namespace velomir
