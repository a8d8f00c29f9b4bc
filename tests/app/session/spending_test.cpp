#include "app/session/spending.h"
#include "app/base/events/login.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/affirm_ui.h"
#include "app/lobby/dialogs/game_loading_ui.h"
#include "app/lobby/dialogs/tips_ui.h"
#include "app/protocol/info.h"
#include "app/protocol/raffle.h"
#include "app/session/outbox.h"
#include "app/support/screen_test.h"
#include "engine/ui/button.h"
#include "framework/core/prefs_util.h"

namespace velomir {
namespace {

struct SpendingTest : ScreenTest {
  SpendingTest() {
    Add<AffirmUICtrl>();
    Spending::Instance()->AddSpender(button);
  }
  void Spend(const Spending::Price& price) {
    Spending::Instance()->Spend(price, {this, &SpendingTest::Send});
  }
  void Send() { Outbox::Instance()->Ask(C2S_common_raffle_pool_buy_ticket(), this, &SpendingTest::OnSent); }
  void OnSent(const S2C_common_raffle_pool_buy_ticket& reply) {
    if (mustTakeRefusals) refusals += Outbox::Instance()->TakeRefusal();
    sent += reply.err.empty();
  }
  int CountWaiting() {
    return static_cast<int>(Outbox::Instance()->GetWaiting("C2S_common_raffle_pool_buy_ticket").size());
  }

  // As the system of the pointers does it.
  void Tap() {
    for (const PointerEventType type :
         {PointerEventType::Down, PointerEventType::Up, PointerEventType::Click}) {
      PointerEvent event;
      event.type = type;
      button.OnPointer(event);
    }
  }

  UiButton button;
  int sent = 0;
  bool mustTakeRefusals = false;
  std::string refusals;
};

// However fast the server answers.
TEST_F(SpendingTest, TwoTapsAreOneDeed) {
  for (int tap = 0; tap < 2; ++tap) Spend({.diamonds = 800});
  EXPECT_EQ(CountWaiting(), 1);
  Receive<S2C_common_raffle_pool_buy_ticket>("{}");
  EXPECT_FALSE(button.IsEnabled());
  Spend({.diamonds = 800});
  EXPECT_EQ(CountWaiting(), 0) << "the player hasn't seen what came of the first";
  Pass(1);
  EXPECT_TRUE(button.IsEnabled());
  Spend({.diamonds = 800});
  EXPECT_EQ(CountWaiting(), 1);
}

TEST_F(SpendingTest, TenQuickTapsAreOneDeed) {
  button.onClick.Add({this, [this] { Spend({.diamonds = 800}); }});
  int asked = 0;
  const auto tap = [&] {
    Tap();
    asked += CountWaiting();
    if (CountWaiting()) Receive<S2C_common_raffle_pool_buy_ticket>("{}");
  };
  for (int taps = 0; taps < 20; ++taps) {
    tap();
    Pass(0.15f);
  }
  EXPECT_EQ(asked, 1);
  Pass(0.5f);
  tap();
  EXPECT_EQ(asked, 2) << "after a look the player may want more";
}

TEST_F(SpendingTest, SaysWhyItRestsWhileTheServerIsSilent) {
  Add<TipsUICtrl>();
  Add<GameLoadingUICtrl>();
  Spend({.diamonds = 800});
  Raise(AppMsg::WebSocketServer_Disconnect);
  EXPECT_FALSE(IsOpen("TipsUI")) << "it may be back in a moment";
  Pass(5.5f);
  EXPECT_TRUE(IsOpen("TipsUI"));
  Pass(20);
  ASSERT_FALSE(IsOpen("TipsUI"));
  Tap();
  EXPECT_TRUE(IsOpen("TipsUI"));
}

TEST_F(SpendingTest, RestsWhileThereIsNoAnswerAndAfterNoQuestion) {
  Spend({.isFinal = true});
  EXPECT_FALSE(button.IsEnabled());
  Raise(AppMsg::KeyCode_Escape);
  EXPECT_TRUE(button.IsEnabled());
  EXPECT_EQ(CountWaiting(), 0);

  Pass(0.5f);
  Spend({.isFinal = true});
  SayYes();
  Raise(AppMsg::WebSocketServer_Disconnect);
  Pass(60);
  EXPECT_FALSE(button.IsEnabled()) << "nobody knows yet";
  // A video that was given for something pays all the same.
  Spending::Instance()->CarryOut(
      {this, [] { Outbox::Instance()->Send(C2S_common_raffle_pool_free_ticket()); }});
  Receive<S2C_common_raffle_pool_buy_ticket>("{}");
  Pass(1);
  EXPECT_FALSE(button.IsEnabled());
  Receive<S2C_common_raffle_pool_free_ticket>("{}");
  Pass(1);
  EXPECT_TRUE(button.IsEnabled());
}

TEST_F(SpendingTest, GoesOnAfterANewStart) {
  Add<TipsUICtrl>();
  Outbox::Request kept;
  kept.op = "kept";
  kept.type = "C2S_common_raffle_pool_buy_ticket";
  kept.data.text = "{}";
  kept.isSpending = kept.isFinal = true;
  kept.name = "order";
  Outbox::Request newer = kept;
  newer.op = "newer";
  newer.type = "C2S_of_a_newer_game";
  PrefsUtil::WriteObject("Outbox_requests", std::vector{newer, kept});
  Raise(CtrlMsg::Login_Succeed);
  EXPECT_FALSE(button.IsEnabled());
  Receive<S2C_info>(R"({"basic": {"credit": 5}})");
  Receive<S2C_common_raffle_pool_buy_ticket>("{}");
  EXPECT_TRUE(IsOpen("TipsUI")) << "it is done";
  EXPECT_FALSE(Outbox::Instance()->IsSettled()) << "the balances may be those of before";
  Receive<S2C_info>(R"({"basic": {"credit": 9}})");
  EXPECT_TRUE(Outbox::Instance()->IsSettled());
}

TEST_F(SpendingTest, SaysOnceWhyItWasRefused) {
  const auto refuse = [&] {
    Spend({});
    Receive<S2C_common_raffle_pool_buy_ticket>("null", "No.");
    Pass(1);
  };
  Add<TipsUICtrl>();
  refuse();
  EXPECT_TRUE(IsOpen("TipsUI"));
  Pass(5);
  mustTakeRefusals = true;
  refuse();
  EXPECT_FALSE(IsOpen("TipsUI"));
  EXPECT_EQ(refusals, "No.");

  // Also when the order's page has long been closed.
  mustTakeRefusals = false;
  Add<GameLoadingUICtrl>();
  Spend({.name = "order", .isFinal = true});
  SayYes();
  EXPECT_TRUE(IsOpen("GameLoadingUI"));
  Pass(30);
  EXPECT_FALSE(IsOpen("TipsUI")) << "it was late";
  Receive<S2C_common_raffle_pool_buy_ticket>("null", "No.");
  EXPECT_EQ(Shown<TipsComponent>("TipsUI").text->GetText(), GetText("Request_Refused", "order", "No."));
}

}  // namespace
}  // namespace velomir
