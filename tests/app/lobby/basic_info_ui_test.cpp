#include "app/lobby/basic_info_ui.h"

#include "app/boot/events.h"
#include "app/lobby/reward_transition_ui.h"
#include "app/lobby/screen_test.h"
#include "app/session/credit_service.h"

namespace velomir {
namespace {

struct BasicInfoTest : ScreenTest {
  BasicInfoTest() { CreditService::Instance()->Init(); }
  void SetCredit(int credit) {
    Find<InfoModel>()->GetBasic().credit = credit;
    Raise(ModelMsg::Database_UpdateCredit);
  }
  std::string GetDiamonds() {
    return Shown<BasicInfoBinding>("BasicInfoUI").com_Info->text_diamond->GetText();
  }
};

TEST_F(BasicInfoTest, LeavesTheBalanceToAFlightAndShowsTheTrueOneAfterIt) {
  Add<RewardTransitionUICtrl>();
  Add<BasicInfoUICtrl>();
  SetCredit(1200);
  Raise(CtrlMsg::Game_StartBefore);
  EXPECT_EQ(GetDiamonds(), "1,200");
  Raise(UICtrlMsg::C_OpenRewardTrasitionUI, RewardAniData{.fromValue = 1200, .toValue = 1250});
  SetCredit(1250);
  EXPECT_EQ(GetDiamonds(), "1,200");
  Pass(0.9f);
  SetCredit(1255);  // something else has paid meanwhile
  Pass(2);
  EXPECT_EQ(GetDiamonds(), "1,255");
}

}  // namespace
}  // namespace velomir
