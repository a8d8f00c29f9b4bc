#include <gmock/gmock.h>

#include "app/ads/purchases/in_app_ctrl.h"
#include "app/ads/purchases/subscribe_success_ui.h"
#include "app/ads/purchases/subscribe_ui.h"
#include "app/base/events/purchases.h"
#include "app/base/events/start.h"
#include "app/config/item_tables.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/tips_ui.h"
#include "app/session/common_data_helper.h"
#include "app/session/info_ctrl.h"
#include "app/session/outbox.h"
#include "app/support/played_game.h"
#include "app/support/screen_test.h"
#include "engine/files/files.h"
#include "engine/host/desktop_host.h"
#include "framework/core/config_mgr.h"
#include "framework/net/ws_net_mgr.h"
#include "framework/platform/channel.h"
#include "support/expect_error.h"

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
  phone.openPage = [&](const std::string& page) {
    pages.push_back(page);
    return true;
  };
  Raise(CtrlMsg::OpenSubscribe);
  Pass(0.3f);
  EXPECT_EQ(Offer().offer->amount->GetText(), "$4.99");
  EXPECT_EQ(Offer().offer->sentence->GetText(), GetText("Subscription_Price", GetText("Period_Month")));
  EXPECT_EQ(Offer().text_outlook->GetText(), "");
  for (const ThemeConfigVO& theme : BaseVOModel<ThemeConfigVO>::Instance()->GetList())
    prefs.skinPurchasedList.push_back(theme.id);
  Pass(1.1f);
  EXPECT_EQ(Offer().text_outlook->GetText(), GetText("Diamonds_No_Use")) << "before anybody pays for more";
  Click(*Offer().btn_terms);
  Click(*Offer().btn_privacy);
  EXPECT_THAT(pages, ElementsAre("https://velomir.example/tos", "https://velomir.example/privacy"));

  Subscribe("failed");
  EXPECT_TRUE(IsOpen("TipsUI"));
  EXPECT_EQ(Waiting("C2S_verify_token"), 0u);
  Subscribe("done");
  Subscribe("done");
  ASSERT_EQ(Waiting("C2S_verify_token"), 1u) << "one is enough";
  Receive<S2C_verify_token>(R"({"status": 1})");
  EXPECT_TRUE(IsOpen("SubscribeUI")) << "it can be tried again";
  Subscribe("done");
  Receive<S2C_info>(R"({"basic": {"IAP_items": [{"id": "vip", "count": 1, "expire_time": 2000000000}]}})");
  Receive<S2C_verify_token>(R"({"status": 0})");
  EXPECT_FALSE(IsOpen("SubscribeUI"));
  EXPECT_EQ(Shown<SubscriptionSuccessBinding>("SubscribeSuccessUI").text_until->GetText(),
            GetText("Subscription_Until", "18 " + GetText("Month_5") + " 2033"));
  Receive<S2C_info>(R"({"basic": {"IAP_items": [{"id": "vip", "count": 1, "expire_time": 1000}]}})");
  Pass(1.5f);
  EXPECT_FALSE(IsOpen("SubscribeSuccessUI")) << "it has ended";
}

TEST_F(PurchasesTest, TellWhatCameOfThemWhenTheOfferIsClosed) {
  Raise(UICtrlMsg_Logic::SubscribeUI_Open);
  Subscribe("done");
  Raise(UICtrlMsg_Logic::SubscribeUI_Close);
  Receive<S2C_verify_token>(R"({"status": 0})");
  EXPECT_EQ(Shown<TipsComponent>("TipsUI").text->GetText(), GetText("Subscribed"));
}

TEST_F(PurchasesTest, AreNotOfferedWithoutAPrice) {
  phone.Play("store=silent");
  Raise(UICtrlMsg_Logic::SubscribeUI_Open);
  EXPECT_FALSE(IsOpen("SubscribeUI"));
  EXPECT_TRUE(IsOpen("TipsUI"));
}

TEST_F(PurchasesTest, AreTakenUpAfterAReturnAndAStart) {
  Raise(UICtrlMsg_Logic::SubscribeUI_Open);
  Subscribe("interrupted");
  EXPECT_EQ(Waiting("C2S_verify_token"), 0u);
  Raise(MainThreadMsg::App_Pause_False, false);
  Pass(0.2f);
  EXPECT_EQ(Waiting("C2S_verify_token"), 1u);
  Raise(CtrlMsg::Game_Start);
  Pass(0.2f);
  EXPECT_EQ(Waiting("C2S_verify_token"), 1u);
}

TEST_F(PurchasesTest, AreCheckedWhenThereIsATokenOrAnOrder) {
  std::size_t known = 0;
  ExpectError("purchase is null : click subscribe");
  for (const auto& [record, isBought] : {std::pair{"", false},
                                         {"{}", false},
                                         {R"({"purchaseToken": "t"})", true},
                                         {R"({"orderId": "1"})", true}}) {
    Raise(ChannelRawMsg::OnHandlePurchase, record);
    Pass(0.1f);
    known += isBought;
    EXPECT_EQ(Waiting("C2S_verify_token"), known) << record;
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

// Cut this many frames after the click: at once, while the store sells, while the request waits, is on its
// way or is answered.
struct Purchase : testing::TestWithParam<int> {
  PlayedServer server;
  TemporaryFolder disk;
  PlayedGame game{server.Url()};

  Purchase() {
    SetDataFolder(disk.path);
    Start();
  }
  void Start() {
    game.Start();
    EXPECT_TRUE(game.PlayUntilStarted());
  }
  void Buy(int frames) {
    Channel::Current().clickSubscribeBtn("vip");
    game.Play(0.05f * static_cast<float>(frames));
  }
  void ExpectOne() {
    EXPECT_TRUE(game.PlayUntil(
        [] { return CommonDataHelper::Instance()->IsVipActive() && Outbox::Instance()->IsSettled(); }));
    server.Do([](server::Game& game) {
      EXPECT_EQ(game.database.Row("SELECT sum(count) AS count FROM items")["count"], 1);
    });
  }
};

TEST_P(Purchase, IsBoughtOnceWhenTheGameEnds) {
  Buy(GetParam());
  game.Kill();
  Start();
  ExpectOne();
}

TEST_P(Purchase, IsBoughtOnceWhenTheNetworkGoes) {
  auto& phone = dynamic_cast<DesktopHost&>(Host::Current());
  Buy(GetParam());
  phone.Play("network=off");
  WSNetMgr::Instance()->Close();
  game.Play(10);
  phone.Play("network=on");
  ExpectOne();
}

INSTANTIATE_TEST_SUITE_P(CutAfter, Purchase, testing::Range(0, 5));

TEST_F(Purchase, IsBoughtOnceWhenTheServerFails) {
  server.Do([](server::Game& game) {
    game.database.Run("CREATE TRIGGER t BEFORE INSERT ON items BEGIN SELECT raise(ABORT, 'full'); END");
  });
  Buy(5);
  server.Do([](server::Game& game) { game.database.Run("DROP TRIGGER t"); });
  ExpectOne();
}

}  // namespace
}  // namespace velomir
