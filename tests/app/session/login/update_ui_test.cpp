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
  GameUpdateCom& Screen() { return Shown<GameUpdateCom>("UpdataUI"); }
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

}  // namespace
}  // namespace velomir
