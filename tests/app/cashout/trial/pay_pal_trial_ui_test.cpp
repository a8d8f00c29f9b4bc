#include "app/cashout/trial/pay_pal_trial_ui.h"

#include "app/cashout/trial/pay_pal_card_model.h"
#include "app/cashout/trial/pay_pal_trial_friends_ui.h"
#include "app/cashout/trial/pay_pal_trial_model.h"
#include "app/lobby/dialogs/tips_ui.h"
#include "app/rewards/activities/activity_ui.h"
#include "app/session/info_ctrl.h"
#include "app/session/outbox.h"
#include "app/support/screen_test.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {
namespace {

struct TrialTest : ScreenTest {
  TrialTest() {
    Add<PayPalTrialUICtrl>();
    Add<PayPalTrialFriendsUICtrl>();
    Find<InfoModel>()->GetBasic().gifts_switch = true;
    Find<LoginModel>()->loginData.emplace().conf.emplace().paypal_trial = {
        .ads_cooldown_time = 60,
        .ads_daily_limit = 2,
        .ads_cooling_time_threshold = 1,
        .ads_reduce_time = 1,
        .first_redeem_usd = 1,
        .require_friends_count = 1,
        .require_online_time = 24,
    };
  }
  // Hours in the game, videos today, and the seconds since the last one.
  std::string Tell(double hours, int videos = 0, int since = 3600) {
    const auto last = DateTimeMgr::GetServerCurrTimestamp() - since;
    Receive<S2C_info>(fmt::format(
        R"({{"paypal_trial": {{"valid_online_time": {}, "today_watchad_cnt": {}, "last_ad_time": {}}}}})",
        static_cast<int>(hours * 3600), videos, last));
    return Screen().cont_state->GetPageName();
  }
  PayPalTrialComponent& Screen() { return Shown<PayPalTrialComponent>("PayPalTrialUI"); }

  PayPalTrialModel& trial = Add<PayPalTrialModel>();
};

TEST_F(TrialTest, LeadsOverTimeAndFriendsToTheCard) {
  EXPECT_FALSE(trial.CanRedeem()) << "nothing is known yet";
  Add<ActivityUICtrl>();
  Raise(UICtrlMsg::ActivityUI_Open);
  const UiList& activities = *Shown<SprintActivityBinding>("ActivityUI").list_activities;
  const int others = activities.GetCount();
  Receive<S2C_info>(R"({"paypal_trial": {}})");
  ASSERT_EQ(activities.GetCount(), others + 1);
  Click(*dynamic_cast<SprintActivityListCom&>(*activities.GetRow(0)).btn_go);
  EXPECT_EQ(UIMgr::Instance()->GetFrontDialog()->uiName, "PayPalTrialUI");
  EXPECT_EQ(Tell(10), "video");
  EXPECT_EQ(Tell(10, 1, 5), "paused");
  EXPECT_EQ(Tell(10, 2), "waiting") << "the day's videos are used up";
  EXPECT_EQ(Tell(23.5), "waiting") << "it is almost over";
  EXPECT_EQ(Tell(24), "friends");
  Click(*Screen().btn_friends);
  EXPECT_FALSE(IsOpen("PayPalTrialFriendsUI"));
  Receive<S2C_friends_info>(R"({"result": [{"uid": "b", "nick": "Bob"}]})");
  EXPECT_EQ(Screen().cont_state->GetPageName(), "ready");
  EXPECT_TRUE(trial.CanRedeem());
  EXPECT_EQ(Add<PayPalCardModel>().GetRedeemList()[0].id, PayPalCardModel::kTrialId);
  Click(*Screen().btn_friends);
  EXPECT_TRUE(IsOpen("PayPalTrialFriendsUI"));
  Receive<S2C_info>(R"({"paypal_trial": {"is_got": true, "valid_online_time": 90000}})");
  EXPECT_FALSE(trial.CanRedeem());
  EXPECT_EQ(Screen().cont_state->GetPageName(), "taken");
  EXPECT_GT(Find<PayPalCardModel>()->GetRedeemList()[0].id, 0);
}

TEST_F(TrialTest, CallsFriendsWhoHaveStayedAway) {
  Add<InfoCtrl>();
  Add<TipsUICtrl>();
  Receive<S2C_friends_info>(R"({"result": [{"nick": "Ann"}, {"nick": "Bob", "asleep": true}]})");
  Receive<S2C_info>(R"({"invite_wakeup": {"can_wakeup": true}})");
  Raise(UICtrlMsg::PayPalTrialFriendsUI_Open);
  UiList& friends = *Shown<PaypalTrialFriendsBinding>("PayPalTrialFriendsUI").list_friends;
  const auto getButton = [&](int row) -> UiButton& {
    return *dynamic_cast<TrialFriendCom&>(*friends.GetRow(row)).btn_wakeUp;
  };
  EXPECT_FALSE(getButton(0).IsShown());
  Click(getButton(1));
  EXPECT_FALSE(IsOpen("TipsUI")) << "the server hasn't heard of it";
  Receive<S2C_invite_wakeup>("{}");
  EXPECT_TRUE(IsOpen("TipsUI"));
  Receive<S2C_info>(R"({"invite_wakeup": {"can_wakeup": false}})");
  EXPECT_FALSE(getButton(1).IsShown());
}

// Whoever leaves the game open in their pocket hasn't played.
TEST_F(TrialTest, CountsTheTimeAsTheServerDoes) {
  Raise(UICtrlMsg::PayPalTrialUI_Open);
  Receive<S2C_friends_info>(R"({"result": [{"uid": "b", "nick": "Bob"}]})");
  Tell(23.9);
  DateTimeMgr::SetServerCurrTimestamp(DateTimeMgr::GetServerCurrTimestamp() + 3600);
  Pass(2);
  EXPECT_FALSE(trial.CanRedeem());
  EXPECT_EQ(Tell(23.9), "waiting");
  EXPECT_EQ(Screen().text_left->value->GetText(), "06:00");
  EXPECT_EQ(Tell(24), "ready");
}

TEST_F(TrialTest, SavesTimeWithAVideo) {
  Raise(UICtrlMsg::PayPalTrialUI_Open);
  Tell(10);
  phone.Play("video=watched");
  Click(*Screen().btn_video);
  Pass(0.2f);
  EXPECT_EQ(Outbox::Instance()->GetWaiting("C2S_paypaltrial_reduce_time").size(), 1u);
}

}  // namespace
}  // namespace velomir
