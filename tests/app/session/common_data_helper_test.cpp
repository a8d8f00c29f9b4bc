#include "app/session/common_data_helper.h"
#include "app/session/channel_mgr.h"

#include <gmock/gmock.h>

#include "app/base/events/dialogs.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/session/player_game_data.h"
#include "app/support/screen_test.h"
#include "engine/base/clock.h"
#include "engine/draw/picture.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {
namespace {

struct CommonDataHelperTest : ScreenTest {
  CommonDataHelper& helper = *CommonDataHelper::Instance();
  Basic& basic = Find<InfoModel>()->GetBasic();
  S2C_reg_login_data& login = Find<LoginModel>()->loginData.emplace();
  std::vector<std::string> tips;

  CommonDataHelperTest() {
    AppDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(AppMsg::UI_ShowTipsUI),
                                           {this, &CommonDataHelperTest::OnTip});
  }
  void OnTip(std::string text) { tips.push_back(std::move(text)); }
};

TEST_F(CommonDataHelperTest, ExchangesDiamondsInFixedSteps) {
  login.gifts_credit_exchange_rate = 100;
  for (const auto& [credit, units] : {std::pair{0, 1}, {4999, 1}, {5000, 50}, {9999, 50}, {10000, 100}}) {
    basic.credit = credit;
    EXPECT_EQ(helper.GetExchangeUnits(), units) << credit;
    EXPECT_EQ(helper.CanExchangeCredit(), credit >= 100) << credit;
  }
  login.gifts_credit_exchange_rate = 0;
  EXPECT_FALSE(helper.CanExchangeCredit());
  EXPECT_EQ(helper.GetExchangeCredit(), 0);
}

TEST_F(CommonDataHelperTest, ShowsPlayersWithoutAPictureWithTheDefaultOne) {
  EXPECT_TRUE(Pictures::Has(helper.GetAvatarUrl("")));
  EXPECT_EQ(helper.GetAvatarUrl("https://pictures.test/anna.png"), "https://pictures.test/anna.png");
}

TEST_F(CommonDataHelperTest, KnowsAPhoneNumberFromAnAddress) {
  for (const auto& [text, isNumber] :
       {std::pair{"", false}, {"  ", false}, {"anna@mail.test", false}, {"+1 555 0100", true}}) {
    Find<InfoModel>()->GetPersonal().mobile = text;
    EXPECT_EQ(helper.HasBoundPhone(), isNumber) << text;
  }
}

TEST_F(CommonDataHelperTest, TellsCashInThePlayersCurrency) {
  basic.USD = 2;
  EXPECT_EQ(helper.GetRedeemCurrency() + helper.GetCashValueText(), "$2.00");
  login.conf.emplace().redeem_cash = RedeemCash{.currency = "€", .USD_rate = 0.9};
  EXPECT_EQ(helper.GetRedeemCurrency() + helper.GetCashValueText(), "€1.80");
}

TEST_F(CommonDataHelperTest, SpendsOnlyWhatIsThere) {
  basic.credit = 20;
  AppCommonVO cell;
  EXPECT_FALSE(CreditService::Instance()->Spend(30, {cell, "staticValue"}));
  EXPECT_THAT(tips, testing::ElementsAre(GetText("Not_Enough_Diamonds")));
  EXPECT_EQ(helper.GetCredit(), 20);
  EXPECT_TRUE(CreditService::Instance()->Spend(20, {cell, "staticValue"}));
  EXPECT_EQ(helper.GetCredit(), 0);
}

TEST_F(CommonDataHelperTest, KnowsWhatTimePays) {
  Clock::HoldStill();
  EXPECT_FALSE(helper.IsOfflineIncomeDue());
  prefs.offline_timestamp = static_cast<int>(DateTimeMgr::GetServerCurrTimestamp());
  Clock::Advance(300);
  EXPECT_FALSE(helper.IsOfflineIncomeDue());
  Clock::Advance(1);
  EXPECT_TRUE(helper.IsOfflineIncomeDue());
  Clock::Release();
}

TEST_F(CommonDataHelperTest, ShowsAnAdvertForEveryThirdRewardThatIsTurnedDown) {
  basic.IDP = 100;
  const auto turnDown = [this](int times) {
    for (; times > 0; --times) ChannelMgr::Instance()->OnRewardTurnedDown();
    return prefs.interstitialLimit;
  };
  EXPECT_EQ(turnDown(3), 0) << "the day's first round is still to come";
  PlayerGameData::Instance()->roundMoves = 1;
  EXPECT_EQ(turnDown(3), 0);
  PlayerGameData::Instance()->ResetRound();
  ChannelMgr::Instance()->PlayDueInterstitial();
  EXPECT_EQ(prefs.interstitialLimit, 1) << "it comes with the next deal";
  EXPECT_EQ(turnDown(3), 1) << "there is a pause between two";
}

}  // namespace
}  // namespace velomir
