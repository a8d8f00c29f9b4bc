#include "app/cashout/cash/pp_card_ui.h"

#include "app/base/events/cash.h"
#include "app/base/events/days.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/config/constant_tables.h"
#include "app/session/credit_service.h"
#include "app/session/outbox.h"
#include "app/support/screen_test.h"

namespace velomir {
namespace {

struct CashOfferTest : ScreenTest {
  CashOfferTest() {
    Add<GpCardCtrl>();
    Add<PPCardUICtrl>();
    Find<InfoModel>()->GetBasic().gifts_switch = true;
    phone.Play("video=watched");
  }
  PPCardCom& Offer() { return Shown<PPCardCom>("PPCardUI"); }
  // Twice, if the screen is still there.
  static void Tap(UiObject& button) {
    Click(button);
    if (IsOpen("PPCardUI")) Click(button);
  }
  // Whether the offer was there.
  bool Collect(const CashRequest& request = {}) {
    Raise(UICtrlMsg_Logic::PPCardUI_Open, request);
    if (!IsOpen("PPCardUI")) return false;
    const bool isFree = Offer().cont_price->GetPage() == PPCardCom::Price::free;
    UiObject& button = isFree ? static_cast<UiObject&>(*Offer().btn_collect) : *Offer().btn_video;
    Tap(button);
    Pass(1);
    return true;
  }
  static std::size_t CountClaims() { return Outbox::Instance()->GetWaiting("C2S_update_spec_coin").size(); }
  static double Balance() { return CreditService::Instance()->GetPP(); }
};

TEST_F(CashOfferTest, PaysWhatItShowsOnce) {
  Raise(UICtrlMsg_Logic::PPCardUI_Open);
  const std::string amount = Offer().offer->amount->GetText();
  EXPECT_EQ(Offer().cont_price->GetPage(), PPCardCom::Price::free);
  Tap(*Offer().btn_collect);
  EXPECT_EQ(amount, fmt::format("+${:.2f}", Balance()));
  Pass(1);
  EXPECT_FALSE(IsOpen("PPCardUI"));
  EXPECT_EQ(CountClaims(), 1u);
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
  EXPECT_FALSE(IsOpen("PPCardUI"));
  EXPECT_EQ(CountClaims(), 1u);
  EXPECT_TRUE(prefs.isFree);
}

// The server pays so many a day: the last ones are for cards that show them.
TEST_F(CashOfferTest, PromisesOnlyWhatTheDayHolds) {
  const int most = QMGpCardConstVOStatic::Get().dayLimitRewardCount;
  for (int i = 1; i < most; ++i) EXPECT_TRUE(Collect()) << i;
  EXPECT_FALSE(Collect());
  EXPECT_TRUE(Collect({.isPromised = true}));
  EXPECT_FALSE(Collect({.isPromised = true}));
  EXPECT_TRUE(Collect({.isPromised = true, .amount = 0.05f})) << "a milestone is paid on any day";
  Raise(CtrlMsg::ServerNewDays);
  EXPECT_TRUE(Collect());
}

TEST_F(CashOfferTest, KeepsWhatWasPromisedWhileAnotherOfferIsOpen) {
  Raise(UICtrlMsg_Logic::PPCardUI_Open);
  Raise(UICtrlMsg_Logic::PPCardUI_Open);
  Raise(UICtrlMsg_Logic::PPCardUI_Open, CashRequest{.isPromised = true, .amount = 0.05f});
  Click(*Offer().btn_close);
  Pass(1);
  EXPECT_EQ(Offer().offer->amount->GetText(), "+$0.05");
  Click(*Offer().btn_close);
  Pass(1);
  EXPECT_FALSE(IsOpen("PPCardUI"));
}

TEST_F(CashOfferTest, IsBigNowAndThen) {
  CommonVOStatic::Get().paypalSpreedRate = 1;
  prefs.receivePPCardTime = CommonVOStatic::Get().paypalSpreedNeedRewardTimes;
  ASSERT_TRUE(Collect());
  EXPECT_EQ(prefs.dayReceiveBigPPCardTime, 1);
  EXPECT_FLOAT_EQ(static_cast<float>(Balance()), 0.05f);
  EXPECT_FALSE(Outbox::Instance()->GetWaiting("C2S_video_watched").empty()) << "it always takes a video";
}

TEST_F(CashOfferTest, IsNotThereWithoutCash) {
  Find<InfoModel>()->GetBasic().gifts_switch = false;
  EXPECT_FALSE(Collect({.isPromised = true, .amount = 1}));
  Find<InfoModel>()->GetBasic().gifts_switch = true;
  for (const PpCardVO* card : PPCardCtrl::GetOpenCards()) prefs.newPPCardAlreadyRedeemIds.push_back(card->id);
  EXPECT_FALSE(Collect()) << "no card is left for it";
  prefs.newPPCardAlreadyRedeemIds.clear();
  Find<InfoModel>()->GetBasic().SPEC_COIN.emplace().PP = QMGpCardConstVOStatic::Get().maxReward;
  EXPECT_FALSE(Collect());
}

}  // namespace
}  // namespace velomir
