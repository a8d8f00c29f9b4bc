#include "app/lobby/top_bar/basic_info_ui.h"

#include "app/base/events/balances.h"
#include "app/base/events/dialogs.h"
#include "app/base/events/start.h"
#include "app/config/constant_tables.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/lobby/dialogs/congratulate_ui.h"
#include "app/lobby/dialogs/reward_transition_ui.h"
#include "app/session/credit_service.h"
#include "app/support/screen_test.h"

namespace velomir {
namespace {

struct BasicInfoTest : ScreenTest {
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

TEST_F(BasicInfoTest, HoldsAGainBackUntilItFlies) {
  Add<RewardTransitionUICtrl>();
  Add<CongratulateUICtrl>();
  Add<BasicInfoUICtrl>();
  SetCredit(1000);
  Raise(CtrlMsg::Game_StartBefore);
  SetCredit(1250);  // as the server tells before its answer
  Celebrations::CelebrateDiamonds(250);
  EXPECT_EQ(GetDiamonds(), "1,000");
  SetCredit(1255);
  EXPECT_EQ(GetDiamonds(), "1,005");
  Click(*Shown<CongratulationsComponent>("CongratulateUI").btn_claim);
  EXPECT_EQ(GetDiamonds(), "1,005");
  Pass(3);
  EXPECT_EQ(GetDiamonds(), "1,255");
}

TEST_F(BasicInfoTest, AdvertisesTheExchangeOnceItsPaymentCanFollow) {
  Find<InfoModel>()->GetBasic().gifts_switch = true;
  Find<LoginModel>()->loginData.emplace().gifts_credit_exchange_rate = 1000;
  SetCredit(1000);
  Add<BasicInfoUICtrl>();
  Raise(CtrlMsg::Game_StartBefore);
  const int needed = CommonVOStatic::Get().diamondRedeemCondition;
  for (const int days : {needed - 1, needed}) {
    Find<InfoModel>()->GetPersonal().free_active_days = days;
    Pass(1.1f);
    EXPECT_EQ(Shown<BasicInfoBinding>("BasicInfoUI").com_Info->cont_RedeemTitle->GetPage(), days / needed);
  }
}

}  // namespace
}  // namespace velomir
