#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <random>

#include "app/base/events/login.h"
#include "app/config/round_tables.h"
#include "app/protocol/profile.h"
#include "app/protocol/raffle.h"
#include "app/session/credit_service.h"
#include "app/session/info_model.h"
#include "app/session/outbox.h"
#include "app/session/preferences_mgr.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "engine/files/files.h"
#include "engine/host/desktop_host.h"
#include "framework/core/app.h"
#include "framework/core/config_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/core/prefs_util.h"
#include "framework/net/app_global.h"
#include "framework/net/ws_net_mgr.h"
#include "framework/platform/channel.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

struct SignInTest : testing::Test {
  PlayedServer server;
  PlayedGame game{server.Url()};
  int earned = 0;

  void Start() {
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
  }
  // The phone knows of it, the server perhaps not yet.
  void Earn() {
    CreditService::Instance()->Grant(
        PlayedServer::kClaim,
        {*BaseVOModel<EverydayDiamondNewVO>::Instance()->GetVOByIndex(0), "diamondRange"});
    earned += PlayedServer::kClaim;
    game.Play(0.05f);
    PrefsUtil::Save();
  }
  static void SignIn() { Channel::Current().googleLogin(); }
  static bool IsSignedIn() {
    SayYesWhenAsked();
    const AppGlobal& state = AppGlobal::Get();
    return state.IsGameStart && state.IsLoginSucceed && Find<InfoModel>()->GetPersonal().signed_in;
  }
  std::string StoredLevel() {
    std::string level;
    server.Do([&](server::Game& game) {
      level = game.database.Row("SELECT value FROM preferences WHERE name = 'level'")["value"];
    });
    return level;
  }
  void ExpectEverything() {
    EXPECT_TRUE(game.PlayUntil([] { return IsSignedIn() && Outbox::Instance()->IsSettled(); }));
    EXPECT_EQ(CreditService::Instance()->GetCredit(), earned);
  }
};

TEST_F(SignInTest, FindsThePlayersThingsOnAnotherPhone) {
  Start();
  Earn();
  PreferencesMgr::Instance()->level = 7;
  Raise(UICtrlMsg::C_OpenLoginUI);
  SignIn();
  ExpectEverything();
  EXPECT_FALSE(UIMgr::Instance()->IsExistUI("LoginUI"));
  const std::string uid = App::UserInfo()->userId;

  game.TakeOtherPhone();
  Start();
  EXPECT_NE(App::UserInfo()->userId, uid);
  Earn();
  SignIn();
  ExpectEverything();
  EXPECT_EQ(App::UserInfo()->userId, uid);
  EXPECT_EQ(PreferencesMgr::Instance()->level, 7);
  EXPECT_TRUE(UIMgr::Instance()->IsExistUI("TipsUI"));
  PreferencesMgr::Instance()->level = 8;
  EXPECT_TRUE(game.PlayUntil([this] { return StoredLevel() == "8"; }));

  game.TakeOtherPhone();
  Start();
  ExpectEverything();
  EXPECT_EQ(PreferencesMgr::Instance()->level, 8);
}

TEST_F(SignInTest, LosesAndDoublesNothingWheneverTheGameIsKilled) {
  std::mt19937 chance{3};
  for (int phone = 0; phone < 8; ++phone) {
    SCOPED_TRACE(phone);
    // New phones come on days of their own.
    server.Do([](server::Game& game) { game.clock.shift += 86'400; });
    for (const auto& file : std::filesystem::directory_iterator(DataFolder())) remove_all(file);
    Start();
    Earn();
    SignIn();
    Earn();
    game.Play(static_cast<float>(chance() % 20) * 0.05f);
    game.Kill();
    Start();
    ExpectEverything();
    game.Kill();
  }
}

TEST_F(SignInTest, AsksBeforeItGoesOnWithWhatAnotherPhoneHas) {
  Start();
  PreferencesMgr::Instance()->promises.push_back({.name = "paid there"});
  game.Play(0.05f);
  EXPECT_TRUE(game.PlayUntil([] { return PreferencesMgr::ReadKept().preferences.empty(); }));
  server.Do([](server::Game& game) {
    game.database.Run("UPDATE players SET device = 99, preferences_version = 99");
    game.database.Run("DELETE FROM preferences WHERE name = 'promises'");
    game.database.Run(
        "INSERT INTO operations (player, op, type, day, answer, balances) "
        "VALUES (1, 'paid there', 'C2S_update_credit', ?, '0', '[]')",
        game.clock.Day());
    game.database.Run("INSERT OR REPLACE INTO preferences VALUES (1, 'level', '5')");
  });
  PreferencesMgr::Instance()->level = 3;
  PreferencesMgr::Instance()->promises.push_back({.name = "promised here"});
  EXPECT_TRUE(game.PlayUntil([] { return UIMgr::Instance()->IsExistUI("AffirmUI"); }));
  game.Play(20);
  EXPECT_FALSE(AppGlobal::Get().IsLoginSucceed) << "the other phone may still be played on";
  Outbox::Instance()->SendAndWait(C2S_get_common_raffle_reward(), {});
  game.Play(0.05f);
  EXPECT_FALSE(UIMgr::Instance()->IsExistUI("GameLoadingUI")) << "it would lie over the question";
  Earn();
  App::Restart();
  game.Play(0.2f);
  ASSERT_TRUE(game.PlayUntilStarted());
  EXPECT_EQ(PreferencesMgr::Instance()->level, 5);
  const auto& promises = PreferencesMgr::Instance()->promises;
  EXPECT_EQ(std::ranges::count(promises, "promised here", &RewardOffer::name), 1);
  EXPECT_EQ(std::ranges::count(promises, "paid there", &RewardOffer::name), 0);
  EXPECT_TRUE(game.PlayUntil([] { return Outbox::Instance()->IsSettled(); }));
  EXPECT_EQ(CreditService::Instance()->GetCredit(), earned) << "what was won on this phone isn't lost";
}

TEST_F(SignInTest, BeginsAnewWhenTheConnectionBreaksBeforeTheAnswer) {
  Start();
  PreferencesMgr::Instance()->level = 7;
  PreferencesMgr::Instance()->winTime = 5;
  SignIn();
  ExpectEverything();
  ASSERT_TRUE(game.PlayUntil([this] { return StoredLevel() == "7"; }));
  const std::string uid = App::UserInfo()->userId;

  game.TakeOtherPhone();
  Start();
  server.Do([](server::Game& game) { game.database.Run("UPDATE players SET joined = 1 WHERE id = 2"); });
  PreferencesMgr::Instance()->winTime = 2;
  game.Play(0.05f);
  WSNetMgr::Instance()->Close();
  ASSERT_TRUE(game.PlayUntil([&] { return App::UserInfo()->userId == uid && IsSignedIn(); }));
  EXPECT_EQ(PreferencesMgr::Instance()->level, 7) << "not the guest's";
  EXPECT_EQ(PreferencesMgr::Instance()->winTime, 5 + 2) << "what the guest has won meanwhile";
}

TEST_F(SignInTest, WaitsForTheServerAndBelievesNoOtherPhone) {
  game.Start();
  SignIn();
  ASSERT_TRUE(game.PlayUntilStarted());
  ExpectEverything();

  game.TakeOtherPhone();
  Start();
  dynamic_cast<DesktopHost&>(Host::Current()).signInKey = "guessed";
  SignIn();
  EXPECT_TRUE(game.PlayUntil([] { return UIMgr::Instance()->IsExistUI("TipsUI"); })) << "that says so";
  EXPECT_FALSE(IsSignedIn());
}

}  // namespace
}  // namespace velomir
