#include "app/session/login/server_settings.h"

#include <atomic>

#include "app/support/screen_test.h"
#include "engine/files/files.h"
#include "framework/core/app_const.h"
#include "framework/core/base64.h"
#include "framework/core/cipher.h"
#include "framework/core/json_config_parser.h"
#include "framework/core/prefs_util.h"
#include "framework/net/app_global.h"
#include "support/expect_error.h"
#include "support/run_until.h"
#include "support/test_server.h"

namespace velomir {
namespace {

// A login whose answer names tables on a web server.
struct ServerSettingsTest : ScreenTest {
  std::atomic<bool> isBroken = true;
  std::atomic<int> requests = 0;
  TestServer web{[this](TestPeer& peer) {
    peer.ReadRequest();
    ++requests;
    const std::string tables = Base64EncodeUtil::Base64Encode(AESEncryptUtil::Encrypt(R"({"Common":[]})"));
    peer.WriteRaw("HTTP/1.1 200 OK\r\n\r\n" + (isBroken ? tables.substr(7) : tables));
  }};

  // The version of the tables that the game goes on with, and how often they were asked for.
  std::pair<std::string, int> LogIn(const std::string& version = "20990101") {
    AppConst::Get().ConfigInternalVersion = "20210402120838";
    AppConst::Get().ConfigServerVersion.clear();
    AppGlobal::Get().IsGameStart = false;
    requests = 0;
    ServerSettings settings;
    C2S_reg_login_data request;
    settings.FillRequest(request);
    S2C_reg_login_data reply;
    reply.game_settings_url = web.Url("http", "/" + version + ".json");
    bool isReady = false;
    settings.Take(reply, {this, [&] { isReady = true; }});
    EXPECT_TRUE(RunUntil([&] { return isReady; }));
    return {AppConst::Get().ConfigServerVersion, requests};
  }
};

TEST_F(ServerSettingsTest, KeepsGoodTablesOnlyAndNotBeyondAnUpdateOfTheGame) {
  using Result = std::pair<std::string, int>;
  for (int i = 0; i < 2; ++i) ExpectError("[ServerSettings]");
  EXPECT_EQ(LogIn(), Result("", 2)) << "it tries once more and goes on with its own";
  isBroken = false;
  EXPECT_EQ(LogIn(), Result("20990101", 1));
  EXPECT_EQ(LogIn(), Result("20990101", 0)) << "they are on the disk";
  isBroken = true;
  for (int i = 0; i < 2; ++i) ExpectError("[ServerSettings]");
  EXPECT_EQ(LogIn("21000101"), Result("20990101", 2)) << "and better than those of the game";
  isBroken = false;
  for (const char* version : {"21000101", "21000102", "21000103"})
    EXPECT_EQ(LogIn(version), Result(version, 1));
  EXPECT_FALSE(std::filesystem::exists(DataFolder() / "Data/Config/21000101.bytes")) << "two stay";
  EXPECT_EQ(LogIn("21000102"), Result("21000102", 0));
  PrefsUtil::WriteInt("LoginCtrl_beforeVerCode", 0);
  EXPECT_EQ(LogIn("21000102"), Result("21000102", 1)) << "the update has removed them";
  EXPECT_EQ(LogIn(JsonConfigParser::GetVersion()), Result("", 0)) << "the game was built with these";
}

TEST_F(ServerSettingsTest, LetsNobodyWaitWhoIsPlaying) {
  AppConst::Get().ConfigInternalVersion = "20210402120838";
  AppGlobal::Get().IsGameStart = true;
  ServerSettings settings;
  S2C_reg_login_data reply;
  reply.game_settings_url = web.Url("http", "/20990101.json");
  bool isReady = false;
  isBroken = false;
  settings.Take(reply, {this, [&] { isReady = true; }});
  EXPECT_TRUE(isReady);
  EXPECT_TRUE(RunUntil([] { return AppConst::Get().ConfigServerVersion == "20990101"; }));
}

}  // namespace
}  // namespace velomir
