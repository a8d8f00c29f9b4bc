#include "app/lobby/dialogs/congratulate_ui.h"

#include "app/base/events/dialogs.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/reward_transition_ui.h"
#include "app/support/screen_test.h"

namespace velomir {
namespace {

struct CongratulateTest : ScreenTest {
  CongratulateTest() { Add<CongratulateUICtrl>(); }
  void Win(int amount, bool isFlying) {
    const Callback<> next{this, [this, amount] { done += std::to_string(amount) + " "; }};
    CongratulateRequest request{.kind = CongratulateKind::magic, .amount = amount, .onClosed = next};
    if (isFlying) request.fly = RewardAniData{.toValue = 5, .onDone = next};
    Raise(UICtrlMsg_Logic::Ctrl_CongratulateUI_Open, request);
  }
  CongratulationsComponent& Screen() { return Shown<CongratulationsComponent>("CongratulateUI"); }
  std::string done;
};

TEST_F(CongratulateTest, ShowsEveryPrizeAndFinishesEachOnce) {
  Add<RewardTransitionUICtrl>();
  Win(1, true);
  Win(1250, false);
  EXPECT_EQ(Screen().offer->sentence->GetText(), "Magic wand") << "one";
  Click(*Screen().btn_claim);
  EXPECT_FALSE(Screen().btn_claim->IsEnabled());
  EXPECT_EQ(done, "");
  Pass(3);
  EXPECT_EQ(done, "1 ");
  EXPECT_EQ(Screen().offer->amount->GetText(), "1,250");
  Click(*Screen().btn_claim);
  Pass(1);
  EXPECT_EQ(done, "1 1250 ");
  EXPECT_FALSE(UIMgr::Instance()->IsExistUI("CongratulateUI"));
}

}  // namespace
}  // namespace velomir
