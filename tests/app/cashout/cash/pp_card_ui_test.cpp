#include "app/cashout/cash/pp_card_ui.h"

#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/base/events/days.h"
#include "app/base/events/login.h"
#include "app/base/events/pages.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/cashout/cards/pp_card_redeem_prefab.h"
#include "app/cashout/cash/gift_card_redeem_prefab.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/game_loading_ui.h"
#include "app/lobby/dialogs/tips_ui.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/session/credit_service.h"
#include "app/session/outbox.h"
#include "app/session/player_game_data.h"
#include "app/support/screen_test.h"
#include "engine/base/clock.h"
#include "engine/base/json.h"
#include "framework/core/config_mgr.h"

namespace velomir {
namespace {

struct CashOfferTest : ScreenTest {
  CashOfferTest() {
    Add<GpCardCtrl>();
    Add<PPCardUICtrl>();
    pages.Register<GiftCardRedeemPrefab>();
    pages.Register<PpCardRedeemPrefab>();
    Find<InfoModel>()->GetBasic().gifts_switch = true;
    phone.Play("video=watched");
    QMGpCardConstVOStatic::Get().dayLimitRewardCount = 4;
  }
  PPCardCom& Offer() { return Shown<PPCardCom>("PPCardUI"); }
  static RewardOffer Promise() {
    return Promises::Make({.isCash = true, .source = RoundOffer::promisedCash});
  }
  // Whether the offer was there.
  bool Collect(const Payload& request = {}) {
    Raise(UICtrlMsg_Logic::PPCardUI_Open, request);
    if (!IsOpen("PPCardUI")) return false;
    const bool isFree = Offer().cont_price->GetPage() == PPCardCom::Price::free;
    UiObject& button = isFree ? static_cast<UiObject&>(*Offer().btn_collect) : *Offer().btn_video;
    ClickTwice(button);
    Book();
    return true;
  }
  // The server says yes to what was claimed.
  void Book() {
    Pass(1);
    if (CountClaims() == 0) return;
    Receive<S2C_update_spec_coin>(fmt::format(R"({{"spec_coin": {}}})", Balance()));
    Pass(1);
  }
  static std::size_t CountClaims() { return Outbox::Instance()->GetWaiting("C2S_update_spec_coin").size(); }
  // But for the money.
  void ReachAllOf(const PpCardVO& card) {
    prefs.allActiveDays = card.activeDays;
    prefs.max_score = card.bestScore;
    prefs.allVideo = card.propUseCount;
  }
  static double Balance() { return CreditService::Instance()->GetPP(); }

  QmUIToolCtrl& pages = Add<QmUIToolCtrl>();
};

TEST_F(CashOfferTest, PaysWhatItShowsOnce) {
  Add<TipsUICtrl>();
  Raise(UICtrlMsg_Logic::PPCardUI_Open);
  const std::string amount = Offer().offer->amount->GetText();
  EXPECT_EQ(Offer().cont_price->GetPage(), PPCardCom::Price::free);
  ClickTwice(*Offer().btn_collect);
  EXPECT_EQ(amount, fmt::format("+${:.2f}", Balance()));
  EXPECT_EQ(CountClaims(), 1u);
  Pass(1);
  EXPECT_EQ(Offer().cont_price->GetPage(), PPCardCom::Price::claimed) << "nobody has booked it yet";
  Book();
  EXPECT_FALSE(IsOpen("PPCardUI"));
  EXPECT_FALSE(IsOpen("TipsUI")) << "it covers what follows";
  EXPECT_EQ(CountClaims(), 0u);
}

// Nothing is told as paid before the server has paid it, and whoever waits in vain can go on.
TEST_F(CashOfferTest, IsToldLateWhenTheServerIsLate) {
  Add<TipsUICtrl>();
  Add<GameLoadingUICtrl>();
  const auto tip = [] { return Shown<TipsComponent>("TipsUI").text->GetText(); };
  Raise(UICtrlMsg_Logic::PPCardUI_Open);
  Click(*Offer().btn_collect);
  Pass(5.5f);
  EXPECT_FALSE(IsOpen("PPCardUI"));
  EXPECT_EQ(tip(), GetText("Reward_Waits"));
  const auto getShown = [] { return CreditService::Instance()->GetShown(RewardAniType::cash); };
  EXPECT_EQ(getShown(), 0);
  const std::string cash = WriteMoney(Balance());
  Receive<S2C_update_spec_coin>(fmt::format(R"({{"spec_coin": {}}})", Balance()));
  Pass(1);
  EXPECT_EQ(tip(), GetText("Cash_Got", cash)) << "the other one isn't true any more";
  EXPECT_EQ(getShown(), Balance());
}

TEST_F(CashOfferTest, TakesAVideoFromTheFourthOn) {
  prefs.gpCardRewardCount = 3;
  phone.Play("video=closed");
  ASSERT_TRUE(Collect());
  EXPECT_EQ(Offer().cont_price->GetPage(), PPCardCom::Price::video);
  EXPECT_EQ(CountClaims(), 0u);
  phone.Play("video=watched");
  Click(*Offer().btn_video);
  Pass(1);
  EXPECT_EQ(CountClaims(), 1u);
  Book();
  EXPECT_FALSE(IsOpen("PPCardUI"));
  EXPECT_TRUE(prefs.isFree);
}

TEST_F(CashOfferTest, PaysForAVideoWhoseOfferIsGone) {
  prefs.gpCardRewardCount = 3;
  Raise(UICtrlMsg_Logic::PPCardUI_Open);
  Click(*Offer().btn_video);
  Raise(UICtrlMsg_Logic::PPCardUI_Close);
  Pass(1);
  EXPECT_EQ(CountClaims(), 1u);
}

// The server pays so many a day, and cards that show theirs come first.
TEST_F(CashOfferTest, PromisesOnlyWhatTheDayHolds) {
  const int most = QMGpCardConstVOStatic::Get().dayLimitRewardCount;
  PlayerGameData::Instance()->cashCovers = 1;
  for (int i = 1; i < most; ++i) EXPECT_TRUE(Collect()) << i;
  EXPECT_FALSE(Collect());
  PlayerGameData::Instance()->cashCovers = 0;
  const RewardOffer promise = Promise();
  EXPECT_FALSE(Collect());
  EXPECT_TRUE(Collect(promise));
  EXPECT_FALSE(Collect(promise)) << "it was paid";
  EXPECT_FALSE(Collect());
  EXPECT_TRUE(Collect(0.05f)) << "a milestone is paid on any day";
  Raise(CtrlMsg::ServerNewDays);
  EXPECT_TRUE(Collect());
}

// By the server's clock, which goes on while the game is closed.
TEST_F(CashOfferTest, ComesAfterWonRoundsWithAPauseBetween) {
  auto& row = const_cast<GpCardVO&>(BaseVOModel<GpCardVO>::Instance()->GetList()[0]);
  row.probability = 100;
  Clock::HoldStill();
  EXPECT_TRUE(GpCardCtrl::TryTriggerReward());
  ASSERT_TRUE(Collect());
  EXPECT_FALSE(GpCardCtrl::TryTriggerReward());
  Clock::Advance(QMGpCardConstVOStatic::Get().rewardCD + 1);
  EXPECT_TRUE(GpCardCtrl::TryTriggerReward());
  row.probability = 0;
  EXPECT_FALSE(GpCardCtrl::TryTriggerReward());
  Clock::Release();
}

TEST_F(CashOfferTest, EndsWithTheLastCardThatMoreCashCouldPay) {
  int dollars = 0;
  for (const PpCardVO* card : PPCardCtrl::GetOpenCards()) dollars += card->reward;
  float& balance = Find<InfoModel>()->GetBasic().SPEC_COIN.emplace().PP;
  const RewardOffer promise = Promise();
  for (const float missing : {0.01f, 0.f}) {
    balance = static_cast<float>(dollars) - missing;
    EXPECT_EQ(GpCardCtrl::IsCashOffered(), missing > 0);
  }
  EXPECT_FALSE(Collect());
  EXPECT_TRUE(Collect(promise)) << "it was promised before";
  balance = 0;
  const auto& cards = BaseVOModel<PpCardVO>::Instance()->GetList();
  for (const PpCardVO& card : cards) const_cast<PpCardVO&>(card).dailyRedeemLimit = {0};
  EXPECT_FALSE(GpCardCtrl::IsCashOffered()) << "nobody gets a card here";
}

TEST_F(CashOfferTest, TakesBackWhatTheServerRefuses) {
  WatchCelebrations();
  Raise(UICtrlMsg_Logic::PPCardUI_Open);
  Click(*Offer().btn_collect);
  EXPECT_GT(Balance(), 0);
  Receive<S2C_update_spec_coin>("null", "You have already received this.");
  EXPECT_EQ(Balance(), 0);
  EXPECT_FALSE(IsOpen("PPCardUI"));
  EXPECT_EQ(celebrated, 0);
}

TEST_F(CashOfferTest, TheWindowLeadsOnOnceTheBalanceIsPaidOut) {
  Add<PPCardCtrl>();
  ReachAllOf(*PPCardCtrl::GetNextCard());
  pages.OpenPage(GiftCardRedeemPrefab::kPath);
  auto& window = Shown<GiftCardRedeemCom>("GiftCardRedeemPrefab");
  for (const float balance : {0.99f, 1.f}) {
    Click(*window.btn_redeem);
    EXPECT_FALSE(IsOpen("PpCardRedeemPrefab"));
    Find<InfoModel>()->GetBasic().SPEC_COIN.emplace().PP = balance;
    Pass(1.1f);
    EXPECT_EQ(window.offer->amount->GetText(), fmt::format("${:.2f}", balance));
    EXPECT_EQ(window.text_tip->GetText(),
              balance < 1 ? GetText("Cash_Missing", "$0.01", "$1") : GetText("Cash_Ready", "$1"));
  }
  Click(*window.btn_redeem);
  Pass(0.5f);
  EXPECT_TRUE(IsOpen("PpCardRedeemPrefab"));
  EXPECT_FALSE(IsOpen("GiftCardRedeemPrefab"));
}

// Money alone opens no card.
TEST_F(CashOfferTest, SaysWhatItsPaymentTakesFirst) {
  const PpCardVO& card = *PPCardCtrl::GetNextCard();
  const std::string price = WriteMoney(card.reward);
  ReachAllOf(card);
  float& balance = Find<InfoModel>()->GetBasic().SPEC_COIN.emplace().PP;
  balance = static_cast<float>(card.reward) - 0.01f;
  Raise(UICtrlMsg_Logic::PPCardUI_Open);
  const auto isSaid = [&](const std::string& sentence) {
    Pass(1.1f);
    EXPECT_EQ(Offer().text_tip->GetText(), sentence);
    EXPECT_THAT(Offer().balance->fraction->GetText(), testing::StartsWith(WriteMoney(balance)));
  };
  isSaid(GetText("Cash_Missing", "$0.01", price));
  prefs.allActiveDays = 0;
  const int ofDay = CommonVOStatic::Get().videosOfActiveDay;
  isSaid(GetText("Cash_Days", price, card.activeDays, ofDay));
  prefs.allVideo = 1;
  isSaid(GetText("Cash_Videos_Days", price, card.propUseCount - 1, ofDay, card.activeDays));
  prefs.allActiveDays = card.activeDays;
  prefs.max_score = 0;
  isSaid(GetText("Cash_Videos", price, card.propUseCount - 1));
  prefs.allVideo = card.propUseCount;
  isSaid(GetText("Cash_Score", price, card.bestScore));
  prefs.max_score = card.bestScore;
  prefs.allVideo = card.propUseCount - 1;
  balance = 0;
  isSaid(GetText("Cash_Videos", price, 1));
  prefs.allVideo = card.propUseCount;
  balance = static_cast<float>(card.reward);
  isSaid(GetText("Cash_Ready", price));
  for (const PpCardVO* open : PPCardCtrl::GetOpenCards()) prefs.newPPCardAlreadyRedeemIds.push_back(open->id);
  isSaid(GetText("Cash_No_Card"));
}

TEST_F(CashOfferTest, KeepsWhatWasPromisedWhileAnotherOfferIsOpen) {
  Raise(UICtrlMsg_Logic::PPCardUI_Open);
  Raise(UICtrlMsg_Logic::PPCardUI_Open);
  Raise(UICtrlMsg_Logic::PPCardUI_Open, 0.05f);
  Click(*Offer().btn_close);
  Pass(1);
  EXPECT_EQ(Offer().offer->amount->GetText(), "+$0.05");
  Click(*Offer().btn_close);
  Pass(1);
  EXPECT_FALSE(IsOpen("PPCardUI"));
}

TEST_F(CashOfferTest, TellsTheStatisticsWhatHasLedToIt) {
  std::vector<std::string> events;
  phone.countEvent = [&](const std::string& event) { events.push_back(event); };
  pages.OpenGiftCardReward("mainProp", 0.05f);
  EXPECT_EQ(Offer().offer->amount->GetText(), "+$0.05");
  Click(*Offer().btn_collect);
  Book();
  EXPECT_THAT(events,
              testing::IsSupersetOf({"pp_card_reward_dialog mainProp", "pp_card_reward_success mainProp"}));
  phone.countEvent = nullptr;
}

// Whoever does without a video is asked for one the next time, whether or not one is loaded.
TEST_F(CashOfferTest, NeedsNoVideoWhenItIsFree) {
  phone.Play("video=missing");
  EXPECT_TRUE(Collect());
  prefs.gpCardRewardCount = 3;
  prefs.isFree = false;
  EXPECT_TRUE(Collect());
  EXPECT_TRUE(IsOpen("PPCardUI")) << "it waits until one is";
  phone.Play("video=watched");
  Click(*Offer().btn_video);
  Book();
  EXPECT_FALSE(IsOpen("PPCardUI"));

  CommonVOStatic::Get().freePaypalRewardRate = 1;
  for (int i = 0; i < 2; ++i) Promise();
  for (RewardOffer& offer : Promises::All()) GpCardCtrl::Draw(offer);
  EXPECT_EQ(std::ranges::count(Promises::All(), true, &RewardOffer::isFree), 1) << "the server gives one";
}

TEST_F(CashOfferTest, IsBigNowAndThen) {
  CommonVOStatic::Get().paypalSpreedRate = 1;
  prefs.receivePPCardTime = CommonVOStatic::Get().paypalSpreedNeedRewardTimes;
  ASSERT_TRUE(Collect());
  EXPECT_EQ(prefs.dayReceiveBigPPCardTime, 1);
  EXPECT_FLOAT_EQ(static_cast<float>(Balance()), 0.05f);
  EXPECT_FALSE(Outbox::Instance()->GetWaiting("C2S_video_watched").empty()) << "it always takes a video";
}

TEST_F(CashOfferTest, TellsWhatHasLedToIt) {
  std::string source;
  UICtrlDispatcher::Instance()->AddListener(
      UICtrlMsg::UpdateUI_GiftCardFetchSuccessSource.number,
      {this, [&](const Payload& told) { source = told.Or(std::string()); }});
  pages.OpenGiftCardReward("Balloon", 0.5);
  EXPECT_EQ(Offer().offer->amount->GetText(), "+$0.50");
  Click(*Offer().btn_collect);
  EXPECT_EQ(source, "Balloon");
  EXPECT_EQ(ParseJson(Outbox::Instance()->GetWaiting("C2S_update_spec_coin").at(0)->data.text)["from"],
            "balloon");
}

TEST_F(CashOfferTest, IsNotThereWithoutCash) {
  Find<InfoModel>()->GetBasic().gifts_switch = false;
  EXPECT_FALSE(Collect(1.f));
  Find<InfoModel>()->GetBasic().gifts_switch = true;
  for (const PpCardVO* card : PPCardCtrl::GetOpenCards()) prefs.newPPCardAlreadyRedeemIds.push_back(card->id);
  EXPECT_FALSE(Collect()) << "no card is left for it";
  prefs.newPPCardAlreadyRedeemIds.clear();
  Find<InfoModel>()->GetBasic().SPEC_COIN.emplace().PP = QMGpCardConstVOStatic::Get().maxReward;
  EXPECT_FALSE(Collect());
}

}  // namespace
}  // namespace velomir
