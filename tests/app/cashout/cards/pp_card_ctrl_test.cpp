#include "app/cashout/cards/pp_card_ctrl.h"

#include "app/cashout/cards/pp_card_confirm_info_prefab.h"
#include "app/cashout/cards/pp_card_redeem_prefab.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/session/outbox.h"
#include "app/support/screen_test.h"

namespace velomir {
namespace {

TEST(PPCardCtrl, ComparesVersionsAsAWhole) {
  struct Case {
    const char* current;
    const char* required;
    bool isSupported;
  };
  for (const Case& one : {Case{"1.2.10", "1.2.3", true},
                          {"2.0", "1.5", true},
                          {"1.3", "1.3.1", false},
                          {"1.5", "2.0", false},
                          {"1.0.0", "0", true},
                          {"1", "1.0", true}}) {
    EXPECT_EQ(PPCardCtrl::IsVersionSupported(one.current, one.required), one.isSupported)
        << one.current << " " << one.required;
  }
}

TEST_F(ScreenTest, CardsAreRefusedWithTheReason) {
  auto& cards = Add<PPCardCtrl>();
  std::string tip;
  AppDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(AppMsg::UI_ShowTipsUI),
                                         {this, [&](const Payload& text) { tip = text.Or(std::string()); }});
  Find<LoginModel>()->loginData.emplace().ip_country = "SE";
  PpCardVO card;
  card.reward = 1;
  cards.CheckRedeem(card);
  EXPECT_EQ(tip, "Not enough money to cash out!");
  Find<InfoModel>()->GetBasic().SPEC_COIN.emplace().PP = 1;
  cards.CheckRedeem(card);
  EXPECT_EQ(tip, "This card isn't offered in your country.") << "nor in any other";
  card.redeemCountries = {"US", "ALL"};
  card.redeemVers = {"0", "99.0"};
  card.dailyRedeemLimit = {0, 5};
  cards.CheckRedeem(card);
  EXPECT_EQ(tip, "Please update the game to get this card.");
  Find<LoginModel>()->loginData->ip_country = "US";
  cards.CheckRedeem(card);
  EXPECT_EQ(tip, "This card isn't offered in your country.");
  card.dailyRedeemLimit = {5, 5};
  cards.CheckRedeem(card);
  EXPECT_EQ(Outbox::Instance()->GetWaiting("C2S_get_counter").size(), 1u);
}

TEST_F(ScreenTest, APageActsOnlyOnItsOwnAnswer) {
  auto& pages = Add<QmUIToolCtrl>();
  auto& cards = Add<PPCardCtrl>();
  pages.Register<PpCardRedeemPrefab>();
  pages.Register<PpCardConfirmInfoPrefab>();
  Find<InfoModel>()->GetBasic().SPEC_COIN.emplace().PP = 1;
  for (const bool isReopened : {true, false}) {
    pages.OpenPage(PpCardRedeemPrefab::kPath);
    cards.CheckRedeem(*PPCardCtrl::GetNextCard());
    if (isReopened) {
      Raise(AppMsg::KeyCode_Escape);
      Pass(1);
      ASSERT_FALSE(IsOpen("PpCardRedeemPrefab"));
      pages.OpenPage(PpCardRedeemPrefab::kPath);
    }
    Receive<S2C_get_counter>(R"({"cnt": 0})");
    EXPECT_EQ(IsOpen("PpCardConfirmInfoPrefab"), !isReopened);
  }
}

}  // namespace
}  // namespace velomir
