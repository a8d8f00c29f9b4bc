#include "app/cashout/cards/pp_card_ctrl.h"

#include "app/base/events/balances.h"
#include "app/base/events/pages.h"
#include "app/cashout/cards/pp_card_confirm_info_prefab.h"
#include "app/cashout/cards/pp_card_redeem_prefab.h"
#include "app/cashout/cards/pp_card_redeem_success_tip_prefab.h"
#include "app/cashout/cards/pp_card_redeem_wait_prefab.h"
#include "app/cashout/cash/gift_card_redeem_prefab.h"
#include "app/config/cashout_tables.h"
#include "app/config/text.h"
#include "app/config/written.h"
#include "app/lobby/dialogs/game_loading_ui.h"
#include "app/lobby/dialogs/tips_ui.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/protocol/info.h"
#include "app/session/outbox.h"
#include "app/support/load_tables.h"
#include "app/support/screen_test.h"
#include "engine/base/clock.h"
#include "framework/core/date_time_mgr.h"
#include "support/expect_error.h"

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

struct CashCardsTest : ScreenTest {
  CashCardsTest() {
    pages.Register<PpCardRedeemPrefab>();
    pages.Register<PpCardTaskPrefab>();
    pages.Register<PpCardConfirmInfoPrefab>();
    pages.Register<PpCardRedeemWaitPrefab>();
    pages.Register<GiftCardRedeemPrefab>();
    AppDispatcher::Instance()->AddListener(
        static_cast<std::uint32_t>(AppMsg::UI_ShowTipsUI),
        {this, [this](const Payload& text) { tip = text.Or(std::string()); }});
    Find<InfoModel>()->GetBasic().gifts_switch = true;
    Find<LoginModel>()->loginData.emplace().ip_country = "SE";
    prefs.openRedeem = true;
  }
  void SetCash(float dollars) {
    Find<InfoModel>()->GetBasic().SPEC_COIN.emplace().PP = dollars;
    Raise(CtrlMsg::Info_Updated);
  }
  // All that it takes.
  void ReachCard(int id) {
    const PpCardVO& card = RowOf<PpCardVO>(id);
    prefs.allActiveDays = card.activeDays;
    prefs.max_score = static_cast<float>(card.bestScore);
    prefs.allVideo = card.propUseCount;
    SetCash(3);
  }
  static PpCardRedeemCom& Page() { return Shown<PpCardRedeemCom>("PpCardRedeemPrefab"); }

  QmUIToolCtrl& pages = Add<QmUIToolCtrl>();
  PPCardCtrl& cards = Add<PPCardCtrl>();
  std::string tip;
};

TEST_F(CashCardsTest, AreRefusedWithTheReason) {
  PpCardVO card;
  card.id = 2;
  card.reward = 1;
  cards.CheckRedeem(card);
  EXPECT_EQ(tip, GetText("Not_Enough_Cash"));
  EXPECT_EQ(Shown<PpCardTaskCom>("PpCardTaskPrefab").card->text_value->GetText(), "$2");
  SetCash(1);
  card.bestScore = 100;
  cards.CheckRedeem(card);
  EXPECT_EQ(tip, GetText("Not_Yet_Reached"));
  card.bestScore = 0;
  ExpectError("[PPCardCtrl] redeemCountries is empty");
  cards.CheckRedeem(card);
  EXPECT_EQ(tip, GetText("Cash_Not_Here")) << "nor in any other";
  card.redeemCountries = {"US", "ALL"};
  card.redeemVers = {"0", "99.0"};
  card.dailyRedeemLimit = {0, 5};
  cards.CheckRedeem(card);
  EXPECT_EQ(tip, GetText("Cash_Update"));
  Find<LoginModel>()->loginData->ip_country = "us";
  cards.CheckRedeem(card);
  EXPECT_EQ(tip, GetText("Cash_Not_Here"));
  card.dailyRedeemLimit = {5, 5};
  cards.CheckRedeem(card);
  EXPECT_EQ(Outbox::Instance()->GetWaiting("C2S_get_counter").size(), 1u);
}

// The first one may be sold out, or take an account that the player hasn't got.
TEST_F(CashCardsTest, CanBeChosenInAnyOrder) {
  Add<TipsUICtrl>();
  ReachCard(2);
  pages.OpenRedeem();
  Page().list_cards->onRowClick(2);
  EXPECT_TRUE(IsOpen("PpCardTaskPrefab")) << "the fourth card takes more";
  EXPECT_TRUE(IsOpen("TipsUI"));
  Page().list_cards->onRowClick(0);
  EXPECT_FALSE(IsOpen("TipsUI")) << "it was said of the other card";
  Receive<S2C_get_counter>(R"({"name": "redeem_limit_2_ALL", "cnt": 0})");
  EXPECT_EQ(Shown<PpCardConfirmInfoCom>("PpCardConfirmInfoPrefab").btn_order->GetText(),
            GetText("Cash_Order", "$2"));
  Raise(UICtrlMsg::UpdateUI_CloseAllQmPage);
  pages.OpenRedeem();
  Add<GameLoadingUICtrl>();
  Click(*Page().btn_order);
  Pass(10);
  Receive<S2C_get_counter>(R"({"name": "redeem_limit_1_ALL", "cnt": 50})");
  EXPECT_TRUE(IsOpen("PpCardRedeemWaitPrefab")) << "however slow the connection is";
}

TEST_F(CashCardsTest, AreRememberedOnceEach) {
  const char* const orders =
      R"({"records": [{"item_id": 1, "time": 7, "status": -2, "redeem_type": "PP", "amount": 1},
    {"item_id": 1, "time": 9, "redeem_type": "PP", "amount": 1}, {"item_id": 5, "time": 11, "redeem_type": "AWS", "amount": 5}]})";
  for (int i = 0; i < 2; ++i) Receive<S2C_redeem_history>(orders);
  EXPECT_EQ(prefs.newRedeemHistoryTime,
            std::vector<RedeemHistoryTime>({{.itemId = 1, .time = 7, .redeemType = 2, .amount = 1},
                                            {.itemId = 5, .time = 11, .redeemType = 1, .amount = 5}}));
  EXPECT_EQ(prefs.newPPCardAlreadyRedeemIds, std::vector<int>({1, 5}));
  EXPECT_EQ(PPCardCtrl::GetNextCard()->id, 2);
}

TEST_F(CashCardsTest, CountDownHowLongAnOrderWaits) {
  Clock::HoldStill();
  const std::int64_t now = DateTimeMgr::GetServerCurrTimestamp();
  const auto tell = [&](int status, std::int64_t time) {
    Receive<S2C_redeem_history>(fmt::format(
        R"({{"records": [{{"item_id": 1, "time": {}, "status": {}, "redeem_type": "PP", "provider": "PayPal", "amount": 1, "due": {}}}]}})",
        time, status, time + 3 * 86400));
    const auto& row = dynamic_cast<OrderRowCom&>(*Page().list_orders->GetRow(0));
    return row.state->GetPageName() + ": " + row.status->GetText();
  };
  const auto ends = [](const char* stage, const char* time) {
    return "processing: " + GetText("Order_Ends", GetText(stage), time);
  };
  pages.OpenRedeem();
  EXPECT_EQ(tell(0, now), ends("Order_Processing", "24:00:00"));
  EXPECT_EQ(tell(0, now - 86400), ends("Order_Pending", "48:00:00")) << "the table says when";
  EXPECT_EQ(tell(2, now), ends("Order_Pending", "72:00:00")) << "or who looks into it";
  EXPECT_EQ(tell(2, now + 4 * 86400),
            "processing: " + GetText("Order_Until", GetText("Order_Pending"), WriteDay(now + 7 * 86400)));
  EXPECT_EQ(tell(0, now - 3 * 86400), "processing: " + GetText("Order_Pending"));
  EXPECT_EQ(tell(-1, now), "refused: " + GetText("Order_Violation"));
  EXPECT_EQ(GetStatusText({.status = OrderStatus::paid}), GetText("Order_Delivered", WriteDay(0)))
      << "a gift card";
  Clock::Release();
}

TEST_F(CashCardsTest, FollowAnOrderWhileItsPageIsOpen) {
  pages.Register<PpCardRedeemSuccessTipPrefab>();
  Clock::HoldStill();
  const auto now = static_cast<int>(DateTimeMgr::GetServerCurrTimestamp());
  pages.OpenPage(PpCardRedeemSuccessTipPrefab::kPath, {},
                 SpecCoinRecordData{.time = now, .redeem_type = "PP", .item_id = 1, .due = now + 3 * 86400});
  const auto& page = Shown<PpCardRedeemSuccessTipCom>("PpCardRedeemSuccessTipPrefab");
  Clock::Advance(86400);
  Pass(1.1f);
  EXPECT_EQ(page.track->first->GetText(), GetText("Order_Pending"));
  EXPECT_EQ(page.text_stage->GetText(), GetText("Order_Ends", GetText("Order_Pending"), "48:00:00"));
  Receive<S2C_redeem_history>(R"({"records": [{"item_id": 1, "status": 1, "redeem_type": "PP"}]})");
  EXPECT_EQ(page.track->first->GetText(), GetText("Order_Processing")) << "that is done";
  Clock::Release();
}

TEST_F(CashCardsTest, AreKnownBeforeThereIsEnoughForOne) {
  prefs.openRedeem = false;
  prefs.allVideo = 35;
  SetCash(0.64f);
  pages.OpenRedeem();
  const auto& dialog = Shown<GiftCardRedeemCom>("GiftCardRedeemPrefab");
  EXPECT_EQ(dialog.task3->fraction->GetText(), GetText("Task_Progress", 35, RowOf<PpCardVO>(1).propUseCount));
  SetCash(1);
  Click(*dialog.btn_redeem);
  EXPECT_TRUE(IsOpen("PpCardRedeemPrefab"));
  SetCash(0);
  Raise(UICtrlMsg::UpdateUI_CloseAllQmPage);
  pages.OpenRedeem();
  EXPECT_TRUE(IsOpen("PpCardRedeemPrefab")) << "the orders stand there";
}

TEST_F(CashCardsTest, PointAtWhatIsMissing) {
  const Ref<BasePage> page = pages.OpenPage(PpCardTaskPrefab::kPath, {}, 1);
  EXPECT_FALSE(dynamic_cast<PpCardTaskPrefab&>(*page).TaskIsComplete());
  const PpCardTaskCom& dialog = Shown<PpCardTaskCom>("PpCardTaskPrefab");
  const auto task = MakeItemView<PpCardTaskItemPrefab>(dialog.task1.Get());
  bool isDone = false;
  task->TipsEndCallback = {this, [&] { isDone = true; }};
  task->ShowTips();
  Pass(1);
  EXPECT_TRUE(isDone);
}

TEST_F(CashCardsTest, OpenTheirFormOnlyForThePageThatAsked) {
  ReachCard(2);
  for (const bool isReopened : {true, false}) {
    pages.OpenRedeem();
    Click(*Page().btn_order);
    if (isReopened) {
      Raise(AppMsg::KeyCode_Escape);
      Pass(1);
      ASSERT_FALSE(IsOpen("PpCardRedeemPrefab"));
      pages.OpenRedeem();
    }
    Receive<S2C_get_counter>(R"({"cnt": 0})");
    EXPECT_EQ(IsOpen("PpCardConfirmInfoPrefab"), !isReopened);
  }
}

}  // namespace
}  // namespace velomir
