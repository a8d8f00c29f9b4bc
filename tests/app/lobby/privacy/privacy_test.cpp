#include <gmock/gmock.h>

#include "app/base/events/settings.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/lobby/privacy/privacy_ctrl.h"
#include "app/lobby/privacy/privacy_notice_prefab.h"
#include "app/protocol/activity.h"
#include "app/session/channel_mgr.h"
#include "app/session/info_ctrl.h"
#include "app/session/outbox.h"
#include "app/support/played_game.h"
#include "app/support/screen_test.h"
#include "framework/platform/consent.h"

namespace velomir {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A phone that writes down what it is asked for and told about the player.
struct CuriousHost : DesktopHost {
  std::vector<std::string> told;

  std::optional<Value> Call(const std::string& method, const Values& arguments) override {
    for (const char* secret : {"velomir_onEvent", "velomir_getFirebaseToken", "velomir_getAdWords"}) {
      if (method == secret) told.push_back(method.substr(8));
    }
    return DesktopHost::Call(method, arguments);
  }
};

struct PrivacyTest : ScreenTest {
  PrivacyTest() : ScreenTest(Owned<DesktopHost>(new CuriousHost)) {
    Consent::Set(false);
    Add<QmUIToolCtrl>().Register<PrivacyNoticePrefab>();
    Add<InfoCtrl>();
    Add<PrivacyCtrl>();
  }
  PrivacyNoticeCom& Ask() {
    Raise(CtrlMsg::OpenPrivacyNotice);
    return Shown<PrivacyNoticeCom>("PrivacyNoticePrefab");
  }
  // What the game tells in passing.
  std::vector<std::string> Play() {
    Pass(0.5f);
    prefs.NoticeChanges();
    ChannelMgr::Instance()->SendEvent("card_moved");
    return std::exchange(static_cast<CuriousHost&>(phone).told, {});
  }
};

TEST_F(PrivacyTest, NothingIsToldBeforeThePlayerAgrees) {
  InfoCtrl::Instance()->SendFirebaseToken();
  ChannelMgr::Instance()->SendAdwords();
  EXPECT_THAT(Play(), IsEmpty());
  Click(*Ask().btn_left);
  EXPECT_THAT(Play(), IsEmpty());
  EXPECT_FALSE(prefs.isAgreePrivacy);

  Click(*Ask().btn_right);
  EXPECT_THAT(Play(), ElementsAre("getFirebaseToken", "getAdWords", "onEvent"));
  EXPECT_FALSE(IsOpen("PrivacyNoticePrefab"));

  PrivacyNoticeCom& agreed = Ask();
  EXPECT_FALSE(agreed.btn_right->IsShown());
  Click(*agreed.btn_withdraw);
  EXPECT_FALSE(prefs.isAgreePrivacy);
  EXPECT_THAT(Play(), IsEmpty());
  EXPECT_TRUE(Ask().btn_right->IsShown());
}

// On the server, too, which sends messages to the token that it knows.
TEST(Privacy, IsWithdrawnEverywhere) {
  PlayedServer server;
  PlayedGame game(server.Url());
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  PreferencesMgr::Instance()->isAgreePrivacy = true;
  game.Play(0.1f);
  // Its answer says that the server has heard all before it.
  Outbox::Instance()->Send(C2S_daily_sign_in());
  ASSERT_TRUE(game.PlayUntil([] { return Outbox::Instance()->IsSettled(); }));
  server.Do([](server::Game& game) { game.database.Run("UPDATE players SET firebase_token = 'push'"); });
  PreferencesMgr::Instance()->isAgreePrivacy = false;
  EXPECT_TRUE(game.PlayUntil([&] {
    bool isForgotten = false;
    server.Do([&](server::Game& game) {
      isForgotten = game.database.Row("SELECT firebase_token FROM players")["firebase_token"] == "";
    });
    return isForgotten;
  }));
}

}  // namespace
}  // namespace velomir
