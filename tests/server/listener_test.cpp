#include "server/listener.h"

#include <gtest/gtest.h>

#include <thread>

#include "server/files.h"
#include "socket_player.h"

namespace velomir {
namespace {

// The whole server on a thread of its own.
class RunningServer {
 public:
  ~RunningServer() {
    context_.stop();
    thread_.join();
  }
  uint16_t Port() const { return listener_.Port(); }

 private:
  Database database_{":memory:"};
  Game game_{database_, ReadJsonFile(VELOMIR_SOURCE "/assets/operation.json")};
  boost::asio::io_context context_{1};
  Listener listener_{context_, 0, game_, testCipher};
  std::thread thread_{[this] { context_.run(); }};
};

TEST(Listener, TalksInTheFramesOfThePlayer) {
  RunningServer server;
  for (bool binary : {true, false})
    for (const char* path : {"/8006/", "/8056/"}) {
      SocketPlayer player(server.Port(), binary, path);
      Json login = player.Ask({{"type", "C2S_reg_login"}, {"data", {{"extra_fields", {"invite_wakeup"}}}}});
      EXPECT_EQ(login["type"], "S2C_reg_login");
      EXPECT_TRUE(login["err"].is_null()) << login;
      EXPECT_EQ(login["data"]["login_cnt"], 1);
      EXPECT_EQ(login["data"]["basic"]["credit"], 0);
      EXPECT_TRUE(login["data"]["extra_fields"].contains("invite_wakeup"));
      EXPECT_GT(player.Ask({{"type", "C2S_heartbeat"}, {"data", nullptr}})["data"]["time"], 1600000000);
    }
}

}  // namespace
}  // namespace velomir
