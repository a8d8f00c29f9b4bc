#include "app/lobby/age_ui.h"

#include <gmock/gmock.h>

#include "app/boot/events.h"
#include "app/rewards/common_data_helper.h"
#include "app/session/played_game.h"
#include "framework/core/date_time_mgr.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

struct AgeTest : testing::Test, Tracked {
  AgeTest() {
    game.Start();
    if (!game.PlayUntilStarted()) throw std::runtime_error("The game doesn't start");
  }
  // From here on there is something to redeem.
  void OfferRedeem() {
    UICtrlDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(UICtrlMsg::C_OpenRedeemUI),
                                              {this, &AgeTest::OnRedeem});
    UICtrlDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(UICtrlMsg::C_OpenTipsUI),
                                              {this, &AgeTest::OnTip});
  }
  void OnRedeem() { ++redeemed; }
  void OnTip(std::string text) { tip = std::move(text); }

  static bool IsAsked() { return UIMgr::Instance()->IsExistUI("AgeUI"); }
  void Answer(const char* month, const char* year) {
    auto& dialog = dynamic_cast<AgeComponent&>(*UIMgr::Instance()->GetDynamicUI("AgeUI")->baseUI);
    dialog.input_month->SetText(month);
    dialog.input_year->SetText(year);
    dialog.btn_confirm->onClick(*dialog.btn_confirm);
  }

  PlayedServer server;
  PlayedGame game{server.Url()};
  CommonDataHelper& player = *CommonDataHelper::Instance();
  int redeemed = 0;
  std::string tip;
};

TEST_F(AgeTest, IsAskedAfterTheFirstRoundAndNeverAgain) {
  game.Play(1);
  EXPECT_FALSE(IsAsked());
  Raise(GamePlayMsg_Logic::GameControlUIEvent_Start);
  ASSERT_TRUE(IsAsked());
  UIMgr::Instance()->CloseAllUI();
  game.Play(1);
  Raise(GamePlayMsg_Logic::GameControlUIEvent_Start);
  EXPECT_FALSE(IsAsked());
}

TEST_F(AgeTest, IsAskedUntilItIsStated) {
  OfferRedeem();
  player.OpenGiftRedeem();
  ASSERT_TRUE(IsAsked());
  Answer("13", "1990");
  EXPECT_TRUE(game.PlayUntil([&] { return !tip.empty(); }));
  EXPECT_TRUE(IsAsked());
  Answer("5", "1990");
  EXPECT_TRUE(game.PlayUntil([&] { return redeemed == 1; }));
  EXPECT_TRUE(player.IsGiftsSwitchOn());
  game.Play(1);
  EXPECT_FALSE(IsAsked());
  player.OpenGiftRedeem();
  EXPECT_EQ(redeemed, 2);
}

TEST_F(AgeTest, KeepsCashFromTheYoung) {
  OfferRedeem();
  player.OpenCashRedeem();
  ASSERT_TRUE(IsAsked());
  Answer("01", std::to_string(DateTimeMgr::GetServerCurrDateTime().year - 10).c_str());
  EXPECT_TRUE(game.PlayUntil([&] { return tip == "Cash and gift cards are for players of 18 and over."; }));
  EXPECT_FALSE(player.IsGiftsSwitchOn());
  player.OpenGiftRedeem();
  EXPECT_EQ(redeemed, 0);
}

}  // namespace
}  // namespace velomir
