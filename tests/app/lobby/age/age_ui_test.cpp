#include "app/lobby/age/age_ui.h"

#include <gmock/gmock.h>

#include "app/base/events/dialogs.h"
#include "app/base/events/redeem.h"
#include "app/cashout/redeem/gift_card_model.h"
#include "app/config/text.h"
#include "app/session/common_data_helper.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/ui/ui_mgr.h"
#include "screens/G003_playInterface.h"

namespace velomir {
namespace {

struct AgeTest : testing::Test, Tracked {
  AgeTest() {
    game.Start();
    if (!game.PlayUntilStarted()) throw std::runtime_error("The game doesn't start");
  }
  void Listen() {
    UICtrlDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(UICtrlMsg::C_OpenRedeemUI),
                                              {this, &AgeTest::OnRedeem});
    AppDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(AppMsg::UI_ShowTipsUI),
                                           {this, &AgeTest::OnTip});
  }
  void OnRedeem() { ++redeemed; }
  void OnTip(std::string text) { tip = std::move(text); }

  static bool IsAsked() { return IsOpen("AgeUI"); }
  static bool IsCashShown() { return Shown<PlayInterfaceCom>("GamePlayUI").btn_redeem->IsVisible(); }
  void Answer(const char* month, const char* year) {
    auto& dialog = Shown<AgeCom>("AgeUI");
    dialog.input_month->SetText(month);
    dialog.input_year->SetText(year);
    Click(*dialog.btn_confirm);
  }

  PlayedServer server;
  PlayedGame game{server.Url()};
  CommonDataHelper& player = *CommonDataHelper::Instance();
  int redeemed = 0;
  std::string tip;
};

TEST_F(AgeTest, IsAskedUntilItIsStated) {
  Listen();
  player.OpenGiftRedeem();
  ASSERT_TRUE(IsAsked());
  const int age = player.GetInfoData().basic->gifts_age;
  const std::string country = player.GetRedeemCountry();
  EXPECT_TRUE(game.PlayUntil([&] { return Find<GiftCardModel>()->GetGiftCards(country) != nullptr; }))
      << "the page that follows is complete at once";
  Answer("13", "1990");
  const AgeCom& dialog = Shown<AgeCom>("AgeUI");
  EXPECT_TRUE(game.PlayUntil([&] { return dialog.state->GetPage() == AgeCom::State::wrong; }));
  EXPECT_NE(dialog.mistake->GetText(), "");
  dialog.input_month->onChange();
  EXPECT_EQ(dialog.state->GetPage(), AgeCom::State::plain) << "while it is mended";
  Answer("5", "2012");
  EXPECT_THAT(Shown<AffirmCom>("AffirmUI").text_content->GetText(), testing::HasSubstr("May 2012"));
  Click(*Shown<AffirmCom>("AffirmUI").btn_cancel);
  game.Play(1);
  EXPECT_EQ(player.GetInfoData().basic->gifts_age, age) << "a slip can be mended";
  Answer("5", "1990");
  SayYes();
  EXPECT_TRUE(game.PlayUntil([&] { return redeemed == 1; }));
  EXPECT_TRUE(player.IsGiftsSwitchOn());
  game.Play(1);
  EXPECT_FALSE(IsAsked());
  player.OpenGiftRedeem();
  EXPECT_EQ(redeemed, 2);
}

TEST_F(AgeTest, HidesNoCashThatWasWonBefore) {
  server.Do([](server::Game& game) { game.database.Run("UPDATE players SET pp = 52500"); });
  game.Kill();
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  EXPECT_EQ(CommonDataHelper::Instance()->GetPayPalCoinText(), "5.25");
}

TEST_F(AgeTest, KeepsCashFromTheYoung) {
  Listen();
  player.OpenCashRedeem();
  ASSERT_TRUE(IsAsked());
  EXPECT_TRUE(IsCashShown());
  const int age = player.GetInfoData().basic->gifts_age;
  Answer("01", std::to_string(DateTimeMgr::GetServerCurrDateTime().year - 10).c_str());
  SayYes();
  EXPECT_TRUE(game.PlayUntil([&] { return tip == GetText("Age_Too_Young", age); }));
  EXPECT_FALSE(player.IsGiftsSwitchOn());
  EXPECT_FALSE(IsCashShown());
  player.OpenGiftRedeem();
  EXPECT_EQ(redeemed, 0);
}

}  // namespace
}  // namespace velomir
