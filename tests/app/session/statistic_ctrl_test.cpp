#include "app/session/statistic_ctrl.h"

#include <gmock/gmock.h>

#include "app/base/events/balances.h"
#include "app/base/events/start.h"
#include "app/protocol/profile.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/preferences_mgr.h"
#include "app/session/statistic_const.h"
#include "app/session/user_session_ctrl.h"
#include "app/support/played_game.h"
#include "app/support/screen_test.h"
#include "framework/net/ws_net_mgr.h"

namespace velomir {
namespace {

using Events = std::vector<std::string>;
using testing::ElementsAre;

// The desktop's phone, which also writes down what the statistics are told: each event with its values.
struct Analyst : DesktopHost {
  Events events;

  std::optional<Value> Call(const std::string& method, const Values& arguments) override {
    const bool isOfPlayer = method.starts_with("logUser");
    if (isOfPlayer || method.starts_with("velomir_onEvent") || method.starts_with("velomir_onFBEvent")) {
      std::string event = isOfPlayer ? "player:" : "";
      for (const Value& value : arguments) event += (&value == &arguments[0] ? "" : " ") + Write(value);
      events.push_back(event);
    }
    return DesktopHost::Call(method, arguments);
  }
  static std::string Write(const Value& value) {
    if (const auto* text = std::get_if<std::string>(&value)) return *text;
    if (const auto* whole = std::get_if<int>(&value)) return std::to_string(*whole);
    if (const auto* number = std::get_if<double>(&value)) return fmt::format("{}", *number);
    return "";
  }
};

struct StatisticsTest : ScreenTest {
  StatisticsTest() : ScreenTest(Owned<DesktopHost>(new Analyst)) { Add<StatisticCtrl>(); }
  Events Take() { return std::exchange(static_cast<Analyst&>(phone).events, {}); }
};

TEST_F(StatisticsTest, TellWhetherThereIsCash) {
  Raise(CtrlMsg::Game_Start);
  EXPECT_THAT(Take(), ElementsAre("player:PayPal_turn_on 0", "PayPal_turn_on 0"));
  Find<InfoModel>()->GetBasic().gifts_switch = true;
  Pass(2.9f);
  Raise(CtrlMsg::Module_GiftSwitchChange);
  EXPECT_THAT(Take(), ElementsAre("player:PayPal_turn_on 1", "PayPal_turn_on 1", "gifts_switch_on",
                                  "gifts_switch_open_duration 2"));
  StatisticCtrl::LogPayPalEvent(StatisticConst::PayPal_click);
  EXPECT_THAT(Take(), ElementsAre("player:PayPal_click 1", "PayPal_click"));
}

// As an analyst reads it. What other features tell in between is left out.
TEST(Statistics, TellOfAFirstDayInOrder) {
  PlayedServer server;
  PlayedGame game(server.Url());
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  PreferencesMgr::Instance()->isAgreePrivacy = true;
  PreferencesMgr::Instance()->Flush();  // the player puts the phone away
  game.Kill();

  auto* phone = new Analyst;
  Host::Use(Owned<Host>(phone));
  phone->Play("video=watched");
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  C2S_set_personal age;
  age.data.birth = "1990-05";
  WSNetMgr::Instance()->Send(age);
  ASSERT_TRUE(game.PlayUntil([] { return CommonDataHelper::Instance()->IsGiftsSwitchOn(); }));
  PreferencesMgr::Instance()->coin += 100;
  game.Play(0.2f);
  ChannelMgr::Instance()->ShowRewardVideo({}, "Task");
  game.Play(0.2f);
  PreferencesMgr::Instance()->coin -= 30;
  game.Play(0.2f);

  const Events expected = {
      "init_loading_page",
      "fb_mobile_activate_app",
      "PayPal_turn_on 0",
      "init_main_page",
      "PayPal_turn_on 1",
      "gifts_switch_on",
      "Paypal_homepage",
      "video_ad_play Task",
      "video_ad_complete",
      R"(fb_mobile_spent_credits -30 {"fb_content_id":"Coin_Null","fb_content_type":"Coin"})",
  };
  Events events = phone->events;
  std::erase_if(events, [&](const std::string& event) { return std::ranges::count(expected, event) == 0; });
  EXPECT_EQ(events, expected);
}

}  // namespace
}  // namespace velomir
