#include <gtest/gtest.h>

#include "app/base/events/raffle.h"
#include "app/base/events/settings.h"
#include "app/base/events/themes.h"
#include "app/config/item_tables.h"
#include "app/game/themes/themes_ui.h"
#include "app/rewards/raffle/raffle_model.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "framework/core/config_mgr.h"
#include "framework/core/module_mgr.h"
#include "support/bad_network.h"

namespace velomir {
namespace {

// Orders have tests of their own for that.
TEST(SlowConnection, HoldsNobodyUp) {
  PlayedServer server;
  using enum BadNetwork::Trouble;
  BadNetwork network(server.Port(), {Late, Late, Late});
  PlayedGame game("ws://127.0.0.1:" + network.Port());
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  server.Do([](server::Game& game) { game.database.Run("UPDATE players SET credit = 9000"); });
  game.Kill();
  network.Delay(2 * PlayedGame::kSlow);
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  game.CloseGreetings();
  ASSERT_TRUE(game.PlayUntil([] { return Outbox::Instance()->IsSettled(); }));

  Raise(UICtrlMsg::C_OpenAgeUI);
  auto& age = Shown<AgeCom>("AgeUI");
  age.input_year->SetText("1990");
  age.input_month->SetText("5");
  ClickTwice(*age.btn_confirm);
  SayYes();
  EXPECT_TRUE(game.PlayUntil([] { return !IsOpen("AgeUI"); }));
  EXPECT_TRUE(CommonDataHelper::Instance()->IsGiftsSwitchOn());

  const ThemeConfigVO& theme = *BaseVOModel<ThemeConfigVO>::Instance()->GetVO(10002);
  Raise(UICtrlMsg_Logic::Ctrl_ThemesOpen);
  Find<ThemesUICtrl>()->Buy(theme, false);
  SayYesWhenAsked();
  EXPECT_TRUE(game.PlayUntil([&] { return CommonDataHelper::Instance()->OwnsSkin(theme); }));

  ASSERT_TRUE(game.PlayUntil([] { return Find<RaffleModel>()->extraInfo.has_value(); }));
  game.Play(2);  // the player looks at what was bought
  Raise(CtrlMsg::BuyTicketMsg, 0);
  SayYesWhenAsked();
  EXPECT_TRUE(game.PlayUntil([] { return Find<RaffleModel>()->extraInfo->ticket > 0; }));

  EXPECT_TRUE(game.SignIn());
}

}  // namespace
}  // namespace velomir
