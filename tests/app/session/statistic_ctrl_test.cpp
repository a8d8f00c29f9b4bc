#include "app/session/statistic_ctrl.h"

#include <gmock/gmock.h>

#include "app/base/events/balances.h"
#include "app/base/events/start.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/preferences_mgr.h"
#include "app/session/statistic_const.h"
#include "app/session/user_session_ctrl.h"
#include "app/support/played_game.h"
#include "app/support/screen_test.h"

namespace velomir {
namespace {

using Events = std::vector<std::string>;
using testing::ElementsAre;

struct StatisticsTest : ScreenTest {
  std::shared_ptr<Events> events = std::make_shared<Events>();

  StatisticsTest() {
    Add<StatisticCtrl>();
    phone.countEvent = [told = events](const std::string& event) { told->push_back(event); };
  }
  Events Take() { return std::exchange(*events, {}); }
};

TEST_F(StatisticsTest, TellWhetherThereIsCash) {
  Raise(CtrlMsg::Game_Start);
  EXPECT_THAT(Take(), ElementsAre("player: PayPal_turn_on 0", "PayPal_turn_on 0"));
  Find<InfoModel>()->GetBasic().gifts_switch = true;
  Pass(2.9f);
  Raise(CtrlMsg::Module_GiftSwitchChange);
  EXPECT_THAT(Take(), ElementsAre("player: PayPal_turn_on 1", "PayPal_turn_on 1", "gifts_switch_on",
                                  "gifts_switch_open_duration 2"));
  StatisticCtrl::LogPayPalEvent(StatisticConst::PayPal_click);
  EXPECT_THAT(Take(), ElementsAre("player: PayPal_click 1", "PayPal_click"));
}

// As an analyst reads it: nothing until the player agrees, and nothing twice.
TEST(Statistics, TellOfAFirstDayInOrder) {
  Events events;
  PlayedServer server;
  PlayedGame game(server.Url());
  auto& phone = dynamic_cast<DesktopHost&>(Host::Current());
  phone.Play("video=watched");
  phone.countEvent = [&](const std::string& event) {
    // How long something took is different every time.
    if (!event.starts_with("networkavailable_") && !event.starts_with("gifts_switch_open_duration")) {
      events.push_back(event);
    }
  };
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  game.Play(0.2f);
  EXPECT_THAT(events, ElementsAre());

  PreferencesMgr::Instance()->isAgreePrivacy = true;
  game.Play(0.2f);
  ASSERT_TRUE(game.TellAge());
  PreferencesMgr::Instance()->coin += 100;
  game.Play(0.2f);
  ChannelMgr::Instance()->ShowRewardVideo({}, "Task");
  game.Play(0.2f);
  PreferencesMgr::Instance()->coin -= 30;
  game.Play(0.2f);
  EXPECT_THAT(
      events,
      ElementsAre("player: PayPal_turn_on 0", "PayPal_turn_on 0", "player: PayPal_turn_on 1",
                  "PayPal_turn_on 1", "gifts_switch_on", "player: Paypal_homepage 1", "Paypal_homepage",
                  "new_user_video_ad_play Task",
                  "advert: played video RewardVideo_fs_mediation RewardVideo_fs_mediation impression 0.01",
                  "new_user_video_ad_complete",
                  R"(fb_mobile_spent_credits -30 {"fb_content_id":"Coin_Null","fb_content_type":"Coin"})"));
}

}  // namespace
}  // namespace velomir
