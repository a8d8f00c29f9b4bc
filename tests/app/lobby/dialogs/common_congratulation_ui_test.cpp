#include "app/lobby/dialogs/common_congratulation_ui.h"

#include "app/base/events/dialogs.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/lobby/dialogs/congratulate_ui.h"
#include "app/lobby/dialogs/reward_transition_ui.h"
#include "app/support/screen_test.h"

namespace velomir {
namespace {

struct CommonCongratulationTest : ScreenTest {
  CommonCongratulationTest() {
    Add<CommonCongratulationUICtrl>();
    Add<RewardTransitionUICtrl>();
  }
  CongratulationComponent& Screen() { return Shown<CongratulationComponent>("CommonCongratulationUI"); }
};

TEST_F(CommonCongratulationTest, TellsEachRewardAndGoesOnceItHasLanded) {
  std::string done;
  for (const int amount : {1, 1250}) {
    Celebrations::OpenCongratulation(amount,
                                     {this, [&done, amount] { done += std::to_string(amount) + " "; }});
  }
  EXPECT_EQ(Screen().text_content->GetText(), GetText("Congratulation_Diamonds", 1));
  Click(*Screen().btn_get);
  EXPECT_EQ(done, "");
  Pass(3);
  EXPECT_EQ(done, "1 ");
  EXPECT_EQ(Screen().text_content->GetText(), GetText("Congratulation_Diamonds", 1250));
  Click(*Screen().btn_get);
  Pass(3);
  EXPECT_EQ(done, "1 1250 ");
  EXPECT_FALSE(UIMgr::Instance()->IsExistUI("CommonCongratulationUI"));
}

TEST_F(CommonCongratulationTest, DoesNothingMoreWhenTheGameEnds) {
  Add<CongratulateUICtrl>();
  bool isDone = false;
  const Callback<> done{this, [&] { isDone = true; }};
  Raise(UICtrlMsg::CongratulationUI_Open, CongratulationInfo{.onClose = done});
  Raise(UICtrlMsg_Logic::Ctrl_CongratulateUI_Open, CongratulateRequest{.onClosed = done});
  EXPECT_TRUE(IsOpen("CommonCongratulationUI") && IsOpen("CongratulateUI"));
  ModuleMgr::Instance()->DisposeAllModule();
  EXPECT_FALSE(isDone);
}

}  // namespace
}  // namespace velomir
