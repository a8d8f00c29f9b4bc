#include "app/cashout/cash/home_cash_ctrl.h"

#include "app/base/events/home.h"
#include "app/cashout/cash/pp_card_ui.h"
#include "app/lobby/home/main_ui_ctrl.h"
#include "app/support/screen_test.h"
#include "engine/time/time.h"

namespace velomir {
namespace {

struct HomeCashTest : ScreenTest {
  HomeCashTest() {
    Find<InfoModel>()->GetBasic().gifts_switch = true;
    Add<GpCardCtrl>();
    Add<PPCardUICtrl>();
    Add<HomeCashCtrl>();
    Add<MainUICtrl>();
    Raise(AppMsg::KeyCode_Escape);
  }
  bool IsOffered(double secondsLater) {
    Time::Get().now += secondsLater;
    Pass(0.5f);
    return Shown<MainComponent>("MainUI").cont_cash->GetPage() == MainComponent::Cash::offered;
  }
  // By chance, every few minutes.
  bool IsOfferedSoon() {
    for (int i = 0; i < 100; ++i) {
      if (IsOffered(300)) return true;
    }
    return false;
  }
};

TEST_F(HomeCashTest, IsOfferedNowAndThenForHalfAMinute) {
  EXPECT_FALSE(IsOffered(0));
  ASSERT_TRUE(IsOfferedSoon());
  EXPECT_TRUE(IsOffered(25));
  EXPECT_FALSE(IsOffered(5));
}

TEST_F(HomeCashTest, WaitsForItsPlayerAndStaysAsItIsUntilCollected) {
  ASSERT_TRUE(IsOfferedSoon());
  Raise(UICtrlMsg_Logic::Ctrl_MainUI_Close);
  Pass(1);
  Time::Get().now += 60;  // at the table
  Pass(1);
  Raise(UICtrlMsg_Logic::Ctrl_MainUI_Open);
  EXPECT_TRUE(IsOffered(1));
  const auto see = [&] {
    Click(*Shown<MainComponent>("MainUI").btn_cash);
    Pass(0.5f);
    return Shown<PPCardCom>("PPCardUI").offer->amount->GetText();
  };
  const std::string amount = see();
  Click(*Shown<PPCardCom>("PPCardUI").btn_close);
  Pass(0.5f);
  Find<InfoModel>()->GetBasic().SPEC_COIN.emplace().PP = 1000;  // for which there is no card
  EXPECT_TRUE(IsOffered(0));
  EXPECT_EQ(see(), amount);
  Click(*Shown<PPCardCom>("PPCardUI").btn_collect);
  EXPECT_FALSE(IsOffered(0));
}

TEST_F(HomeCashTest, GoesWithTheRightToIt) {
  ASSERT_TRUE(IsOfferedSoon());
  Find<InfoModel>()->GetBasic().gifts_switch = false;
  EXPECT_FALSE(IsOffered(0));
  Find<InfoModel>()->GetBasic().gifts_switch = true;
  ASSERT_TRUE(IsOfferedSoon());
  prefs.gpCardTodayRewardCount = 100;  // the day's last has been collected at the table
  EXPECT_FALSE(IsOffered(0));
}

}  // namespace
}  // namespace velomir
