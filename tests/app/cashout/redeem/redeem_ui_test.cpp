#include "app/cashout/redeem/redeem_ui.h"

#include <fmt/format.h>

#include "app/base/events/balances.h"
#include "app/base/events/login.h"
#include "app/base/events/start.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/cashout/redeem/active_days_tip.h"
#include "app/cashout/redeem/gift_card_model.h"
#include "app/cashout/redeem/order_news_ctrl.h"
#include "app/cashout/redeem/redeem_ctrl.h"
#include "app/cashout/redeem/redeem_login_ui.h"
#include "app/cashout/redeem/redeem_prefab.h"
#include "app/cashout/trial/pay_pal_card_model.h"
#include "app/cashout/trial/pay_pal_trial_model.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/affirm_ui.h"
#include "app/lobby/dialogs/tips_ui.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/session/outbox.h"
#include "app/support/screen_test.h"

namespace velomir {
namespace {

struct RedeemTest : ScreenTest {
  RedeemTest() {
    Add<PayPalTrialModel>();
    Add<PayPalCardModel>();
    Add<GiftCardModel>();
    Add<PPCardCtrl>();
    Add<RedeemCtrl>();
    Add<RedeemUICtrl>();
    Add<RedeemLoginUICtrl>();
    Add<AffirmUICtrl>();
    auto& pages = Add<QmUIToolCtrl>();
    pages.Register<RedeemPrefab>();
    pages.Register<ActiveDaysTip>();
    basic.gifts_switch = true;
    auto& login = Find<LoginModel>()->loginData.emplace();
    login.gifts_credit_exchange_rate = 200000;
    RedeemCash& here = login.conf.emplace().redeem_cash.emplace();
    here.country = "DE";
    here.currency = "$";
    here.USD_rate = 1;
  }
  void TellCards(const char* country, const char* provider, const char* gifts) {
    Receive<S2C_gift_list>(
        fmt::format(R"({{"country": "{}", "gift_list": [{{"provider": "{}", "gifts": [{}]}}]}})", country,
                    provider, gifts));
  }
  static CashCardBinding& FirstRow(UiList& list) { return dynamic_cast<CashCardBinding&>(*list.GetRow(0)); }
  static bool IsOrdered() { return !Outbox::Instance()->GetWaiting("C2S_redeem").empty(); }

  Basic& basic = Find<InfoModel>()->GetBasic();
  Personal& personal = Find<InfoModel>()->GetPersonal();
};

TEST_F(RedeemTest, ShowsWhatACardStillTakes) {
  basic.credit = 150000;
  personal.free_active_days = 14;
  Raise(UICtrlMsg::C_OpenRedeemUI);
  auto& page = Shown<RedeemComponent>("RedeemUI");
  Receive<S2C_gift_list>(R"({"country": "DE", "gift_list": []})");
  EXPECT_EQ(page.com_giftRedeem->text_country->GetText(), "US") << "there are none in DE";
  TellCards("FR", "Xbox Live", R"({"id": 9})");
  TellCards("US", "Amazon",
            R"({"id": 1, "currency": "USD", "amount": 1, "credit": 200000, "active_days": 14})");
  auto& card = FirstRow(*page.com_giftRedeem->list_giftRedeem);
  EXPECT_EQ(card.text_provider->GetText(), GetText("Offer_Gift_Card", "Amazon"));
  EXPECT_EQ(card.text_price->GetText() + " " + card.text_days->GetText(),
            "150,000/200,000 " + GetText("Offer_Days", "14/14"));
  EXPECT_EQ(page.com_cashRedeem->text_missing->GetText(), GetText("Exchange_Missing", 50000));
  Click(card);
  EXPECT_EQ(Shown<RedeemLoginComponent>("RedeemLoginUI").answer->GetText(), GetText("Not_Enough_Diamonds"))
      << "any card can be looked at";
  EXPECT_EQ(Shown<RedeemLoginComponent>("RedeemLoginUI").head->terms->GetText(),
            GetText("Offer_Lacks", GetText("Gift_Diamonds", 200000), 150000, 14, 14));
  basic.credit = 200000;
  Pass(1.1f);
  EXPECT_EQ(card.cont_showStatus->GetPageName(), "ready");
  EXPECT_EQ(Shown<RedeemLoginComponent>("RedeemLoginUI").head->terms->GetText(),
            GetText("Offer_Takes", 200000, GetText("Gift_Diamonds", 200000), 14, 14))
      << "the open form follows";
  personal.free_active_days = 13;
  Pass(1.1f);
  EXPECT_EQ(card.cont_showStatus->GetPageName(), "missing");
}

TEST_F(RedeemTest, KnowsACountryThatHasOnlyPayments) {
  Raise(UICtrlMsg::C_OpenRedeemUI);
  TellCards("DE", "PayPal", R"({"id": 9})");
  const auto& gifts = *Shown<RedeemComponent>("RedeemUI").com_giftRedeem;
  EXPECT_EQ(gifts.text_country->GetText() + " " + gifts.cont_list->GetPageName(), "DE none");
}

TEST_F(RedeemTest, OrdersNothingWithoutAnOffer) {
  Raise(UICtrlMsg::C_OpenCashLoginUI);
  auto& form = Shown<RedeemLoginComponent>("RedeemLoginUI");
  form.textp_email->input->SetText("ann@example.com");
  form.textp_retype->input->SetText("ann@example.com");
  Click(*form.btn_redeem);
  EXPECT_EQ(form.answer->GetText(), GetText("Not_Collected"));
}

TEST_F(RedeemTest, ChecksAnOrderHoweverItIsPlaced) {
  basic.credit = 200000;
  personal.free_active_days = 14;
  personal.mobile = "+15550100";
  Raise(UICtrlMsg::C_OpenCashLoginUI,
        RedeemOffer{.id = 1, .provider = "Amazon", .amount = 1, .price = 200000, .activeDays = 14});
  auto& form = Shown<RedeemLoginComponent>("RedeemLoginUI");
  Raise(CtrlMsg::BindLoginTokenFinish);
  EXPECT_FALSE(IsOrdered()) << "the account has no address";
  EXPECT_EQ(form.textp_email->mistake->GetText(), GetText("Email_Missing"));
  personal.email = "ann@example.com";
  personal.free_active_days = 13;
  Raise(CtrlMsg::BindLoginTokenFinish);
  EXPECT_FALSE(IsOrdered()) << "a day is missing";
  EXPECT_EQ(Shown<ActiveDaysCom>("ActiveDaysTip").text_days->GetText(), "13 / 14");
  Click(*Shown<ActiveDaysCom>("ActiveDaysTip").btn_ok);
  Pass(0.5f);
  personal.free_active_days = 14;
  basic.credit = 199999;
  Click(*form.btn_redeem);
  EXPECT_FALSE(IsOrdered()) << "a diamond is missing";
  basic.credit = 200000;
  Raise(CtrlMsg::BindLoginTokenFinish);
  EXPECT_FALSE(IsOrdered()) << "signing in orders nothing by itself";
  SayYes();
  EXPECT_TRUE(IsOrdered());
  Receive<S2C_redeem>(R"({"new_terms": true})", "This gift card isn't offered.");
  EXPECT_EQ(Shown<AffirmCom>("AffirmUI").text_content->GetText(),
            "This gift card isn't offered. " + GetText("Terms_Sure"));
  Click(*Shown<AffirmCom>("AffirmUI").btn_cancel);
  EXPECT_EQ(form.cont_showStatus->GetPageName(), "account");
  EXPECT_EQ(form.answer->state->GetPageName() + ": " + form.answer->GetText(),
            "refused: This gift card isn't offered.");
  EXPECT_FALSE(form.btn_redeem->IsEnabled()) << "first the answer is read";
  Pass(1);
  Click(*form.btn_redeem);
  SayYes();
  Receive<S2C_redeem>("{}");
  EXPECT_EQ(form.cont_showStatus->GetPageName(), "taken");
  EXPECT_TRUE(HasListener(CtrlMsg::Request_Delayed));
  Click(*form.btn_ok);
  Pass(0.5f);
  EXPECT_FALSE(HasListener(CtrlMsg::Request_Delayed)) << "a closed form can't tell that an answer is late";
}

TEST_F(RedeemTest, TellsWhatBecameOfAnExchange) {
  Add<TipsUICtrl>();
  basic.credit = 200000;
  Raise(UICtrlMsg::C_OpenRedeemUI, RedeemKind::cash);
  CashRedeemCom& page = *Shown<RedeemComponent>("RedeemUI").com_cashRedeem;
  const auto exchange = [&](const char* error) {
    Click(*page.btn_redeem);
    SayYes();
    Receive<S2C_credit2USD>(*error ? "null" : "{}", error);
    Pass(1);
    return page.answer->state->GetPageName() + ": " + page.answer->GetText();
  };
  EXPECT_EQ(exchange("The rate has changed."), "refused: The rate has changed.");
  EXPECT_EQ(exchange(""),
            "done: " + GetText("Exchange_Done", "$1", CommonVOStatic::Get().diamondRedeemCondition));
  EXPECT_FALSE(IsOpen("TipsUI"));
  Click(*page.btn_redeem);
  SayYes();
  Shown<RedeemComponent>("RedeemUI").cont_showStatus->Select(RedeemComponent::ShowStatus::gift);
  Receive<S2C_credit2USD>("{}");
  EXPECT_EQ(Shown<TipsComponent>("TipsUI").text->GetText(),
            GetText("Request_Done", GetText("Name_Exchange", 200000)))
      << "another page is in front";
}

TEST_F(RedeemTest, SaysOnlyToNewcomersThatTheyHaveOrderedNothing) {
  Raise(UICtrlMsg::C_OpenRedeemUI);
  const auto latest = [] {
    return Shown<RedeemComponent>("RedeemUI").btn_giftWallet->text_latest->GetText();
  };
  EXPECT_EQ(latest(), "") << "the server hasn't told";
  Find<InfoModel>()->Info.redeem_cashes.emplace();
  Raise(CtrlMsg::Info_Updated);
  EXPECT_EQ(latest(), GetText("Wallet_Empty"));
  Receive<S2C_redeem_history>(R"({"records": [{"amount": 1}]})");
  Pass(1.1f);
  EXPECT_EQ(latest(), GetText("Wallet_Others"));
}

TEST_F(RedeemTest, GoesOnWithAnOrderOnlyAfterTheSignInThatWasForIt) {
  const RedeemOffer card{.id = 1, .provider = "Amazon", .amount = 1, .price = 200000};
  personal.email = "ann@example.com";
  Raise(UICtrlMsg::C_OpenCashLoginUI, card);
  const auto& form = Shown<RedeemLoginComponent>("RedeemLoginUI");
  EXPECT_EQ(form.textp_email->input->GetText() + " " + form.textp_retype->input->GetText(),
            "ann@example.com ann@example.com")
      << "the account's";
  const auto beginAnew = [&](bool isSignedIn) {
    if (isSignedIn) Raise(CtrlMsg::AccountChanges);
    UIMgr::Instance()->GetDynamicUI("RedeemLoginUI")->CloseAtOnce();
    Raise(CtrlMsg::AccountFound);
    return IsOpen("RedeemLoginUI");
  };
  EXPECT_TRUE(beginAnew(true));
  Click(*Shown<RedeemLoginComponent>("RedeemLoginUI").btn_google);
  EXPECT_FALSE(beginAnew(false)) << "that has come to nothing";
}

TEST_F(RedeemTest, ListsTheCardsOfThePickedCountry) {
  QmUIToolCtrl::Instance()->OpenPage(RedeemPrefab::kPath);
  auto& page = Shown<RedeemPageCom>("RedeemPrefab");
  Receive<S2C_gift_country>(R"({"countries": ["US", "GB"]})");
  TellCards("US", "Amazon", R"({"id": 1}, {"id": 2})");
  EXPECT_EQ(page.list_gifts->GetCount(), 2);
  Click(*page.btn_nation);
  page.list_nations->onRowClick(1);
  TellCards("US", "Amazon", R"({"id": 1})");
  EXPECT_EQ(page.list_gifts->GetCount(), 0) << "those are another country's";
  TellCards("GB", "Google play", R"({"id": 3, "currency": "GBP", "amount": 2.5})");
  EXPECT_EQ(FirstRow(*page.list_gifts).text_cashNumber->GetText(), "£2.50");
  EXPECT_EQ(page.btn_nation->GetText(), "GB");
  // A lost connection brings all of it again.
  Raise(CtrlMsg::Login_ReloginSucceed);
  Receive<S2C_gift_country>(R"({"countries": ["US", "GB"]})");
  TellCards("GB", "Google play", R"({"id": 3, "currency": "GBP", "amount": 2.5})");
  EXPECT_EQ(page.btn_nation->GetText(), "GB");
  EXPECT_EQ(page.list_gifts->GetCount(), 1);
}

TEST_F(RedeemTest, TellsOnceWhatBecameOfTwoOrders) {
  Add<OrderNewsCtrl>();
  GiftRecordData first, second, third;
  first.status = second.status = third.status = 1;
  first.status_time = 100;
  second.status_time = 200;
  third.status_time = 300;
  Find<InfoModel>()->Info.gifts = std::vector{second};
  Raise(CtrlMsg::OpenOrderNews);
  EXPECT_EQ(prefs.orderNews, std::vector<int>()) << "nobody has answered yet";
  Raise(CtrlMsg::GameStartProcessFinish);
  EXPECT_EQ(prefs.orderNews, std::vector({200}));
  Find<InfoModel>()->Info.gifts = std::vector{first, second, third};
  Raise(CtrlMsg::Info_Updated);
  EXPECT_EQ(prefs.orderNews, std::vector({100, 200, 300})) << "an earlier one that comes later";
}

}  // namespace
}  // namespace velomir
