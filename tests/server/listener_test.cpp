#include "server/listener.h"

#include <gtest/gtest.h>

#include <thread>

#include "socket_player.h"
#include "test_game.h"

namespace velomir::server {
namespace {

// The whole server on a thread of its own.
class RunningServer {
 public:
  explicit RunningServer(const char* sql = "SELECT 1", size_t most = 1000)
      : listener_(context_, 0, test_.game, testCipher, most) {
    test_.database.Run(sql);
    Go();
  }
  ~RunningServer() { Stop(); }
  uint16_t Port() const { return listener_.Port(); }

  // Until it goes on, messages only arrive.
  void Stop() {
    context_.stop();
    thread_.join();
  }
  void Go() {
    context_.restart();
    thread_ = std::thread([this] { context_.run(); });
  }
  Database& Db() { return test_.database; }

 private:
  TestGame test_;
  boost::asio::io_context context_{1};
  Listener listener_;
  std::thread thread_;
};

const Json heartbeat = {{"type", "C2S_heartbeat"}, {"data", nullptr}};

TEST(Listener, TalksInTheFramesOfThePlayer) {
  RunningServer server;
  for (bool binary : {true, false})
    for (const char* path : {"/8006/", "/8056/"}) {
      SocketPlayer player(server.Port(), binary, path);
      Json login = player.LogIn();
      EXPECT_EQ(login["type"], "S2C_reg_login");
      EXPECT_EQ(login["err"], nullptr);
      EXPECT_TRUE(login["data"]["extra_fields"].contains("invite"));
      EXPECT_GT(player.Ask(heartbeat)["data"]["time"], 1600000000);
    }
  EXPECT_ANY_THROW(SocketPlayer(server.Port(), true, "/"));
}

TEST(Listener, AnswersInOrder) {
  RunningServer server;
  SocketPlayer player(server.Port());
  player.LogIn();
  for (int i = 0; i < 200; ++i) {
    player.Send({{"type", "C2S_preferences"}, {"data", {{"level", i}}}});
    player.Send({{"type", "C2S_get_preference"}, {"data", nullptr}});
  }
  for (int i = 0; i < 200; ++i) ASSERT_EQ(player.Receive()["data"]["preferences"]["level"], i);
}

TEST(Listener, BringsNewsToOtherPlayers) {
  // Friends count at once.
  RunningServer server(
      "CREATE TRIGGER friend AFTER UPDATE OF invited_time ON players BEGIN "
      "INSERT INTO days (player, day, videos) VALUES (new.id, 1, 1), (new.id, 2, 1), (new.id, 3, 1); END");
  SocketPlayer ann(server.Port()), bob(server.Port(), false), carl(server.Port());
  std::string code = ann.LogIn()["data"]["invite_code"];
  bob.LogIn();
  carl.LogIn();
  bob.Send({{"type", "C2S_invited"}, {"data", {{"code", code}}}});
  EXPECT_EQ(bob.Receive()["data"]["credit"], 2000) << "the balance comes before the answer";
  EXPECT_EQ(bob.Receive()["data"]["invited"], 1);
  EXPECT_EQ(ann.Receive()["data"]["credit"], 500);
  EXPECT_EQ(ann.Receive()["data"]["invite"]["history"].size(), 1u) << "her open page follows";

  bob.Ask({{"type", "C2S_daily_check_in"}, {"data", nullptr}});
  EXPECT_EQ(carl.Ask(heartbeat)["type"], "S2C_heartbeat") << "nothing about the others' balances";
  EXPECT_EQ(carl.Receive()["type"], "S2C_broadcast");
}

// The more work somebody has caused, the later they are served, over however many connections.
// What the other one shows is out of date from then on.
TEST(Listener, TellsAPlayersOtherPhoneThatThisOneGoesOn) {
  RunningServer server;
  SocketPlayer phone(server.Port()), newPhone(server.Port());
  const Json player = phone.LogIn()["data"];
  const Json names = {{"uid", player["uid"]}, {"secret", player["secret"]}, {"aid", "new"}};
  newPhone.Ask({{"type", "C2S_reg_login"}, {"data", {{"crypt_info", names}}}});
  for (int level : {2, 3}) newPhone.Send({{"type", "C2S_preferences"}, {"data", {{"level", level}}}});
  EXPECT_EQ(phone.Receive()["type"], "S2C_unlogined");
  EXPECT_EQ(newPhone.Ask(heartbeat)["type"], "S2C_heartbeat");
  EXPECT_EQ(phone.LogIn()["type"], "S2C_reg_login") << "it was told once";
}

TEST(Listener, LetsNobodyHoldUpTheOthers) {
  RunningServer server;
  SocketPlayer first(server.Port()), honest(server.Port());
  const Json login = first.LogIn()["data"];
  const Json again = {{"type", "C2S_reg_login"},
                      {"data", {{"crypt_info", {{"uid", login["uid"]}, {"secret", login["secret"]}}}}}};
  std::vector<std::unique_ptr<SocketPlayer>> crowd;
  for (int i = 0; i < 20; ++i) {
    crowd.push_back(std::make_unique<SocketPlayer>(server.Port()));
    crowd.back()->Ask(again);
    crowd.back()->Send({{"type", "C2S_add_counter"}, {"data", {{"name", "work"}}}});
  }
  honest.LogIn();
  for (auto& player : crowd) player->Ask(heartbeat);
  const auto work = [](SocketPlayer& player, int number) {
    player.Send({{"type", "C2S_daily_check_in"}, {"op", std::to_string(number)}, {"data", nullptr}});
  };
  server.Stop();
  for (int i = 0; i < 20; ++i) work(*crowd[i], i);
  work(honest, 20);
  server.Go();
  for (auto& player : crowd) player->Receive();
  honest.Receive();
  server.Stop();
  const Json order = server.Db().Rows("SELECT op FROM operations ORDER BY id");
  server.Go();
  EXPECT_ANY_THROW(first.Ask(heartbeat)) << "nobody has so many phones";
  ASSERT_EQ(order.size(), 21u);
  EXPECT_EQ(order[0]["op"], "20");
}

TEST(Listener, LetsInNewPlayersOfAnAddressOneAfterTheOther) {
  RunningServer server;
  const auto logIn = [&](const std::string& address, const Json& names = nullptr) {
    return SocketPlayer(server.Port(), false, "/8006/", address)
        .Ask({{"type", "C2S_reg_login"}, {"data", {{"crypt_info", names}}}});
  };
  // The second one has a network of its own for each phone.
  for (const std::string home : {"1.1.1.1", "2001:db8:1:"}) {
    const auto addressOf = [&](int phone) {
      return home.back() == ':' ? home + std::to_string(phone) + "::1" : home;
    };
    const Json first = logIn(addressOf(0))["data"];
    int others = 0;
    Json answer;
    while ((answer = logIn(addressOf(others)))["err"].is_null() && others < 2000) ++others;
    EXPECT_GE(others, 1000) << "a school's";
    EXPECT_EQ(answer["err"], "RELOGIN MUST DELAY");
    EXPECT_LE(answer["data"]["must_delay"], 60);
    EXPECT_EQ(logIn(addressOf(0), {{"uid", first["uid"]}, {"secret", first["secret"]}})["err"], nullptr);
  }
  EXPECT_EQ(logIn("2.2.2.2")["err"], nullptr);
}

TEST(Listener, TellsNothingThatCouldNotBeStored) {
  RunningServer server(
      "CREATE TRIGGER full BEFORE INSERT ON bookings BEGIN SELECT RAISE(ROLLBACK, 'full'); END");
  SocketPlayer player(server.Port());
  std::string code = player.LogIn()["data"]["invite_code"];
  player.Send({{"type", "C2S_preferences"}, {"data", {{"level", 7}}}});
  player.Send({{"type", "C2S_daily_check_in"}, {"data", nullptr}});
  EXPECT_ANY_THROW(player.Receive());
  EXPECT_EQ(SocketPlayer(server.Port()).LogIn()["err"], nullptr);
}

TEST(Listener, LetsBrokenConnectionsGo) {
  RunningServer server;
  for (const char* frame : {"", "\x7f", "\x01-0123456789abcde"}) {
    SocketPlayer player(server.Port());
    player.SendFrame(frame);
    EXPECT_ANY_THROW(player.Receive());
  }
  SocketPlayer large(server.Port(), false);
  const auto flood = [&] {  // the server may close before all of it is sent
    large.SendFrame(std::string(1 << 18, ' '));
    large.Receive();
  };
  EXPECT_ANY_THROW(flood());
  EXPECT_EQ(SocketPlayer(server.Port()).LogIn()["err"], nullptr);
}

TEST(Listener, LetsGoWhoeverDoesNotRead) {
  RunningServer server;
  SocketPlayer deaf(server.Port(), false), other(server.Port());
  for (SocketPlayer* player : {&deaf, &other}) player->LogIn();
  deaf.Send({{"type", "C2S_preferences"}, {"data", {{"level", std::string(50000, 'x')}}}});
  // Much is asked for in little.
  int answers = 0;
  const auto ask = [&] {
    for (; answers < 1000; ++answers) {
      deaf.Send({{"type", "C2S_get_preference"}, {"data", nullptr}});
      // Meanwhile the server hands over what the system takes.
      for (int i = 0; i < 200; ++i) other.Ask({{"type", "C2S_get_counter"}, {"data", nullptr}});
    }
  };
  EXPECT_ANY_THROW(ask());
  EXPECT_LT(answers, 30) << "of 50 KB";
}

// Each alone would stay.
TEST(Listener, LetsGoWhoeverReadsLeastWhenManyDoNot) {
  RunningServer server;
  constexpr int kAnswers = 7;
  std::vector<std::unique_ptr<SocketPlayer>> crowd;
  for (int i = 0; i < 250; ++i) {
    crowd.push_back(std::make_unique<SocketPlayer>(server.Port(), false));
    crowd.back()->LogIn();
    crowd.back()->Send({{"type", "C2S_preferences"}, {"data", {{"level", std::string(60000, 'x')}}}});
    for (int answer = 0; answer < kAnswers; ++answer)
      crowd.back()->Send({{"type", "C2S_get_preference"}, {"data", nullptr}});
  }
  SocketPlayer honest(server.Port());
  EXPECT_EQ(honest.LogIn()["err"], nullptr);
  int gone = 0;
  for (auto& one : crowd) try {
      for (int answer = 0; answer < kAnswers; ++answer) one->Receive();
    } catch (const std::exception&) {
      ++gone;
    }
  EXPECT_GT(gone, 0);
  EXPECT_EQ(honest.Ask(heartbeat)["err"], nullptr);
}

TEST(Listener, LetsGoWhoeverSendsCrumbs) {
  RunningServer server;
  SocketPlayer player(server.Port(), false);
  player.LogIn();
  int messages = 0;
  const auto send = [&] {
    for (; messages < 100; ++messages) {
      for (int i = 0; i < 100; ++i) player.SendPart(" ");
      player.Ask(heartbeat);
    }
  };
  EXPECT_ANY_THROW(send());
  EXPECT_GT(messages, 5);
}

TEST(Listener, KeepsNobodyOutForThoseWhoStaySilent) {
  for (const size_t most : {20, 1000}) {
    RunningServer server("SELECT 1", most);
    std::vector<std::unique_ptr<SocketPlayer>> silent;
    for (int i = 0; i < 300; ++i) {
      // The server may have let go of it by now.
      const auto connect = [&] {
        silent.push_back(std::make_unique<SocketPlayer>(server.Port(), false, "/8006/", "1.1.1.1"));
      };
      EXPECT_NO_THROW(connect());
    }
    for (const char* address : {"1.1.1.1", "2.2.2.2"})
      EXPECT_EQ(SocketPlayer(server.Port(), false, "/8006/", address).LogIn()["err"], nullptr) << address;
    EXPECT_ANY_THROW(silent.front()->LogIn()) << "memory is for those who play";
  }
}

// After a restart, from one school or phone network.
TEST(Listener, LetsHundredsOfPhonesComeAtOnce) {
  RunningServer server("SELECT 1", 5000);
  std::vector<std::unique_ptr<SocketPlayer>> phones;
  for (int i = 0; i < 400; ++i)
    phones.push_back(std::make_unique<SocketPlayer>(server.Port(), false, "/8006/", "1.1.1.1"));
  for (const auto& phone : phones) EXPECT_EQ(phone->LogIn()["err"], nullptr);
}

TEST(Listener, AsksNewPlayersToWaitWhenItIsFull) {
  RunningServer server("SELECT 1", 2);
  SocketPlayer ann(server.Port());
  ann.LogIn();
  {
    SocketPlayer bob(server.Port());
    bob.LogIn();
    SocketPlayer late(server.Port());
    Json answer = late.LogIn();
    EXPECT_EQ(answer["err"], "RELOGIN MUST DELAY");
    EXPECT_GT(answer["data"]["must_delay"], 0);
    EXPECT_ANY_THROW(late.Receive());
    EXPECT_EQ(ann.Ask(heartbeat)["err"], nullptr);
  }
  EXPECT_EQ(SocketPlayer(server.Port()).LogIn()["err"], nullptr);
}

}  // namespace
}  // namespace velomir::server
