#include <gmock/gmock.h>

#include "app/ads/purchases/in_app_ctrl.h"
#include "app/ads/purchases/subscribe_success_ui.h"
#include "app/ads/purchases/subscribe_ui.h"
#include "app/base/events/purchases.h"
#include "app/base/events/start.h"
#include "app/lobby/dialogs/tips_ui.h"
#include "app/session/common_data_helper.h"
#include "app/session/info_ctrl.h"
#include "app/session/outbox.h"
#include "app/support/played_game.h"
#include "app/support/screen_test.h"
#include "engine/files/files.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

using testing::ElementsAre;

struct PurchasesTest : ScreenTest {
  PurchasesTest() {
    Add<InfoCtrl>();
    Add<InAppCtrl>();
    Add<SubscribeUICtrl>();
    Add<SubscribeSuccessUICtrl>();
    Add<TipsUICtrl>();
  }
  SubscriptionCom& Offer() { return Shown<SubscriptionCom>("SubscribeUI"); }
  void Subscribe(const char* course) {
    phone.Play(std::string("purchase=") + course);
    Click(*Offer().btn_subscribe);
    Pass(0.2f);
  }
  static std::size_t Waiting(const char* type) { return Outbox::Instance()->GetWaiting(type).size(); }
};

TEST_F(PurchasesTest, LeadFromTheOfferToWhatItPromises) {
  std::vector<std::string> pages;
  phone.openPage = [&](const std::string& page) { pages.push_back(page); };
  Raise(CtrlMsg::OpenSubscribe);
  Pass(0.3f);
  Click(*Offer().btn_terms);
  Click(*Offer().btn_privacy);
  EXPECT_THAT(pages, ElementsAre("https://velomir.example/tos", "https://velomir.example/privacy"));

  Subscribe("failed");
  EXPECT_TRUE(IsOpen("TipsUI"));
  EXPECT_EQ(Waiting("C2S_verify_token"), 0u);
  Subscribe("done");
  ASSERT_EQ(Waiting("C2S_verify_token"), 1u);
  Receive<S2C_verify_token>(R"({"status": 1})");
  EXPECT_TRUE(IsOpen("SubscribeUI")) << "it can be tried again";
  Subscribe("done");
  Receive<S2C_info>(R"({"basic": {"IAP_items": [{"id": "vip", "count": 1, "expire_time": 2000000000}]}})");
  Receive<S2C_verify_token>(R"({"status": 0})");
  EXPECT_FALSE(IsOpen("SubscribeUI"));
  EXPECT_EQ(Shown<SubscriptionSuccessCom>("SubscribeSuccessUI").text_until->GetText(),
            "Paid until 2033/05/18");
}

TEST_F(PurchasesTest, AreTakenUpAfterAStart) {
  Raise(UICtrlMsg_Logic::SubscribeUI_Open);
  Subscribe("interrupted");
  EXPECT_EQ(Waiting("C2S_verify_token"), 0u);
  for (int start = 0; start < 2; ++start) {
    Raise(CtrlMsg::Game_Start);
    Pass(0.2f);
    EXPECT_EQ(Waiting("C2S_verify_token"), 1u);
  }
}

TEST_F(PurchasesTest, AreUsedUpOnce) {
  const char* info = R"({"basic": {"IAP_items": [{"id": "iap_box", "count": 2}, {"id": "vip", "count": 1},
                                                 {"id": "iap_key"}, {"id": "IAP_hat", "count": 1}]}})";
  for (int again = 0; again < 2; ++again) Receive<S2C_info>(info);
  const auto asked = Outbox::Instance()->GetWaiting("C2S_consume_IAP_item");
  ASSERT_EQ(asked.size(), 1u);
  EXPECT_EQ(asked[0]->data.text, R"({"count":2,"productId":"iap_box"})");
}

// However long after the click the game ends: at once, while the store sells, while the request waits, is on
// its way or is answered; and when the server can't store it.
TEST(Purchase, IsBoughtOnceWhereverItIsCut) {
  PlayedServer server;
  constexpr int kServerFails = 5;
  for (int frames = 0; frames <= kServerFails; ++frames) {
    const TemporaryFolder disk;
    SetDataFolder(disk.path);
    PlayedGame game(server.Url());
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
    if (frames == kServerFails) {
      server.Do([](server::Game& game) {
        game.database.Run("CREATE TRIGGER t BEFORE INSERT ON items BEGIN SELECT raise(ABORT, 'full'); END");
      });
    }
    Channel::Current().clickSubscribeBtn("vip");
    game.Play(0.05f * static_cast<float>(frames));
    game.Kill();
    if (frames == kServerFails) {
      server.Do([](server::Game& game) { game.database.Run("DROP TRIGGER t"); });
    }
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
    EXPECT_TRUE(game.PlayUntil([] {
      return CommonDataHelper::Instance()->IsVipActive() && Outbox::Instance()->IsSettled();
    })) << frames;
    server.Do([&](server::Game& game) {
      EXPECT_EQ(game.database.Row("SELECT sum(count) AS count FROM items")["count"], frames + 1);
    });
  }
}

}  // namespace
}  // namespace velomir
