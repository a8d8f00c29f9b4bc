#include "app/rewards/activities/activity_ui.h"

#include "app/base/events/balances.h"
#include "app/config/activity_tables.h"
#include "app/config/text.h"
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
    phone.openPage = [this](const std::string& address) {
      opened = address;
      return true;
    };
    Raise(UICtrlMsg::ActivityUI_Open);
  }
  SprintActivityListCom& GetRow(int index) {
    return dynamic_cast<SprintActivityListCom&>(
        *Shown<SprintActivityBinding>("ActivityUI").list_activities->GetRow(index));
  }
};

TEST_F(ActivityTest, TellsWhatTheCheckInsBringAndHowManyAreLeft) {
  double all = 0;
  for (const CheckInVO& day : BaseVOModel<CheckInVO>::Instance()->GetList()) all += day.reward;
  struct {
    int day, nextTime;
    std::string remark;
  } const cases[] = {{0, 0, GetText("Activity_Days_Left", 30, 30)},
                     {5, 9, GetText("Activity_Days_Left", 30, 24)},
                     {29, 0, GetText("Activity_Days_Left", 30, 1)},
                     {29, 9, GetText("Activity_Over")}};
  for (const auto& test : cases) {
    Find<InfoModel>()->GetBasic().daily_check_in = BasicDailyCheckIn{test.day, test.nextTime};
    Raise(CtrlMsg::Info_Updated);
    EXPECT_EQ(GetRow(0).prize->GetText(), WriteNumber(all));
    EXPECT_EQ(GetRow(0).text_days->GetText(), test.remark);
  }
  EXPECT_FALSE(GetRow(0).btn_go->IsEnabled());
}

// It greets nobody on the first day, and never twice.
TEST_F(ActivityTest, LeadsToTheRewardOfTodayUntilItIsTaken) {
  Add<SignInUICtrl>();
  Find<LoginModel>()->loginData.emplace().daily_sign_in = DailySignInConf{.days = 1};
  Raise(CtrlMsg::Info_Updated);
  EXPECT_EQ(GetRow(1).prize->GetText(), "+" + WriteNumber(RowOf<QMCheckInVO>(2).rewardBlackList));
  Click(*GetRow(1).btn_go);
  EXPECT_TRUE(IsOpen("SignInUI"));
  Find<LoginModel>()->loginData->daily_sign_in.reset();
  Raise(AppMsg::KeyCode_Escape);
  Pass(1.1f);
  EXPECT_EQ(GetRow(0).GetText(), GetText("Activity_CheckIn"));
  EXPECT_EQ(GetRow(1).GetText(), GetText("Facebook"));
}

TEST_F(ActivityTest, LeadsToTheScreensThatTheTableNames) {
  const_cast<ShareConfigVO&>(*BaseVOModel<ShareConfigVO>::Instance()->GetVO(2)).jump = "CheckIn";
  Raise(CtrlMsg::Info_Updated);
  Click(*GetRow(2).btn_go);
  EXPECT_TRUE(IsOpen("CheckInUI"));
  EXPECT_EQ(opened, "");
}

TEST_F(ActivityTest, LeadsToTheCheckInAndToOurPagesOnly) {
  Click(*GetRow(0).btn_go);
  EXPECT_TRUE(IsOpen("CheckInUI"));
  Click(*GetRow(1).btn_go);
  EXPECT_EQ(opened, "https://velomir.example/facebook");
  auto& page = const_cast<ShareConfigVO&>(*BaseVOModel<ShareConfigVO>::Instance()->GetVO(1));
  for (const char* address : {"https://evil.example/", "https://notfacebook.com/", "file:///etc", ""}) {
    page.androidLink = address;
    Raise(CtrlMsg::Info_Updated);
    Click(*GetRow(1).btn_go);
    EXPECT_EQ(opened, "https://velomir.example/facebook") << address;
  }
  page.androidLink = "https://www.facebook.com/velomir";
  Raise(CtrlMsg::Info_Updated);
  Click(*GetRow(1).btn_go);
  EXPECT_EQ(opened, page.androidLink);
}

}  // namespace
}  // namespace velomir
