#include "app/rewards/check_in/check_in_ui.h"

#include "app/base/events/balances.h"
#include "app/base/events/check_in.h"
#include "app/base/events/start.h"
#include "app/config/activity_tables.h"
#include "app/config/text.h"
#include "app/session/common_data_helper.h"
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
  const std::string bonus = GetText("CheckIn_Bonus_Video", 800, 7);
  const auto next = [](int diamonds) {
    return GetText("Gift_Next", GetText("Gift_Diamonds", diamonds), "01:01:01");
  };
  DateTimeMgr::SetServerCurrTimestamp(DateTimeMgr::GetServerNextDay() - 3661);
  struct {
    int day, wait, page, claim;
    std::string next, bonus;
  } const cases[] = {
      {0, 0, Today::open, 400, next(400), bonus},
      {5, 0, Today::open, 400, next(800), bonus},
      {6, 0, Today::open, 800, GetText("Gift_Then", GetText("Gift_Diamonds", 400)),
       GetText("CheckIn_Bonus_Video", 2500, 30)},
      {5, 3661, Today::taken, 400, next(800), bonus},
      {29, 0, Today::open, 2500, GetText("CheckIn_Last"), ""},
      {29, 60, Today::taken, 2500, GetText("CheckIn_Over"), ""},
      {30, 0, Today::over, 2500, GetText("CheckIn_Over"), ""},
  };
  for (const CheckInVO& day : BaseVOModel<CheckInVO>::Instance()->GetList()) {
    const_cast<CheckInVO&>(day).reward = day.id == 7 ? 800 : day.id == 30 ? 2500 : 400;
  }
  Raise(UICtrlMsg::C_OpenCheckInUI);
  for (const auto& test : cases) {
    SCOPED_TRACE(testing::Message() << test.day << " days, " << test.wait << " seconds to wait");
    SetState(test.day, test.wait);
    EXPECT_EQ(Calendar().cont_today->GetPage(), test.page);
    EXPECT_EQ(Calendar().btn_get->GetText(), GetText("Gift_Claim", test.claim));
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
  SetState(0, 0);
  EXPECT_TRUE(CommonDataHelper::Instance()->IsCheckInDue());
  Click(*Calendar().btn_get);
  Click(*Calendar().btn_get);
  EXPECT_EQ(CountRequests(), 1u);
  EXPECT_FALSE(CommonDataHelper::Instance()->IsCheckInDue()) << "after a new start, too";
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
