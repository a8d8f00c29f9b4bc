#include "app/rewards/sign_in/sign_in_ui.h"

#include "app/base/events/balances.h"
#include "app/base/events/sign_in.h"
#include "app/config/activity_tables.h"
#include "app/config/text.h"
#include "app/config/written.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "app/support/load_tables.h"
#include "app/support/screen_test.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {
namespace {

struct DailySignInTest : ScreenTest {
  std::optional<DailySignInConf>& signIn = Find<LoginModel>()->loginData.emplace().daily_sign_in;

  DailySignInTest() { Add<SignInUICtrl>(); }
  SignInComponent& Days() { return Shown<SignInComponent>("SignInUI"); }
  static std::string RewardOf(int day, int times = 1) {
    return WriteNumber(times * RowOf<QMCheckInVO>(day).rewardBlackList);
  }
  int GetState(int day) { return dynamic_cast<GiftDayCom&>(*Days().list_days->GetRow(day)).state->GetPage(); }
};

TEST_F(DailySignInTest, ShowsWhoseTurnItIsAndWhatTheNextDayBrings) {
  using State = GiftDayCom::State;
  const auto next = [](int day) {
    return GetText("Gift_Next", GetText("Gift_Diamonds", RewardOf(day)), "05:10:00");
  };
  DateTimeMgr::SetServerCurrTimestamp(DateTimeMgr::GetServerNextDay() - 5 * 3600 - 600);
  signIn = DailySignInConf{.days = 1};
  Raise(CtrlMsg::OpenSignIn);
  EXPECT_EQ(GetState(0), State::done);
  EXPECT_EQ(GetState(1), State::today);
  EXPECT_EQ(GetState(2), State::later);
  EXPECT_EQ(Days().com_lastDay->state->GetPage(), State::bonus);
  EXPECT_EQ(Days().btn_collect->GetText(), GetText("Gift_Claim", RewardOf(2)));
  EXPECT_EQ(Days().text_next->GetText(), next(3));

  signIn->days = 6;
  Raise(CtrlMsg::Module_GiftSwitchChange);
  EXPECT_EQ(Days().com_lastDay->state->GetPage(), State::today);
  EXPECT_EQ(Days().text_next->GetText(), next(1)) << "it begins anew";
}

TEST_F(DailySignInTest, DoublesTheRewardOfSomeDaysForAVideo) {
  signIn = DailySignInConf{.days = 2, .extra_days = {3}, .extra_gots = {0, 0, 0}};
  Raise(CtrlMsg::OpenSignIn);
  EXPECT_EQ(Days().btn_once->GetText(), GetText("Gift_Claim", RewardOf(3)));
  EXPECT_EQ(Days().btn_double->GetText(), GetText("Gift_Claim", RewardOf(3, 2)));
  const auto waiting = [] { return Outbox::Instance()->GetWaiting(C2S_daily_sign_in::wireName); };
  phone.Play("video=closed");
  Click(*Days().btn_double);
  Pass(0.2f);
  EXPECT_TRUE(waiting().empty());
  phone.Play("video=watched");
  Click(*Days().btn_double);
  Pass(0.2f);
  ASSERT_EQ(waiting().size(), 1u);
  EXPECT_EQ(waiting()[0]->data.text, R"({"close":false,"extra":true})");
  EXPECT_FALSE(Days().btn_double->IsEnabled()) << "a second video would bring nothing";

  signIn->extra_gots[2] = 1;
  Raise(CtrlMsg::Module_GiftSwitchChange);
  EXPECT_FALSE(Days().btn_double->IsShown());
}

TEST_F(DailySignInTest, PaysForAVideoThatIsProvedWhileTheRewardIsOnItsWay) {
  signIn = DailySignInConf{.days = 2, .extra_days = {3}, .extra_gots = {0, 0, 0}};
  Raise(CtrlMsg::OpenSignIn);
  phone.Play("video=closed");
  Click(*Days().btn_double);
  Pass(0.2f);
  Click(*Days().btn_once);
  Raise(ChannelRawMsg::OnVideoAdRewarded, R"({"id": "late", "proof": "1"})");
  Pass(0.2f);
  EXPECT_EQ(Outbox::Instance()->GetWaiting(C2S_daily_sign_in::wireName).size(), 2u);
}

TEST_F(DailySignInTest, PaysADayInCashToThoseWhoMayHaveIt) {
  const_cast<QMCheckInVO&>(RowOf<QMCheckInVO>(1)).rewardType = 2;
  signIn = DailySignInConf{};
  Raise(CtrlMsg::OpenSignIn);
  EXPECT_EQ(Days().btn_collect->GetText(), GetText("Gift_Claim", RewardOf(1)));
  Find<InfoModel>()->GetBasic().gifts_switch = true;
  Raise(CtrlMsg::Module_GiftSwitchChange);
  EXPECT_EQ(Days().btn_collect->GetText(), GetText("Gift_Claim", WriteMoney(RowOf<QMCheckInVO>(1).reward)));
}

TEST_F(DailySignInTest, CelebratesWhatWasPaid) {
  WatchCelebrations();
  phone.Play("video=watched");
  const_cast<QMCheckInVO&>(RowOf<QMCheckInVO>(1)).reward = 200;
  for (const bool isCash : {false, true})
    for (const int times : {1, 2}) {
      const_cast<QMCheckInVO&>(RowOf<QMCheckInVO>(1)).rewardType = isCash ? 2 : 1;
      Find<InfoModel>()->GetBasic().gifts_switch = isCash;
      signIn = DailySignInConf{.extra_days = {1}, .extra_gots = {0}};
      Raise(CtrlMsg::OpenSignIn);
      Click(times == 1 ? static_cast<UiObject&>(*Days().btn_once) : *Days().btn_double);
      Pass(0.2f);
      Receive<S2C_daily_sign_in>(
          fmt::format(R"({{"credit": {}, "extra": {}}})", isCash ? 0 : 200 * times, times == 2));
      EXPECT_EQ(celebrated, 200 * times) << isCash;
      Pass(1);
    }
}

TEST_F(DailySignInTest, IsOverWhenTheServerHasAnswered) {
  signIn = DailySignInConf{};
  Raise(CtrlMsg::OpenSignIn);
  EXPECT_TRUE(CommonDataHelper::Instance()->IsSignInDue());
  Click(*Days().btn_collect);
  Click(*Days().btn_collect);
  EXPECT_EQ(Outbox::Instance()->GetWaiting(C2S_daily_sign_in::wireName).size(), 1u);
  EXPECT_FALSE(CommonDataHelper::Instance()->IsSignInDue()) << "after a new start, too";
  Receive<S2C_daily_sign_in>(R"({"credit": 200})");
  Pass(1);
  EXPECT_FALSE(IsOpen("SignInUI"));
  EXPECT_FALSE(CommonDataHelper::Instance()->IsSignInDue());
}

TEST_F(DailySignInTest, PaysThoseWhoDidNotWaitForTheAnswer) {
  signIn = DailySignInConf{};
  Raise(CtrlMsg::OpenSignIn);
  Click(*Days().btn_collect);
  Pass(6);
  Click(*Days().btn_close);
  Pass(1);
  EXPECT_FALSE(IsOpen("SignInUI"));
  Receive<S2C_daily_sign_in>(R"({"credit": 200})");
  EXPECT_FALSE(CommonDataHelper::Instance()->IsSignInDue());
}

}  // namespace
}  // namespace velomir
