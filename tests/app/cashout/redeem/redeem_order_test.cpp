#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cmath>
#include <set>

#include "app/base/events/redeem.h"
#include "app/cashout/redeem/gift_card_model.h"
#include "app/cashout/redeem/gift_wallet_ui.h"
#include "app/cashout/redeem/wallet_orders.h"
#include "app/cashout/redeem_offer.h"
#include "app/cashout/trial/pay_pal_trial_ui.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "framework/core/app.h"
#include "framework/core/module_mgr.h"
#include "framework/core/prefs_util.h"
#include "framework/net/app_global.h"
#include "framework/net/ws_net_mgr.h"
#include "support/bad_network.h"

namespace velomir {
namespace {

const std::string email = "ann@example.com";

// Diamonds on their way to gift cards and payments, in the whole game against the real server.
struct RedeemOrderTest : testing::Test {
  explicit RedeemOrderTest(const nlohmann::json& operation = Operation()) : server(operation) {}
  PlayedServer server;

  static nlohmann::json Operation() {
    nlohmann::json operation = PlayedServer::ReadOperation();
    operation["conf"]["redeem_cash"]["diamond_rate"] = 200000;
    return operation;
  }
  static int DaysOf(double dollars) {
    return static_cast<int>(std::lround(dollars * CommonVOStatic::Get().diamondRedeemCondition));
  }
  static RedeemComponent& Page() { return Shown<RedeemComponent>("RedeemUI"); }
  static RedeemLoginComponent& Form() { return Shown<RedeemLoginComponent>("RedeemLoginUI"); }
  static bool IsTaken() {
    return Form().cont_showStatus->GetPage() == RedeemLoginComponent::ShowStatus::taken;
  }
  static std::string LatestOrder() {
    const auto orders = GetWalletOrders();
    return orders.empty() ? "" : orders[0].name;
  }

  void Start(PlayedGame& game) {
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
    ASSERT_TRUE(game.TellAge());
  }
  // After some months of play.
  void StartRich(PlayedGame& game) {
    Start(game);
    server.Do([](server::Game& game) {
      game.database.Run("UPDATE players SET credit = 450000, pp = 50000");
      for (int day = 1; day <= 60; ++day) {
        game.database.Run("INSERT INTO days (player, day, videos) SELECT id, ?, 20 FROM players",
                          game.clock.Day() - day);
      }
    });
    game.Kill();
    Start(game);
    CommonDataHelper::Instance()->OpenGiftRedeem();
  }
  // The first card of a list, as soon as it can be had.
  static bool Choose(PlayedGame& game, UiList& list) {
    const auto isReady = [&] {
      const auto* row = dynamic_cast<CashCardBinding*>(list.GetRow(0));
      return row && row->cont_showStatus->GetPage() == CashCardBinding::ShowStatus::ready;
    };
    if (!game.PlayUntil(isReady)) return false;
    ClickTwice(*dynamic_cast<CashCardBinding&>(*list.GetRow(0)).btn_card);
    return game.PlayUntil([] { return Form().btn_redeem->IsEnabled(); });
  }
  static void Order(const std::string& address) {
    Form().textp_email->input->SetText(address);
    Form().textp_retype->input->SetText(address);
    ClickTwice(*Form().btn_redeem);
    SayYes();
  }
  static void Exchange() {
    ClickTwice(*Page().com_cashRedeem->btn_redeem);
    SayYes();
  }
  // The orders, and what the player has left.
  std::string Books() {
    std::string books;
    server.Do([&](server::Game& game) {
      for (const auto& order : game.database.Rows("SELECT kind, amount, email FROM orders ORDER BY id")) {
        books += order["kind"].get<std::string>() + " " + order["amount"].dump() + " " +
                 order["email"].get<std::string>() + ", ";
      }
      const auto left = game.database.Row("SELECT credit, usd / 10000 AS usd, pp / 10000 AS pp FROM players");
      books += left.dump();
    });
    return books;
  }
};

TEST_F(RedeemOrderTest, KnowsTheCardsBeforeItsPageOpens) {
  PlayedGame game(server.Url());
  Start(game);
  game.Kill();
  Start(game);
  EXPECT_TRUE(game.PlayUntil([] { return Find<GiftCardModel>()->GetGiftCards("US") != nullptr; }));
}

// However slow the server is, as long as the connection lives.
TEST_F(RedeemOrderTest, LeadsFromDiamondsToACardAndToAPayment) {
  using enum BadNetwork::Trouble;
  BadNetwork network(server.Port(), {Late, Late, Late});
  PlayedGame game("ws://127.0.0.1:" + network.Port());
  StartRich(game);
  network.Delay(PlayedGame::kSlow);
  ASSERT_TRUE(Choose(game, *Page().com_giftRedeem->list_giftRedeem));
  Order(email);
  ASSERT_TRUE(game.PlayUntil(IsTaken));
  EXPECT_EQ(Books(), R"(gift 1.0 ann@example.com, {"credit":250000,"pp":5,"usd":0})");
  server.Do([](server::Game& game) { game.database.Run("UPDATE orders SET status = 1"); });
  EXPECT_TRUE(game.PlayUntil([] { return Form().track->step->GetPage() == OrderTrackCom::Step::second; }))
      << "it is followed";
  ClickTwice(*Form().btn_ok);
  EXPECT_TRUE(game.PlayUntil([] { return LatestOrder() == GetText("Cash_Gift_Card", "$1", "Amazon"); }));

  ClickTwice(*Page().btn_redeemToggle);
  ASSERT_TRUE(game.PlayUntil([] { return Page().com_cashRedeem->btn_redeem->IsEnabled(); }));
  Exchange();
  ASSERT_TRUE(game.PlayUntil([] { return Page().com_payPalRedeem->text_cash->GetText() == "$1"; }));
  EXPECT_EQ(CreditService::Instance()->GetCredit(), 50000);

  ClickTwice(*Page().btn_cashToggle);
  ASSERT_TRUE(Choose(game, *Page().com_payPalRedeem->list_payPalRedeem));
  Order(email);
  ASSERT_TRUE(game.PlayUntil(IsTaken));
  EXPECT_EQ(Books(),
            R"(gift 1.0 ann@example.com, cash 1.0 ann@example.com, {"credit":50000,"pp":5,"usd":0})");
}

// A dollar is five of the player's.
nlohmann::json InBrazil() {
  nlohmann::json operation = RedeemOrderTest::Operation();
  operation["conf"]["redeem_cash"].update({{"currency", "R$"}, {"currency_code", "BRL"}});
  auto& rules = operation["server"];
  rules.update({{"country", "BR"}, {"gift_regions", {{"BR", 18}}}});
  rules["currencies"]["BRL"] = 5;
  const nlohmann::json card = {{"id", 9}, {"currency", "BRL"}, {"amount", 7.5}, {"type", "gift card"}};
  rules["gifts"].push_back({{"country", "BR"}, {"provider", "PlayStation Network"}, {"gifts", {card}}});
  return operation;
}
struct RedeemAbroadTest : RedeemOrderTest {
  RedeemAbroadTest() : RedeemOrderTest(InBrazil()) {}
};

TEST_F(RedeemAbroadTest, TakesWhatItShows) {
  PlayedGame game(server.Url());
  StartRich(game);
  ASSERT_TRUE(Choose(game, *Page().com_giftRedeem->list_giftRedeem));
  EXPECT_EQ(Form().head->amount->GetText() + ": " + Form().head->terms->GetText(),
            "R$7.50: " + GetText("Offer_Takes", 300000, GetText("Gift_Diamonds", 450000), DaysOf(1.5), 60));
  Order(email);
  ASSERT_TRUE(game.PlayUntil(IsTaken));
  EXPECT_EQ(Books(), R"(gift 7.5 ann@example.com, {"credit":150000,"pp":5,"usd":0})");
  EXPECT_TRUE(game.PlayUntil(
      [] { return LatestOrder() == GetText("Cash_Gift_Card", "R$7.50", "PlayStation Network"); }));
  EXPECT_EQ(CommonDataHelper::Instance()->GetPersonal().free_active_days, 60 - DaysOf(1.5));

  server.Do([](server::Game& game) {
    game.database.Run("UPDATE players SET usd = 20000");
    game.database.Run("UPDATE orders SET status = -2, day = day - 1, time = time - 86400");
  });
  ClickTwice(*Form().btn_ok);
  ClickTwice(*Page().btn_cashToggle);
  ASSERT_TRUE(game.PlayUntil([] { return Page().com_payPalRedeem->text_cash->GetText() == "R$10"; }));
  ASSERT_TRUE(Choose(game, *Page().com_payPalRedeem->list_payPalRedeem));
  EXPECT_EQ(Form().head->amount->GetText() + ": " + Form().head->terms->GetText(),
            "R$5: " + GetText("Offer_Takes", "R$5", "R$10", DaysOf(1), 60));
  Order(email);
  ASSERT_TRUE(game.PlayUntil(IsTaken));
  EXPECT_TRUE(game.PlayUntil([] { return LatestOrder() == GetText("Wallet_Payment", "R$5"); }));
  EXPECT_EQ(CommonDataHelper::Instance()->GetCashValue(), 5);

  std::set<std::string> shown;
  const auto isBack = [&] {
    shown.insert(Page().com_payPalRedeem->text_cash->GetText());
    return AppGlobal::Get().IsLoginSucceed;
  };
  WSNetMgr::Instance()->Close();
  EXPECT_FALSE(isBack());
  EXPECT_TRUE(game.PlayUntil(isBack));
  EXPECT_EQ(shown, std::set<std::string>{"R$5"}) << "also while the game logs in again";
}

// With a dollar that was there before.
TEST_F(RedeemAbroadTest, TellsBeforeAnExchangeWhatAllPaymentsTake) {
  PlayedGame game(server.Url());
  StartRich(game);
  server.Do([](server::Game& game) { game.database.Run("UPDATE players SET usd = 10000"); });
  game.Kill();
  Start(game);
  const int told = CommonDataHelper::Instance()->GetExchangeDays();
  CommonDataHelper::Instance()->OpenGiftRedeem();
  ClickTwice(*Page().btn_redeemToggle);
  ASSERT_TRUE(game.PlayUntil([] { return Page().com_cashRedeem->btn_redeem->IsEnabled(); }));
  Exchange();
  ASSERT_TRUE(game.PlayUntil([] { return Page().com_payPalRedeem->text_cash->GetText() == "R$10"; }));
  ClickTwice(*Page().btn_cashToggle);
  for (int payment = 0; payment < 2; ++payment) {
    ASSERT_TRUE(Choose(game, *Page().com_payPalRedeem->list_payPalRedeem));
    Order(email);
    ASSERT_TRUE(game.PlayUntil(IsTaken));
    ClickTwice(*Form().btn_ok);
  }
  EXPECT_TRUE(game.PlayUntil(
      [=] { return CommonDataHelper::Instance()->GetPersonal().free_active_days == 60 - told; }));
}

// A dollar is no whole number of cents.
nlohmann::json InCanada() {
  nlohmann::json operation = RedeemOrderTest::Operation();
  operation["conf"]["redeem_cash"].update({{"currency", "CA$"}, {"currency_code", "CAD"}});
  operation["server"]["currencies"]["CAD"] = 1.365;
  return operation;
}
struct RedeemInCentsTest : RedeemOrderTest {
  RedeemInCentsTest() : RedeemOrderTest(InCanada()) {}
};

TEST_F(RedeemInCentsTest, PaysWholeOnes) {
  PlayedGame game(server.Url());
  StartRich(game);
  Exchange();
  ASSERT_TRUE(game.PlayUntil([] { return CreditService::Instance()->GetUSD() == 1; }));
  ClickTwice(*Page().btn_cashToggle);
  ASSERT_TRUE(Choose(game, *Page().com_payPalRedeem->list_payPalRedeem));
  Order(email);
  ASSERT_TRUE(game.PlayUntil(IsTaken));
  EXPECT_EQ(Books(), R"(cash 1.37 ann@example.com, {"credit":250000,"pp":5,"usd":0})");
}

// Everybody may have the first one, who has neither dollars nor active days.
nlohmann::json WithFreePayment() {
  nlohmann::json operation = RedeemOrderTest::Operation();
  operation["conf"]["paypal_trial"].update(
      {{"first_redeem_usd", 2}, {"require_friends_count", 0}, {"require_online_time", 0}});
  return operation;
}
struct FreePaymentTest : RedeemOrderTest {
  FreePaymentTest() : RedeemOrderTest(WithFreePayment()) {}
};

TEST_F(FreePaymentTest, TakesNothingAndComesOnce) {
  PlayedGame game(server.Url());
  Start(game);
  ModuleMgr::Instance()->Add<PayPalTrialUICtrl>();
  Raise(UICtrlMsg::PayPalTrialUI_Open);
  const auto trial = [] { return Shown<PayPalTrialComponent>("PayPalTrialUI").cont_state->GetPageName(); };
  ASSERT_TRUE(game.PlayUntil([&] { return trial() == "ready"; }));
  Click(*Shown<PayPalTrialComponent>("PayPalTrialUI").btn_redeem);
  UiList& payments = *Page().com_payPalRedeem->list_payPalRedeem;
  ASSERT_TRUE(Choose(game, payments));
  const int offered = payments.GetCount();
  Order(email);
  ASSERT_TRUE(game.PlayUntil(IsTaken));
  EXPECT_EQ(Books(), R"(cash 2.0 ann@example.com, {"credit":0,"pp":0,"usd":0})");
  EXPECT_TRUE(game.PlayUntil([&] { return payments.GetCount() == offered - 1; }));
}

// The connection breaks again and again, each time when the server has said so much.
TEST_F(RedeemOrderTest, IsPlacedOnceOverABadConnection) {
  using enum BadNetwork::Trouble;
  BadNetwork network(server.Port(), {None, Cut, Cut, Late, Cut, Cut}, 12500);
  PlayedGame game("ws://127.0.0.1:" + network.Port());
  StartRich(game);
  ASSERT_TRUE(Choose(game, *Page().com_giftRedeem->list_giftRedeem));
  Order(email);
  EXPECT_TRUE(game.PlayUntil([] { return LatestOrder() == GetText("Cash_Gift_Card", "$1", "Amazon"); }));
  EXPECT_TRUE(game.PlayUntil([] { return Outbox::Instance()->IsSettled(); }));
  EXPECT_EQ(Books(), R"(gift 1.0 ann@example.com, {"credit":250000,"pp":5,"usd":0})");
  EXPECT_EQ(CreditService::Instance()->GetCredit(), 250000);
}

// At once, when the server has worked the request, and when it has answered.
TEST_F(RedeemOrderTest, SurvivesTheEndOfTheGame) {
  PlayedGame game(server.Url());
  StartRich(game);
  const auto endAndStart = [&] {
    game.Kill();
    Start(game);
    CommonDataHelper::Instance()->OpenGiftRedeem();
    const bool isSettled = game.PlayUntil([] { return Outbox::Instance()->IsSettled(); });
    game.Play(1.1f);  // the player sees what came of it before the next deed
    return isSettled;
  };
  const auto hasWorked = [&](const char* what) {
    return game.PlayUntil([&] { return Books().find(what) != std::string::npos; });
  };
  const auto isSettled = [] { return Outbox::Instance()->IsSettled(); };
  Exchange();
  ASSERT_TRUE(endAndStart());
  const int before = static_cast<int>(CreditService::Instance()->GetUSD());
  EXPECT_EQ(CreditService::Instance()->GetCredit(), 450000 - 200000 * before) << "both or none";

  Exchange();
  ASSERT_TRUE(hasWorked(fmt::format("\"usd\":{}", before + 1).c_str()));
  ASSERT_TRUE(endAndStart());
  EXPECT_EQ(CreditService::Instance()->GetUSD(), before + 1);
  EXPECT_EQ(CreditService::Instance()->GetCredit(), 250000 - 200000 * before);

  ASSERT_TRUE(Choose(game, *Page().com_payPalRedeem->list_payPalRedeem));
  Order(email);
  ASSERT_TRUE(hasWorked("cash 1.0 ann@example.com"));
  ASSERT_TRUE(game.PlayUntil(isSettled));
  ASSERT_TRUE(endAndStart());
  EXPECT_TRUE(game.PlayUntil([] { return LatestOrder() == GetText("Wallet_Payment", "$1"); }));
  EXPECT_EQ(CreditService::Instance()->GetUSD(), before);
}

// Whoever signs in for an order may find an account that has been played with before.
TEST_F(RedeemOrderTest, GoesOnWithTheAccountThatThePlayerFinds) {
  PlayedGame game(server.Url());
  StartRich(game);
  ASSERT_TRUE(game.SignIn());
  game.TakeOtherPhone();
  Start(game);
  const std::string guest = App::UserInfo()->userId;
  Raise(UICtrlMsg::C_OpenCashLoginUI, RedeemOffer{.id = 1,
                                                  .provider = "Amazon",
                                                  .currency = "USD",
                                                  .amount = 1,
                                                  .price = 200000,
                                                  .activeDays = DaysOf(1),
                                                  .days = CommonVOStatic::Get().orderDays});
  Click(*Form().btn_google);
  ASSERT_TRUE(game.PlayUntil([&] {
    SayYesWhenAsked();
    return App::UserInfo()->userId != guest && IsOpen("RedeemLoginUI");
  }));
  EXPECT_EQ(Form().head->terms->GetText(),
            GetText("Offer_Takes", 200000, GetText("Gift_Diamonds", 450000), DaysOf(1), 60));
  Order(email);
  EXPECT_TRUE(game.PlayUntil(IsTaken));
}

TEST_F(RedeemOrderTest, IsSeenOnTheOtherPhoneAndGivesBackWhatARefusedOneTook) {
  PlayedGame game(server.Url());
  StartRich(game);
  ASSERT_TRUE(game.SignIn());
  ASSERT_TRUE(Choose(game, *Page().com_giftRedeem->list_giftRedeem));
  Order(email);
  ASSERT_TRUE(game.PlayUntil(IsTaken));
  game.TakeOtherPhone();
  Start(game);
  ASSERT_TRUE(game.SignIn());
  CommonDataHelper::Instance()->OpenGiftRedeem();
  ClickTwice(*Page().btn_giftWallet);
  const auto firstOrder = [] {
    return dynamic_cast<GiftWalletItemComponent*>(
        Shown<GiftWalletCom>("GiftWalletUI").list_giftWalletList->GetRow(0));
  };
  ASSERT_TRUE(game.PlayUntil(firstOrder));
  EXPECT_EQ(CreditService::Instance()->GetCredit(), 250000);
  server.Do([](server::Game& game) {
    game.database.Run("UPDATE orders SET status = -2, reason = 'No such address.'");
  });
  EXPECT_TRUE(game.PlayUntil([&] { return firstOrder()->chip->GetText() == GetText("Order_Refused"); }));
  EXPECT_EQ(firstOrder()->text_reason->GetText(),
            "No such address.\n" + GetText("Wallet_Given_Back", GetText("Gift_Diamonds", 200000)));
  EXPECT_TRUE(game.PlayUntil([] { return CreditService::Instance()->GetCredit() == 450000; }));
}

}  // namespace
}  // namespace velomir
