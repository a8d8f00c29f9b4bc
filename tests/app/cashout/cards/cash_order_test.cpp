#include <gmock/gmock.h>

#include "app/base/events/cash.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/cashout/redeem/wallet_orders.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/config/written.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "framework/core/module_mgr.h"
#include "framework/core/prefs_util.h"
#include "framework/net/ws_net_mgr.h"
#include "screens/PpCard.h"
#include "screens/QM203_congratulation.h"
#include "support/bad_network.h"

namespace velomir {
namespace {

// From the first cent to a paid order, in the whole game against the real server.
struct CashOrderTest : testing::Test {
  PlayedServer server;

  static PpCardRedeemCom& Page() { return Shown<PpCardRedeemCom>("PpCardRedeemPrefab"); }
  static std::string FirstOrder() {
    const UiComponent* row = Page().list_orders->GetRow(0);
    if (!row) return "";
    const auto& order = dynamic_cast<const OrderRowCom&>(*row);
    return order.state->GetPageName() + " " + order.GetText();
  }
  static std::string Payment(const char* dollars) { return GetText("Cash_Payment", dollars, "PayPal"); }

  void Start(PlayedGame& game) {
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
    ASSERT_TRUE(game.TellAge());
  }
  // Some weeks of play, as the server would remember them.
  void PlayForWeeks() {
    server.Do([](server::Game& game) {
      server::Database& db = game.database;
      game.clock.shift += 60;
      db.Run("UPDATE players SET pp = 31000");
      for (int day = 1; day <= 20; ++day) {
        db.Run("INSERT INTO days (player, day, videos) SELECT id, ?, 20 FROM players",
               game.clock.Day() - day);
      }
      db.Run("INSERT OR REPLACE INTO preferences SELECT id, 'max_score', '5200' FROM players");
    });
  }
  void Order(PlayedGame& game) {
    Raise(UICtrlMsg::C_OpenCashUI);
    ASSERT_TRUE(game.PlayUntil([] { return Page().btn_order->IsEnabled(); }));
    // A question that gets lost is asked again by the player.
    const auto ask = [] {
      if (IsOpen("PpCardConfirmInfoPrefab")) return true;
      if (Outbox::Instance()->GetWaiting("C2S_get_counter").empty()) ClickTwice(*Page().btn_order);
      return false;
    };
    ASSERT_TRUE(game.PlayUntil(ask));
    auto& form = Shown<PpCardConfirmInfoCom>("PpCardConfirmInfoPrefab");
    form.field_email->input->SetText("ann@example.com ");
    form.field_again->input->SetText("ann@exampel.com");
    ClickTwice(*form.btn_order);
    EXPECT_EQ(form.field_again->mistake->GetText(), GetText("Email_Differs"));
    form.field_email->input->onChange();
    EXPECT_EQ(form.field_again->mistake->GetText(), "") << "the first may have been the wrong one";
    form.field_again->input->SetText("ann@example.com");
    ClickTwice(*form.btn_order);
    SayYes();
    ASSERT_TRUE(game.PlayUntil([] { return IsOpen("PpCardRedeemSuccessTipPrefab"); }));
    EXPECT_EQ(Shown<PpCardRedeemSuccessTipCom>("PpCardRedeemSuccessTipPrefab").text_status->GetText(),
              GetText("Order_Promised", "$1"));
    ClickTwice(*Shown<PpCardRedeemSuccessTipCom>("PpCardRedeemSuccessTipPrefab").btn_ok);
    ASSERT_TRUE(game.PlayUntil([] { return FirstOrder() == "processing " + Payment("$1"); }));
  }
  nlohmann::json Orders() {
    nlohmann::json orders;
    server.Do([&](server::Game& game) {
      orders = game.database.Rows("SELECT item, status, email, country FROM orders");
    });
    return orders;
  }
  // As whoever runs the server does.
  void SetOrder(int status, const char* reason = "") {
    server.Do([&](server::Game& game) {
      game.database.Run("UPDATE orders SET status = ?, reason = ?", status, reason);
    });
  }
};

TEST_F(CashOrderTest, LeadsFromTheFirstCentToAPaidOrder) {
  PlayedGame game(server.Url());
  Start(game);
  Raise(UICtrlMsg_Logic::PPCardUI_Open);
  ClickTwice(*Shown<PPCardCom>("PPCardUI").btn_collect);
  ASSERT_TRUE(game.PlayUntil([] { return Outbox::Instance()->IsSettled() && !IsOpen("PPCardUI"); }));
  const double earned = CreditService::Instance()->GetPP();
  EXPECT_GT(earned, 0.009);
  server.Do([=](server::Game& game) {
    EXPECT_NEAR(game.database.Row("SELECT pp / 10000.0 AS pp FROM players")["pp"].get<double>(), earned,
                1e-4);
  });

  PlayForWeeks();
  game.Kill();
  Start(game);
  Order(game);
  EXPECT_EQ(Orders().dump(), R"([{"country":"US","email":"ann@example.com","item":1,"status":0}])");
  EXPECT_EQ(CommonDataHelper::Instance()->GetPayPalCoinText(), "2.10");
  EXPECT_EQ(PPCardCtrl::GetNextCard()->id, 2);

  SetOrder(1);
  EXPECT_TRUE(game.PlayUntil([] { return FirstOrder() == "sending " + Payment("$1"); }));
  Page().list_orders->onRowClick(0);
  const auto& order = Shown<PpCardRedeemSuccessTipCom>("PpCardRedeemSuccessTipPrefab");
  EXPECT_EQ(order.track->step->GetPageName(), "second");
  EXPECT_EQ(order.text_status->GetText(),
            GetText("Order_Sent", WriteDay(PPCardCtrl::Instance()->GetOrders().at(0).status_time)));
  SetOrder(3);
  EXPECT_TRUE(game.PlayUntil([] { return FirstOrder() == "paid " + Payment("$1"); }));
  EXPECT_EQ(order.track->step->GetPageName(), "third") << "it follows the server while it is open";
  EXPECT_EQ(GetWalletOrders().at(0).name, Payment("$1")) << "it stands among all the player's orders";

  ClickTwice(*order.btn_ok);
  ASSERT_TRUE(game.PlayUntil([] { return !IsOpen("PpCardRedeemSuccessTipPrefab"); }));
  server.Do([](server::Game& game) {
    game.database.Run(
        "INSERT INTO orders (player, time, day, kind, item, price, amount, currency, country, provider, "
        "type, "
        "email, mobile) SELECT player, time + 1, day, kind, 2, price, 2, currency, country, provider, type, "
        "email, mobile FROM orders");
  });
  Raise(UICtrlMsg::C_OpenCashUI);
  ASSERT_TRUE(game.PlayUntil([] { return FirstOrder() == "processing " + Payment("$2"); }));
  Page().list_orders->onRowClick(0);
  EXPECT_EQ(Shown<PpCardRedeemSuccessTipCom>("PpCardRedeemSuccessTipPrefab").text_name->GetText(),
            Payment("$2"));
}

TEST_F(CashOrderTest, GivesTheMoneyAndTheCardBackWhenAnOrderIsRefused) {
  PlayedGame game(server.Url());
  Start(game);
  PlayForWeeks();
  game.Kill();
  Start(game);
  Order(game);
  WSNetMgr::Instance()->Close();  // the phone misses it
  SetOrder(-2, "PayPal knows no account with this address.");
  ASSERT_TRUE(game.PlayUntil([] { return FirstOrder() == "refused " + Payment("$1"); }));
  EXPECT_EQ(dynamic_cast<OrderRowCom&>(*Page().list_orders->GetRow(0)).reason->GetText(),
            "PayPal knows no account with this address.\n" + GetText("Wallet_Given_Back", "$1"));
  EXPECT_TRUE(game.PlayUntil([] { return CommonDataHelper::Instance()->GetPayPalCoinText() == "3.10"; }));
  EXPECT_EQ(PPCardCtrl::GetNextCard()->id, 1);
}

// The connection breaks again and again, each time when the server has said so much.
struct LostConnectionTest : CashOrderTest, testing::WithParamInterface<std::size_t> {};
INSTANTIATE_TEST_SUITE_P(, LostConnectionTest, testing::Values(11000, 12500, 14000));

TEST_P(LostConnectionTest, PlacesAnOrderOnce) {
  using enum BadNetwork::Trouble;
  BadNetwork network(server.Port(), {None, Cut, Cut, Late, Cut, Cut}, GetParam());
  PlayedGame game("ws://127.0.0.1:" + network.Port());
  Start(game);
  PlayForWeeks();
  game.Kill();
  Start(game);
  Order(game);
  EXPECT_EQ(Orders().size(), 1u);
  EXPECT_TRUE(game.PlayUntil([] { return Outbox::Instance()->IsSettled(); }));
  EXPECT_EQ(CommonDataHelper::Instance()->GetPayPalCoinText(), "2.10");
}

TEST_F(CashOrderTest, IsPlacedThoughTheServerIsSlow) {
  using enum BadNetwork::Trouble;
  BadNetwork network(server.Port(), {Late, Late, Late});
  PlayedGame game("ws://127.0.0.1:" + network.Port());
  Start(game);
  PlayForWeeks();
  game.Kill();
  Start(game);
  network.Delay(PlayedGame::kSlow);
  Order(game);
  EXPECT_EQ(Orders().size(), 1u);
}

TEST_F(CashOrderTest, IsPlacedOnceWhenTheGameEndsInTheMiddle) {
  PlayedGame game(server.Url());
  Start(game);
  PlayForWeeks();
  game.Kill();
  Start(game);
  PPCardCtrl::Instance()->SubmitRedeem(*PPCardCtrl::GetNextCard(), "ann@example.com");
  SayYes();
  game.Play(0.1f);
  PrefsUtil::Save();
  game.Kill();
  Start(game);
  EXPECT_TRUE(game.PlayUntil([] { return Outbox::Instance()->IsSettled(); }));
  const bool isPlaced = !Orders().empty();  // or the new start came first
  EXPECT_EQ(CommonDataHelper::Instance()->GetPayPalCoinText(), isPlaced ? "2.10" : "3.10");
  Raise(UICtrlMsg::C_OpenCashUI);
  EXPECT_TRUE(
      game.PlayUntil([&] { return FirstOrder() == (isPlaced ? "processing " + Payment("$1") : ""); }));
  EXPECT_LT(Orders().size(), 2u);
}

TEST_F(CashOrderTest, IsSeenOnThePlayersOtherPhone) {
  PlayedGame game(server.Url());
  Start(game);
  PlayForWeeks();
  game.Kill();
  Start(game);
  ASSERT_TRUE(game.SignIn());
  Order(game);
  game.TakeOtherPhone();
  Start(game);
  ASSERT_TRUE(game.SignIn());
  Raise(UICtrlMsg::C_OpenCashUI);
  EXPECT_TRUE(game.PlayUntil([] { return FirstOrder() == "processing " + Payment("$1"); }));
  EXPECT_EQ(PPCardCtrl::GetNextCard()->id, 2);
}

TEST_F(CashOrderTest, TellsWhenTodaysCardsAreGone) {
  PlayedGame game(server.Url());
  Start(game);
  PlayForWeeks();
  server.Do([](server::Game& game) {
    for (int i = 0; i < 50; ++i) {
      game.database.Run(
          "INSERT INTO orders (player, time, day, kind, item, price, amount, currency, country, email, "
          "status) "
          "SELECT min(id), 0, ?, 'PP', 1, 0, 1, 'USD', 'US', '', -2 FROM players",
          game.clock.Day());
    }
  });
  game.Kill();
  Start(game);
  Raise(UICtrlMsg::C_OpenCashUI);
  ASSERT_TRUE(game.PlayUntil([] { return Page().btn_order->IsEnabled(); }));
  ClickTwice(*Page().btn_order);
  ASSERT_TRUE(game.PlayUntil([] { return IsOpen("PpCardRedeemWaitPrefab"); }));
  EXPECT_FALSE(IsOpen("PpCardConfirmInfoPrefab"));
}

}  // namespace
}  // namespace velomir
