#include <gtest/gtest.h>

#include <atomic>
#include <future>

#include "app/config/activity_tables.h"
#include "app/protocol/activity.h"
#include "app/rewards/raffle/raffle_model.h"
#include "app/session/login/login_ctrl.h"
#include "app/session/outbox.h"
#include "app/session/preferences_mgr.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "engine/net/tls.h"
#include "engine/time/time.h"
#include "framework/core/app.h"
#include "framework/core/cipher.h"
#include "framework/core/config_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/core/prefs_util.h"
#include "framework/net/app_global.h"
#include "framework/net/ws_net_mgr.h"
#include "framework/ui/ui_mgr.h"
#include "places/places.h"
#include "screens/CS603_gameWindows.h"
#include "server/files.h"
#include "server/newcomers.h"
#include "support/bad_network.h"
#include "support/expect_error.h"
#include "support/test_server.h"

namespace velomir {
namespace {

TEST(Login, OpensTheGameForANewPlayerAndKnowsThemAgain) {
  PlayedServer server;
  PlayedGame game(server.Url());
  game.Start();
  ASSERT_TRUE(game.PlayUntil([] { return AppGlobal::Get().IsLoginSucceed; }));
  game.Kill();
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  EXPECT_TRUE(Find<LoginModel>()->isNewPlayer);
  EXPECT_EQ(PreferencesMgr::Instance()->magicCount, 1);
  const std::string uid = App::UserInfo()->userId;

  PreferencesMgr::Instance()->ImmediatelySendSave();
  game.Kill();
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  EXPECT_EQ(App::UserInfo()->userId, uid);
  EXPECT_FALSE(Find<LoginModel>()->isNewPlayer);
  EXPECT_EQ(Find<LoginModel>()->loginData->login_cnt, 3);
  EXPECT_TRUE(Find<LoginModel>()->loginData->conf);
}

TEST(Login, BeginsAnewForAGuestWhomTheServerHasForgottenWithWhatThePhoneHasKept) {
  PlayedServer server;
  PlayedGame game(server.Url());
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  const std::string uid = App::UserInfo()->userId;
  server.Pause();
  PreferencesMgr::Instance()->magicCount = 7;
  PreferencesMgr::Instance()->ImmediatelySendSave();
  game.Kill();
  server.GoOn();
  server.Do([](server::Game& game) {
    game.clock.shift += (server::kRememberedDays + 1) * server::kDaySeconds;
    for (int i = 0; i < 3; ++i) {
      server::Session other;
      game.Handle(other, R"({"type":"C2S_reg_login"})");
    }
    EXPECT_EQ(game.database.Row("SELECT id FROM players WHERE id = 1"), nullptr);
  });
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  EXPECT_EQ(App::UserInfo()->userId, uid);
  EXPECT_EQ(Find<LoginModel>()->loginData->login_cnt, 1);
  EXPECT_EQ(PreferencesMgr::Instance()->magicCount, 7);
}

TEST(Login, AsksAgainForWhatTheServerCouldNotWork) {
  PlayedServer server;
  PlayedGame game(server.Url());
  server.Do([](server::Game& game) { game.database.Run("ALTER TABLE draws RENAME TO lost"); });
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  game.Play(10);
  EXPECT_FALSE(Find<RaffleModel>()->extraInfo);
  server.Do([](server::Game& game) { game.database.Run("ALTER TABLE lost RENAME TO draws"); });
  EXPECT_TRUE(game.PlayUntil([] { return Find<RaffleModel>()->extraInfo.has_value(); }));
}

TEST(Login, LeavesOutWhatItCannotReadOfThePlayersRecordAndLeavesItAsItIs) {
  PlayedServer server;
  PlayedGame game(server.Url());
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  game.Kill();
  constexpr const char* kDamaged = R"("all of them")";
  server.Do([&](server::Game& game) {
    game.database.Run("INSERT OR REPLACE INTO preferences VALUES (1, 'skinPurchasedList', ?)", kDamaged);
  });
  ExpectError("skinPurchasedList");
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  PreferencesMgr::Instance()->skinPurchasedList = {10002};
  PreferencesMgr::Instance()->magicCount = 77;
  const auto read = [&](const char* name) {
    std::string value;
    server.Do([&](server::Game& game) {
      const auto row = game.database.Row("SELECT value FROM preferences WHERE name = ?", name);
      if (!row.is_null()) value = row["value"];
    });
    return value;
  };
  EXPECT_TRUE(game.PlayUntil([&] { return read("magicCount") == "77"; }));
  EXPECT_EQ(read("skinPurchasedList"), kDamaged);
}

constexpr const char* kWelcome =
    R"({"type":"S2C_reg_login","data":{"uid":"someone","login_cnt":1,"login_days":1,"now":1800000000,)"
    R"("preferences":{"daily_challenge":{"20260102":{"coefficient":3,"winDate":"20260103","state":1}}},)"
    R"("game_settings_url":"http://127.0.0.1/20210402120838.json"}})";

// Gives one odd answer, then lets everybody in.
class OddServer {
 public:
  explicit OddServer(std::string answer) : answer_(std::move(answer)) {}
  std::string Url() const { return server_.Url("ws", ""); }
  std::atomic<int> logins = 0;

 private:
  void Serve(TestPeer& peer) {
    peer.AcceptWebSocket();
    peer.Read();
    const std::string answer = ++logins == 1 ? answer_ : kWelcome;
    if (!answer.empty()) peer.Write({answer});
    if (answer.find("MUST DELAY") != answer.npos) return;  // a full server hangs up at once
    while (true) peer.Read();
  }

  std::string answer_;
  TestServer server_{[this](TestPeer& peer) { Serve(peer); }};
};

TEST(Login, GoesOnByItselfAfterEveryKindOfTrouble) {
  struct Case {
    const char* answer;
    const char* text;  // what the player reads meanwhile
    const char* error;
  };
  const Case cases[] = {
      {R"({"type":"S2C_reg_login","err":"The stars are wrong.","data":{"uid":"nobody"}})",
       "The stars are wrong.", ""},
      {R"({"type":"S2C_reg_login","err":"RELOGIN MUST DELAY","data":{"must_delay":0}})", "Many players", ""},
      {"", "Signing you in", ""},
      {"hello", "can't be read", "[WSNetMgr]"},
      {R"({"type":"S2C_reg_login","data":{"uid":"nobody","basic":{"credit":"2,500"}}})", "can't be read",
       "S2C_reg_login"},
  };
  for (const Case& odd : cases) {
    SCOPED_TRACE(odd.answer);
    if (*odd.error) ExpectError(odd.error);
    OddServer server(odd.answer);
    PlayedGame game(server.Url());
    game.Start();
    EXPECT_TRUE(game.PlayUntil([&] {
      return server.logins == 1 && LoginCtrl::Instance()->GetStateText().find(odd.text) != std::string::npos;
    })) << LoginCtrl::Instance()->GetStateText();
    EXPECT_FALSE(Find<LoginModel>()->loginData);
    EXPECT_TRUE(game.PlayUntilStarted());
    EXPECT_EQ(App::UserInfo()->userId, "someone");
    EXPECT_EQ(server.logins, 2);
  }
}

// To a phone whose clock is a year ahead or behind, certificates have run out or aren't valid yet.
TEST(Login, AsksForTheRightDate) {
  for (const int days : {-365, 365}) {
    TestServer server([](TestPeer&) {}, "localhost", days);
    TrustAuthority(server.Certificate());
    PlayedGame game(server.Url("wss"));
    game.Start();
    EXPECT_TRUE(game.PlayUntil(
        [] { return LoginCtrl::Instance()->GetStateText().find("phone's date") != std::string::npos; }));
  }
}

// Hangs up twice, asks to wait, and then plays along for as long as it is told to.
TEST(Login, IsBackSoonHoweverLongTheFirstOneTook) {
  std::atomic<int> connections = 0, logins = 0;
  std::atomic<bool> isWell = true;
  TestServer server([&](TestPeer& peer) {
    const int number = ++connections;
    if (number <= 2) return;
    peer.AcceptWebSocket();
    peer.Read();
    if (number == 3) {
      peer.Write({R"({"type":"S2C_reg_login","err":"RELOGIN MUST DELAY","data":{"must_delay":1}})"});
      return peer.WaitForEnd();
    }
    ++logins;
    peer.Write({kWelcome});
    while (true) {
      peer.Read();
      if (!isWell.exchange(true)) return;
      peer.Write({R"({"type":"S2C_heartbeat","data":{"time":1800000060}})"});
    }
  });
  PlayedGame game(server.Url("ws", ""));
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  const double quietUntil = Time::Get().now + 30;
  EXPECT_TRUE(game.PlayUntil([&] { return Time::Get().now > quietUntil; }));
  EXPECT_EQ(logins, 1);

  isWell = false;
  ASSERT_TRUE(game.PlayUntil([] { return !AppGlobal::Get().IsLoginSucceed; }));
  const double lostAt = Time::Get().now;
  ASSERT_TRUE(game.PlayUntil([] { return AppGlobal::Get().IsLoginSucceed; }));
  EXPECT_LT(Time::Get().now - lostAt, 4);
  EXPECT_EQ(logins, 2);
}

// It may have many to let in. Whoever asks again and again only makes it slower.
TEST(Login, IsPatientWithASlowServer) {
  PlayedServer server;
  using enum BadNetwork::Trouble;
  BadNetwork network(server.Port(), {Late, Late, Late});
  network.Delay(std::chrono::milliseconds(1200));  // 12 seconds of the game
  PlayedGame game("ws://127.0.0.1:" + network.Port());
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  const double quietUntil = Time::Get().now + 20;
  EXPECT_TRUE(game.PlayUntil([&] { return Time::Get().now > quietUntil; }));
  EXPECT_TRUE(AppGlobal::Get().IsLoginSucceed);
  server.Do([](server::Game& game) {
    EXPECT_EQ(game.database.Row("SELECT sum(login_cnt) AS logins FROM players")["logins"], 1);
  });
}

// One address leads to a server that lets nobody in, and is always the first to open.
TEST(Login, TriesAnotherAddressWhenOneIsSilent) {
  std::promise<void> isTried;
  TestServer silent([&](TestPeer& peer) {
    peer.AcceptWebSocket();
    peer.Read();
    isTried.set_value();
    peer.WaitForEnd();
  });
  TestServer other([tried = isTried.get_future().share()](TestPeer& peer) {
    tried.wait();
    peer.AcceptWebSocket();
    peer.Read();
    peer.Write({kWelcome});
    peer.WaitForEnd();
  });
  PlayedGame game(silent.Url("ws", ""));
  game.Start();
  AppProjectInfo_Frame::Get().WebSocketUrls = {silent.Url("ws", ""), other.Url("ws", "")};
  EXPECT_TRUE(game.PlayUntilStarted());
}

TEST(Login, LeavesAConnectionThatHasDied) {
  OddServer server("");
  PlayedGame game(server.Url());
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  const DailyChallengeRecord& challenge = PreferencesMgr::Instance()->daily_challenge["20260102"];
  EXPECT_EQ(challenge.coefficientId, 3) << "as an earlier version stored it";
  EXPECT_EQ(challenge.playDate, "20260103");
  // Nobody answers the heartbeat.
  EXPECT_TRUE(game.PlayUntil([&] { return server.logins == 3 && AppGlobal::Get().IsLoginSucceed; }));
}

// The first connection is gone when a heartbeat comes.
TEST(Login, StaysAfterALostHeartbeatAndSendsWhatWasKeptAsItWas) {
  std::atomic<int> logins = 0;
  std::atomic<bool> isOlder = false;
  TestServer server([&](TestPeer& peer) {
    peer.AcceptWebSocket();
    peer.Read();
    const int number = ++logins;
    peer.Write({kWelcome});
    while (true) {
      const std::string text = JsonEncryptUtil::Decrypt(peer.Read().bytes);
      if (text.find("C2S_daily_check_in") != text.npos) isOlder = text.find("\"older\"") != text.npos;
      if (text.find("C2S_heartbeat") == text.npos) continue;
      if (number == 1) return;
      peer.Write({R"({"type":"S2C_heartbeat","data":{"time":1800000060}})"});
    }
  });
  PlayedGame game(server.Url("ws", ""));
  game.Start();
  Outbox::Request kept;
  kept.op = "kept";
  kept.type = "C2S_daily_check_in";
  kept.data.text = "{}";
  kept.tables = "older";
  PrefsUtil::WriteObject("Outbox_requests", std::vector{kept});
  ASSERT_TRUE(game.PlayUntil([&] { return logins == 2 && AppGlobal::Get().IsLoginSucceed; }));
  const double quietUntil = Time::Get().now + 30;
  EXPECT_TRUE(game.PlayUntil([&] { return Time::Get().now > quietUntil; }));
  EXPECT_EQ(logins, 2);
  EXPECT_TRUE(isOlder);
}

TEST(Login, AsksForTheUpdateThatTheServerDemands) {
  OddServer server(R"({"type":"S2C_reg_login","err":"MUST UPDATE","data":null})");
  PlayedGame game(server.Url());
  game.Start();
  EXPECT_TRUE(game.PlayUntil([] { return WSNetMgr::Instance()->state == WSNetState::MustUpdate; }));
  EXPECT_TRUE(UIMgr::Instance()->IsExistUI("UpdataUI"));
  game.Play(60);
  EXPECT_EQ(server.logins, 1);
  // It was taken back meanwhile, and the player returns.
  Raise(MainThreadMsg::App_Focus_True);
  EXPECT_TRUE(game.PlayUntil([] { return AppGlobal::Get().IsLoginSucceed; }));
  game.Play(0.5f);
  EXPECT_FALSE(UIMgr::Instance()->IsExistUI("UpdataUI"));
}

TEST(Login, BringsNewerTablesThatCountFromThenOn) {
  nlohmann::json tables = PlayedServer::ReadTables();
  tables["Version"][0]["key"] = "newer";
  tables["CheckIn"][0]["reward"] = 4321;
  PlayedServer server(server::ReadJsonFile(InAssets("operation.json")), tables);
  PlayedGame game(server.Url());
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  EXPECT_EQ(BaseVOModel<CheckInVO>::Instance()->GetVO(1)->reward, 4321);
  Outbox::Instance()->Send(C2S_daily_check_in());
  EXPECT_EQ(Outbox::Instance()->GetWaiting("C2S_daily_check_in")[0]->tables, "newer");
}

TEST(Login, OffersAnUpdateOnceAndGoesOnWithoutIt) {
  nlohmann::json operation = server::ReadJsonFile(InAssets("operation.json"));
  operation["server"]["update"]["newest"] = "9.1";
  PlayedServer server(operation);
  PlayedGame game(server.Url());
  game.Start();
  ASSERT_TRUE(game.PlayUntil([] { return UIMgr::Instance()->IsExistUI("UpdataUI"); }));
  auto& offer = Shown<GameUpdateComponent>("UpdataUI");
  EXPECT_EQ(offer.text_version->GetText(), "Version 9.1");
  Click(*offer.com_buttomStatus->btn_cancel);
  EXPECT_TRUE(game.PlayUntilStarted());
  App::Restart();
  game.Play(0.2f);
  EXPECT_TRUE(game.PlayUntilStarted()) << "without another offer";
}

}  // namespace
}  // namespace velomir
