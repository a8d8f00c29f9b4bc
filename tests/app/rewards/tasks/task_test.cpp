#include "app/base/events/days.h"
#include "app/base/events/home.h"
#include "app/base/events/round.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/config/activity_tables.h"
#include "app/config/text.h"
#include "app/config/written.h"
#include "app/rewards/tasks/task_achievenment_ui.h"
#include "app/session/credit_service.h"
#include "app/session/player_game_data.h"
#include "app/session/task_progress_data.h"
#include "app/support/screen_test.h"
#include "framework/core/config_mgr.h"

namespace velomir {
namespace {

struct TaskTest : ScreenTest {
  TaskTest() { Add<TaskAchievenmentUICtrl>(); }
  TaskAchievementsComponent& Open() {
    Raise(UICtrlMsg::C_OpenTaskAchievementUI);
    Pass(0.5f);
    return Shown<TaskAchievementsComponent>("TaskAchievenmentUI");
  }
  static GoalRowCom& Row(const TaskAchievementsComponent& window, int index) {
    return dynamic_cast<GoalRowCom&>(*window.list_taskTreeList->GetRow(index));
  }
};

std::vector<QMTaskVO> ListSteps(TaskGroup group, const std::string& task) {
  std::vector<QMTaskVO> steps = BaseVOModel<QMTaskVO>::Instance()->GetList();
  std::erase_if(steps, [&](const QMTaskVO& step) {
    return step.taskKey != task || step.isAchieve() != (group == TaskGroup::achievements);
  });
  return steps;
}

TEST_F(TaskTest, TheNextStepTakesThePlaceOfAClaimedOne) {
  const auto wins = ListSteps(TaskGroup::achievements, "Win_N_Times_in_Common_Mode");
  const auto videos = ListSteps(TaskGroup::achievements, "Watch_N_videos");
  const int won = wins[1].value + 1;
  prefs.life = {{"Win_N_Times_in_Common_Mode", won}, {"Watch_N_videos", videos[0].value}};
  TaskAchievementsComponent& window = Open();
  window.cont_group->Select(TaskAchievementsComponent::Group::achievements);
  Pass(0.1f);
  EXPECT_EQ(Row(window, 1).GetText(), videos[0].GetName()) << "what can be claimed comes first";
  for (int step = 0; step < 2; ++step) {
    EXPECT_EQ(Row(window, 0).GetText(), wins[step].GetName());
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
  EXPECT_EQ(Row(window, 0).GetText(), wins[2].GetName());
  EXPECT_EQ(Row(window, 0).fraction->GetText(), WriteProgress(won, wins[2].value));
  EXPECT_EQ(Row(window, 0).state->GetPage(), GoalRowCom::State::play);
}

TEST_F(TaskTest, LeadsToTheCardTable) {
  std::string way;
  const auto note = [&](UICtrlEvent event, const char* what) {
    UICtrlDispatcher::Instance()->AddListener(event.number, {this, [&way, what] { way += what; }});
  };
  note(UICtrlMsg_Logic::Ctrl_MainUI_Close, "home closes, ");
  GamePlayDispatcher::Instance()->AddListener(GamePlayMsg_Logic::GameControlUIEvent_Start.number,
                                              {this, [&way] { way += "a deal"; }});
  PlayerGameData::Instance()->EndRound();
  Click(*Row(Open(), 0).btn_play);
  EXPECT_EQ(way, "home closes, a deal");
}

TEST_F(TaskTest, EverySentenceFitsItsRow) {
  GoalRowCom& row = Row(Open(), 0);
  const auto& label = dynamic_cast<const UiText&>(*row.FindPart("label"));
  for (const QMTaskVO& step : BaseVOModel<QMTaskVO>::Instance()->GetList()) {
    row.SetText(step.GetName());
    EXPECT_EQ(label.GetBlock().GetText(), step.GetName());
  }
}

TEST_F(TaskTest, ANewDayStartsTheDailyOnesAfreshInTheOpenWindow) {
  const int won = ListSteps(TaskGroup::daily, "Win_N_Times_in_Common_Mode")[0].value;
  prefs.daily["Win_N_Times_in_Common_Mode"] = prefs.life["Win_N_Times_in_Common_Mode"] = won;
  TaskAchievementsComponent& window = Open();
  const int count = window.list_taskTreeList->GetCount();
  EXPECT_EQ(window.text_time->GetText(), GetText("Task_Collect", "00:00"));
  Click(*Row(window, 0).btn_claim);
  Pass(0.2f);
  EXPECT_EQ(window.list_taskTreeList->GetCount(), count - 1) << "what is done leaves the list at once";
  EXPECT_EQ(window.text_time->GetText(), GetText("Task_Next", "00:00"));
  Raise(CtrlMsg::NewDays);
  Pass(0.1f);
  ASSERT_EQ(window.list_taskTreeList->GetCount(), count);
  const std::string spins = ListSteps(TaskGroup::daily, "play_N_Free_Lucky_Spin")[0].GetName();
  for (int row = 0; row < count; ++row) {
    EXPECT_NE(Row(window, row).GetText(), spins) << "there is no wheel here";
    EXPECT_EQ(Row(window, row).state->GetPage(), GoalRowCom::State::play);
    EXPECT_EQ(Row(window, row).bar->GetValue(), 0);
  }
  EXPECT_EQ(prefs.life["Win_N_Times_in_Common_Mode"], won);
}

TEST_F(TaskTest, NewOnesComeWhenTheirDateIsOver) {
  const DateTime now = DateTimeMgr::GetServerCurrDateTime();
  const auto left = [&](int days) {
    prefs.date = DateTimeMgr::DateTimeToYYYYMMDD({now.year, now.month, now.day + days});
    return TaskProgressData::GetEndOfDay() - DateTimeMgr::GetServerCurrTimestamp();
  };
  EXPECT_LE(left(-1), 0) << "after midnight, until they are there";
  EXPECT_GT(left(0), 0);
  EXPECT_GT(left(1), 86400) << "after a journey to the west";
}

TEST_F(TaskTest, AnEmptyGroupGoesWithItsLastTask) {
  for (const QMTaskVO& step : BaseVOModel<QMTaskVO>::Instance()->GetList()) {
    if (!step.isAchieve()) TaskProgressData::Instance()->RecordDailyTaskClaim(step.taskKey, step.value, {});
  }
  const TaskAchievementsComponent& window = Open();
  EXPECT_EQ(window.cont_group->GetPage(), TaskAchievementsComponent::Group::achievements);
  EXPECT_GT(window.list_taskTreeList->GetCount(), 0);
  EXPECT_FALSE(window.btn_daily->IsShown());
  EXPECT_TRUE(window.text_time->IsShown()) << "new ones come";
}

TEST_F(TaskTest, PaysCashWhileItIsOnAndEachStepOnce) {
  const QMTaskVO step = ListSteps(TaskGroup::daily, "Win_N_Times_in_Common_Mode")[0];
  prefs.daily["Win_N_Times_in_Common_Mode"] = step.value;
  TaskAchievementsComponent& window = Open();
  phone.Play("video=closed");
  Click(*Row(window, 0).btn_claim);
  phone.Play("video=watched");
  Find<InfoModel>()->GetBasic().gifts_switch = true;
  Pass(1.1f);
  EXPECT_EQ(Row(window, 0).prize->GetText(), "+" + WriteMoney(step.rewardPapal));
  EXPECT_EQ(window.text_outlook->GetText(), PPCardCtrl::GetOutlook().text);
  Click(*Row(window, 0).btn_claim);
  Click(*Row(window, 0).btn_claim);
  Pass(0.5f);
  EXPECT_FLOAT_EQ(static_cast<float>(CreditService::Instance()->GetPP()), step.rewardPapal);
}

}  // namespace
}  // namespace velomir
