#include "app/base/events/days.h"
#include "app/config/activity_tables.h"
#include "app/config/written.h"
#include "app/rewards/tasks/task_achievenment_ui.h"
#include "app/session/credit_service.h"
#include "app/session/task_progress_data.h"
#include "app/support/screen_test.h"
#include "framework/core/config_mgr.h"

namespace velomir {
namespace {

struct TaskTest : ScreenTest {
  TaskTest() { Add<TaskAchievenmentUICtrl>(); }
  TaskAchievementsCom& Open() {
    Raise(UICtrlMsg::C_OpenTaskAchievementUI);
    Pass(0.5f);
    return Shown<TaskAchievementsCom>("TaskAchievenmentUI");
  }
  static GoalRowCom& Row(const TaskAchievementsCom& window, int index) {
    return dynamic_cast<GoalRowCom&>(*window.list_taskTreeList->GetRow(index));
  }
};

TEST_F(TaskTest, TheNextStepTakesThePlaceOfAClaimedOne) {
  prefs.life = {{"Win_N_Times_in_Common_Mode", 60}, {"Watch_N_videos", 49}, {"All_Time_N_COMBO", 3}};
  TaskAchievementsCom& window = Open();
  window.cont_group->Select(TaskAchievementsCom::Group::achievements);
  Pass(0.1f);
  EXPECT_EQ(Row(window, 1).GetText(), "Watch 50 videos") << "nearly done comes second";
  for (const char* step : {"Win 30 normal rounds", "Win 50 normal rounds"}) {
    EXPECT_EQ(Row(window, 0).GetText(), step);
    const int before = CreditService::Instance()->GetCredit();
    const std::string reward = Row(window, 0).prize->GetText();
    phone.Play("video=closed");
    Click(*Row(window, 0).btn_claim);
    Pass(0.2f);
    EXPECT_EQ(CreditService::Instance()->GetCredit(), before);
    phone.Play("video=watched");
    Click(*Row(window, 0).btn_claim);
    Pass(0.2f);
    EXPECT_EQ("+" + WriteNumber(CreditService::Instance()->GetCredit() - before), reward);
  }
  EXPECT_EQ(Row(window, 0).GetText(), "Win 150 normal rounds");
  EXPECT_EQ(Row(window, 0).fraction->GetText(), "60/150");
  EXPECT_EQ(Row(window, 0).state->GetPage(), GoalRowCom::State::play);
}

TEST_F(TaskTest, EverySentenceFitsItsRow) {
  GoalRowCom& row = Row(Open(), 0);
  const auto& label = dynamic_cast<const UiText&>(*row.FindPart("label"));
  for (const QMTaskVO& step : VOModel<QMTaskVO>::Instance()->GetList()) {
    row.SetText(step.GetName());
    EXPECT_EQ(label.GetBlock().GetText(), step.GetName());
  }
}

TEST_F(TaskTest, ANewDayStartsTheDailyOnesAfreshInTheOpenWindow) {
  prefs.daily["Win_N_Times_in_Common_Mode"] = prefs.life["Win_N_Times_in_Common_Mode"] = 6;
  TaskAchievementsCom& window = Open();
  Click(*Row(window, 0).btn_claim);
  Pass(0.2f);
  EXPECT_EQ(Row(window, 0).state->GetPage(), GoalRowCom::State::done);
  Raise(CtrlMsg::NewDays);
  Pass(0.1f);
  ASSERT_EQ(window.list_taskTreeList->GetCount(), 4)
      << "there is no wheel here, so that its task isn't listed";
  for (int row = 0; row < 4; ++row) {
    EXPECT_EQ(Row(window, row).state->GetPage(), GoalRowCom::State::play);
    EXPECT_EQ(Row(window, row).bar->GetValue(), 0);
  }
  EXPECT_EQ(prefs.life["Win_N_Times_in_Common_Mode"], 6);
}

TEST_F(TaskTest, PaysCashWhileItIsOnAndEachStepOnce) {
  Find<InfoModel>()->GetBasic().gifts_switch = true;
  prefs.daily["Win_N_Times_in_Common_Mode"] = 6;
  TaskAchievementsCom& window = Open();
  EXPECT_EQ(Row(window, 0).prize->GetText(), "+$0.01");
  Click(*Row(window, 0).btn_claim);
  Click(*Row(window, 0).btn_claim);
  Pass(0.5f);
  EXPECT_FLOAT_EQ(static_cast<float>(CreditService::Instance()->GetPP()), 0.01f);
}

}  // namespace
}  // namespace velomir
