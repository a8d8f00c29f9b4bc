#include "support/bad_network.h"

#include <gtest/gtest.h>

#include <deque>

#include "app/base/settings.h"
#include "app/protocol/balance.h"
#include "app/protocol/login.h"
#include "app/protocol/registry.h"
#include "app/support/played_game.h"
#include "engine/frame/engine.h"
#include "framework/core/app.h"
#include "framework/core/cipher.h"
#include "framework/core/ws_net_dispatcher.h"
#include "framework/net/app_global.h"
#include "framework/net/ws_net_mgr.h"
#include "support/run_until.h"

namespace velomir {
namespace {

constexpr int kClaims = 200;

// Does what the game does: connects and logs in whenever there is no connection, and sends each claim, with
// the same `op`, until it is answered.
class Player : public Tracked {
 public:
  explicit Player(std::vector<std::string> addresses) {
    const Settings settings = Settings::Read();
    EncryptConst::Get() = {settings.cipherKey, settings.cipherVector};
    AppProjectInfo_Frame::Get().WebSocketUrls = std::move(addresses);
    AppProjectInfo_Frame::Get().WebSocketTestUrl = AppProjectInfo_Frame::Get().WebSocketUrl = "/8056/";
    net_.RegisterC2SProtoType(MessagesToServer());
    net_.RegisterS2CProtoType(MessagesFromServer());
    net_.Init();
    WSNetDispatcher::Instance()->AddListener("S2C_reg_login", {this, &Player::OnLogin});
    WSNetDispatcher::Instance()->AddListener("S2C_update_credit", {this, &Player::OnCredit});
  }

  void Step() {
    if (!net_.IsConnected()) net_.Connect({this, &Player::LogIn});
    if (AppGlobal::Get().IsLoginSucceed && unanswered_.size() < 5 && claims_ < kClaims) {
      unanswered_.push_back(++claims_);
      Claim(claims_);
    }
  }
  bool IsDone() const { return claims_ == kClaims && unanswered_.empty(); }

  int start = -1, credit = 0, logins = 0;

 private:
  void LogIn() {
    C2S_reg_login login;
    if (!uid_.empty()) {
      login.data.crypt_info.uid = uid_;
      login.data.crypt_info.secret = secret_;
    }
    net_.ImmediateSend(login);
  }
  void OnLogin(const BaseS2CJsonProto& message) {
    const auto& data = *dynamic_cast<const S2C_reg_login&>(message).data;
    if (uid_.empty()) {
      uid_ = data.uid;
      secret_ = data.secret;
      start = data.basic->credit;
    }
    ++logins;
    AppGlobal::Get().IsLoginSucceed = true;
    for (const int claim : unanswered_) Claim(claim);
  }
  void Claim(int number) {
    C2S_update_credit message;
    message.op = std::to_string(number);
    message.data.change = PlayedServer::kClaim;
    message.data.conf_pos = {R"(["EverydayDiamondNew",0,"diamondRange"])"};
    net_.Send(message);
  }
  void OnCredit(const BaseS2CJsonProto& message) {
    EXPECT_EQ(message.err, "");
    credit = dynamic_cast<const S2C_update_credit&>(message).data->credit;
    std::erase(unanswered_, std::atoi(message.op.c_str()));
  }

  WSNetMgr& net_ = *WSNetMgr::Instance();
  std::string uid_, secret_;
  std::deque<int> unanswered_;
  int claims_ = 0;
};

TEST(BadNetwork, LosesNoCreditAndCountsNoneTwice) {
  using enum BadNetwork::Trouble;
  PlayedServer server;
  BadNetwork one(server.Port(), {Cut, Garbage, Late, Cut, Cut, Cut}, 5000),
      two(server.Port(), {Swapped, Cut, Cut, Silent, Cut}, 9000);
  Player player({"ws://127.0.0.1:" + one.Port(), "ws://127.0.0.1:" + two.Port()});
  EXPECT_TRUE(RunUntil([&] {
    player.Step();
    Engine::Get().Step(0.05f);
    return player.IsDone();
  }));
  EXPECT_GT(player.logins, 2);
  EXPECT_EQ(player.credit, player.start + kClaims * PlayedServer::kClaim);
}

}  // namespace
}  // namespace velomir
