#include "app/rewards/check_in/check_in_ui.h"

#include "app/base/events/balances.h"
#include "app/base/events/check_in.h"
#include "app/base/events/start.h"
#include "app/config/activity_tables.h"
#include "app/session/credit_service.h"
#include "app/session/outbox.h"
#include "app/support/screen_test.h"
#include "engine/base/clock.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {
namespace {

struct CheckInTest : ScreenTest {
  int handedBack = 0;

  CheckInTest() {
    Clock::HoldStill();
    Add<CheckInUICtrl>();
    CtrlDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(CtrlMsg::NextGameStartProcess),
                                            {this, &CheckInTest::OnHandedBack});
  }
  ~CheckInTest() override { Clock::Release(); }
  void OnHandedBack() { ++handedBack; }

  // `wait` seconds until the next one.
  static void SetState(int day, int wait) {
    const int now = static_cast<int>(DateTimeMgr::GetServerCurrTimestamp());
    Find<InfoModel>()->GetBasic().daily_check_in = BasicDailyCheckIn{day, wait ? now + wait : 0};
    Raise(CtrlMsg::Info_Updated);
  }
  CheckInComponent& Calendar() { return Shown<CheckInComponent>("CheckInUI"); }
  static std::size_t CountRequests() {
    return Outbox::Instance()->GetWaiting(C2S_daily_check_in::wireName).size();
  }
};

TEST_F(CheckInTest, TellsWhatTodayAndTheNextDaysBring) {
  using Today = CheckInComponent::Today;
  struct {
    int day, wait, page;
    const char *claim, *next, *bonus;
  } const cases[] = {
      {0, 0, Today::open, "Collect 400", "Tomorrow: 400 diamonds", "Next bonus: 800 diamonds on day 7"},
      {5, 0, Today::open, "Collect 400", "Tomorrow: 800 diamonds", "Next bonus: 800 diamonds on day 7"},
      {5, 3661, Today::taken, "Collect 400", "Next: 800 diamonds in 01:01:01",
       "Next bonus: 800 diamonds on day 7"},
      {29, 0, Today::open, "Collect 2,500", "This is the last day of the calendar.", ""},
      {29, 60, Today::taken, "Collect 2,500", "You have taken every day of the calendar. Well done!", ""},
      {30, 0, Today::over, "Collect 2,500", "You have taken every day of the calendar. Well done!", ""},
  };
  for (const CheckInVO& day : BaseVOModel<CheckInVO>::Instance()->GetList()) {
    const_cast<CheckInVO&>(day).reward = day.id == 7 ? 800 : day.id == 30 ? 2500 : 400;
  }
  Raise(UICtrlMsg::C_OpenCheckInUI);
  for (const auto& test : cases) {
    SCOPED_TRACE(testing::Message() << test.day << " days, " << test.wait << " seconds to wait");
    SetState(test.day, test.wait);
    EXPECT_EQ(Calendar().cont_today->GetPage(), test.page);
    EXPECT_EQ(Calendar().btn_get->GetText(), test.claim);
    EXPECT_EQ(Calendar().text_next->GetText(), test.next);
    EXPECT_EQ(Calendar().gp_bonus->IsVisible() ? Calendar().text_bonus->GetText() : "", test.bonus);
    const auto& fifth = dynamic_cast<GiftDayCom&>(*Calendar().list_days->GetRow(5));
    EXPECT_EQ(fifth.state->GetPage(), test.day == 0                     ? GiftDayCom::State::later
                                      : test.day == 5 && test.wait == 0 ? GiftDayCom::State::today
                                                                        : GiftDayCom::State::done);
  }
}

TEST_F(CheckInTest, AsksOnceAndClosesOnlyWhenItIsPaid) {
  Raise(CtrlMsg::OpenCheckIn);
  Click(*Calendar().btn_get);
  Click(*Calendar().btn_get);
  EXPECT_EQ(CountRequests(), 1u);
  Receive<S2C_daily_check_in>("null", "Come back tomorrow!");
  EXPECT_TRUE(IsOpen("CheckInUI"));
  EXPECT_EQ(handedBack, 0);
  Click(*Calendar().btn_get);
  Receive<S2C_daily_check_in>(R"({"credit": 400})");
  Pass(1);
  EXPECT_FALSE(IsOpen("CheckInUI"));
  EXPECT_EQ(handedBack, 1);
  EXPECT_EQ(CreditService::Instance()->GetCredit(), 0) << "the server books it";

  Raise(CtrlMsg::OpenCheckIn);
  Click(*Calendar().btn_close);
  EXPECT_EQ(handedBack, 2);
}

TEST_F(CheckInTest, TakesTheVideoOfItsDay) {
  auto& day = const_cast<CheckInVO&>(*BaseVOModel<CheckInVO>::Instance()->GetVO(1));
  day.video = 1;
  Raise(CtrlMsg::OpenCheckIn);
  phone.Play("video=closed");
  Click(*Calendar().btn_get);
  Pass(1);
  EXPECT_EQ(CountRequests(), 0u);
  phone.Play("video=watched");
  Click(*Calendar().btn_get);
  Pass(1);
  EXPECT_EQ(CountRequests(), 1u);
}

}  // namespace
}  // namespace velomir
