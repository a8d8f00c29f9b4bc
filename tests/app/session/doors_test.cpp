#include "app/session/doors.h"

#include "app/base/events/home.h"
#include "app/base/events/raffle.h"
#include "app/base/events/redeem.h"
#include "app/base/events/sign_in.h"
#include "app/base/events/spin.h"
#include "app/game/challenge/daily_challenge_ui.h"
#include "app/game/round/game_control_ui.h"
#include "app/lobby/home/main_ui_ctrl.h"
#include "app/rewards/activities/activity_ui.h"
#include "app/rewards/check_in/check_in_ui.h"
#include "app/rewards/raffle/raffle_ctrl.h"
#include "app/rewards/raffle/raffle_ui.h"
#include "app/rewards/sign_in/sign_in_ui.h"
#include "app/rewards/spin/spin_model.h"
#include "app/rewards/spin/spin_ui.h"
#include "app/rewards/tasks/task_achievenment_ui.h"
#include "app/session/task_progress_data.h"
#include "app/support/screen_test.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {
namespace {

// Home of a player who has taken everything.
struct DoorsTest : ScreenTest {
  DoorsTest() {
    Add<DailyChallengeModel>();
    Add<DailyChallengeUICtrl>();
    Add<GameControlUICtrl>();
    Add<MainUICtrl>();
    Add<SpinModel>();
    Add<SpinUICtrl>();
    Add<TaskAchievenmentUICtrl>();
    Add<SignInUICtrl>();
    Add<CheckInUICtrl>();
    Add<ActivityUICtrl>();
    Find<LoginModel>()->loginData.emplace();
    Find<InfoModel>()->GetBasic().gifts_switch = true;
    Raise(UICtrlMsg_Logic::Ctrl_MainUI_Open);
  }
  static MainComponent& Home() { return Shown<MainComponent>("MainUI"); }
  // The mark of a button at home, and of the menu that leads there.
  static void ExpectMark(const UiController& mark, Gain gain) {
    Raise(CtrlMsg::Info_Updated);
    EXPECT_EQ(mark.GetPage(), static_cast<int>(gain));
    EXPECT_EQ(Doors::FindGain(UICtrlMsg_Logic::Ctrl_GameModeOpen), gain);
  }
};

TEST_F(DoorsTest, MarkWhatCanBeClaimedOnEveryButtonThatLeadsThere) {
  ExpectMark(*Home().btn_activity->redPoint, Gain::none);
  ExpectMark(*Home().btn_spin->redPoint, Gain::none);

  Find<LoginModel>()->loginData->daily_sign_in = DailySignInConf{.days = 1};
  ExpectMark(*Home().btn_activity->redPoint, Gain::free);
  Find<LoginModel>()->loginData->daily_sign_in.reset();
  Find<InfoModel>()->GetBasic().daily_check_in = BasicDailyCheckIn{.day = 0};
  ExpectMark(*Home().btn_activity->redPoint, Gain::free);
  Find<InfoModel>()->GetBasic().daily_check_in->next_time = 9;
  ExpectMark(*Home().btn_activity->redPoint, Gain::none);

  prefs.daily_challenge["20260101"].state = DailyChallengeModel::State::won;
  ExpectMark(*Home().btn_dailyChallenge->redPoint, Gain::free);
  prefs.daily_challenge.clear();

  TaskProgressData::Instance()->SetCounter("Win_N_Times_in_Common_Mode", 99);
  ExpectMark(*Home().btn_task->redPoint, Gain::video);
  Find<SpinModel>()->DrawPrize();
  ExpectMark(*Home().btn_spin->redPoint, Gain::free);
}

TEST_F(DoorsTest, StandOnlyWhereTheyLeadSomewhere) {
  EXPECT_TRUE(Home().btn_spin->IsVisible());
  EXPECT_FALSE(Home().btn_invite->IsVisible()) << "this build has none";
  EXPECT_FALSE(Home().btn_raffle->IsVisible());
  Add<RaffleModel>().extraInfo.emplace().is_free = 1;
  Add<RaffleUICtrl>();
  ExpectMark(*Home().btn_raffle->redPoint, Gain::free);
  EXPECT_TRUE(Home().btn_raffle->IsVisible());
  Find<InfoModel>()->GetBasic().gifts_switch = false;
  ExpectMark(*Home().btn_raffle->redPoint, Gain::none);
  EXPECT_FALSE(Home().btn_raffle->IsVisible()) << "not for this player";
}

}  // namespace
}  // namespace velomir
