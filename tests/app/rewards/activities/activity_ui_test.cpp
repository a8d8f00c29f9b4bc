#include "app/rewards/activities/activity_ui.h"

#include "app/base/events/balances.h"
#include "app/config/activity_tables.h"
#include "app/config/written.h"
#include "app/rewards/check_in/check_in_ui.h"
#include "app/rewards/sign_in/sign_in_ui.h"
#include "app/support/load_tables.h"
#include "app/support/screen_test.h"
#include "framework/core/config_mgr.h"

namespace velomir {
namespace {

struct ActivityTest : ScreenTest {
  std::string opened;

  ActivityTest() {
    Add<ActivityUICtrl>();
    Add<CheckInUICtrl>();
    phone.openPage = [this](const std::string& address) { opened = address; };
    Raise(UICtrlMsg::ActivityUI_Open);
  }
  ActivityRowCom& GetRow(int index) {
    return dynamic_cast<ActivityRowCom&>(*Shown<ActivityCom>("ActivityUI").list_activities->GetRow(index));
  }
};

std::string GetCheckIn(int day) {
  return "+" + WriteNumber(RowOf<CheckInVO>(day).reward);
}

TEST_F(ActivityTest, TellsWhatTheNextCheckInBrings) {
  struct {
    int day, nextTime;
    std::string amount;
    const char* remark;
  } const cases[] = {{0, 0, GetCheckIn(1), "Days left: 30"},
                     {5, 9, GetCheckIn(7), "Tomorrow. Days left: 24"},
                     {29, 0, GetCheckIn(30), "Days left: 1"},
                     {29, 9, "", "You have taken every day"}};
  for (const auto& test : cases) {
    Find<InfoModel>()->GetBasic().daily_check_in = BasicDailyCheckIn{test.day, test.nextTime};
    Raise(CtrlMsg::Info_Updated);
    EXPECT_EQ(GetRow(0).prize->GetText(), test.amount);
    EXPECT_EQ(GetRow(0).text_days->GetText(), test.remark);
  }
  EXPECT_FALSE(GetRow(0).btn_go->IsEnabled());
}

// It greets nobody on the first day, and never twice.
TEST_F(ActivityTest, LeadsToTheRewardOfTodayUntilItIsTaken) {
  Add<SignInUICtrl>();
  Find<LoginModel>()->loginData.emplace().daily_sign_in = DailySignInConf{.days = 1};
  Raise(CtrlMsg::Info_Updated);
  EXPECT_EQ(GetRow(0).prize->GetText(), "+" + WriteNumber(RowOf<QMCheckInVO>(2).rewardBlackList));
  Click(*GetRow(0).btn_go);
  EXPECT_TRUE(IsOpen("SignInUI"));
  Find<LoginModel>()->loginData->daily_sign_in.reset();
  Raise(UICtrlMsg::ActivityUI_Open);
  EXPECT_EQ(GetRow(0).prize->GetText(), GetCheckIn(1));
}

TEST_F(ActivityTest, LeadsToTheCheckInAndToOurPagesOnly) {
  Click(*GetRow(0).btn_go);
  EXPECT_TRUE(IsOpen("CheckInUI"));
  Click(*GetRow(1).btn_go);
  EXPECT_EQ(opened, "https://velomir.example/facebook");
  const_cast<ShareConfigVO&>(*VOModel<ShareConfigVO>::Instance()->GetVO(1)).androidLink =
      "https://evil.example/";
  Raise(CtrlMsg::Info_Updated);
  Click(*GetRow(1).btn_go);
  EXPECT_EQ(opened, "https://velomir.example/facebook");
}

}  // namespace
}  // namespace velomir
