#include <atomic>
#include <thread>

#include "server/log.h"
#include "server_process.h"
#include "socket_player.h"
#include "test_game.h"
#include "times.h"
#include "years.h"

// A hundred players at once, each sending ten messages a second, beside a bare echo over the same library;
// a single one while a guest floods the server; and a server that has run for years.

using namespace velomir::server;
using Clock_ = std::chrono::steady_clock;

namespace {

constexpr int kPlayers = 100;
constexpr int kMessagesEach = 50;
constexpr auto kInterval = std::chrono::milliseconds(100);

Json MessageOf(int number) {
  // What a covered card pays, so that the server books it.
  static const Json reward =
      ReadJsonFile(BuiltAssets() / "tables.json")["EverydayDiamondNew"][0]["showCoverReward"];
  switch (number % 3) {
    case 0:
      return {{"type", "C2S_heartbeat"}, {"data", nullptr}};
    case 1:
      return {{"type", "C2S_info"}, {"data", {{"fields", {"basic"}}}}};
    default:
      return {{"type", "C2S_update_credit"},
              {"op", std::to_string(number)},
              {"data", {{"change", reward}, {"conf_pos", OneRow("EverydayDiamondNew", 0, "diamondRange")}}}};
  }
}

// How long each answer took.
Times Play(uint16_t port, int player) {
  Times times;
  SocketPlayer socket(port, false);
  socket.LogIn();
  auto next = Clock_::now() + kInterval * player / kPlayers;
  for (int number = 0; number < kMessagesEach; ++number, next += kInterval) {
    std::this_thread::sleep_until(next);
    times.Take([&] { socket.Ask(MessageOf(number)); });
  }
  return times;
}

void Measure(const char* name, uint16_t port, int players = kPlayers) {
  std::vector<Times> times(players);
  std::vector<std::thread> threads;
  for (int player = 0; player < players; ++player)
    threads.emplace_back([&, player] { times[player] = Play(port, player); });
  for (std::thread& thread : threads) thread.join();

  Times all;
  for (const Times& one : times) all.Add(one);
  all.Print(name);
}

// Sends back every message; one thread for each player.
class Echo {
 public:
  Echo() : thread_([this] { Accept(); }) { thread_.detach(); }
  uint16_t Port() const { return acceptor_.local_endpoint().port(); }

 private:
  void Accept() {
    for (;;) std::thread(Serve, acceptor_.accept()).detach();
  }
  static void Serve(boost::asio::ip::tcp::socket connection) try {
    boost::beast::websocket::stream<boost::asio::ip::tcp::socket> socket(std::move(connection));
    socket.accept();
    for (boost::beast::flat_buffer buffer;; buffer.clear()) {
      socket.read(buffer);
      socket.write(buffer.data());
    }
  } catch (const std::exception&) {
    // The player has gone.
  }

  boost::asio::io_context context_;
  boost::asio::ip::tcp::acceptor acceptor_{context_, {boost::asio::ip::address_v4::loopback(), 0}};
  std::thread thread_;
};

// Sends as fast as it can what takes the server longest, or many short messages at once.
class Flood {
 public:
  Flood(uint16_t port, bool isHeavy) : thread_([=, this] { isHeavy ? Heavy(port) : Light(port); }) {}
  ~Flood() {
    isOver_ = true;
    thread_.join();
    fmt::print("         flooded with {} messages\n", sent_);
  }

 private:
  void Light(uint16_t port) {
    SocketPlayer socket(port, false);
    socket.LogIn();
    constexpr int kAtOnce = 100;
    for (; !isOver_; sent_ += kAtOnce) {
      for (int i = 0; i < kAtOnce; ++i) socket.Send({{"type", "C2S_heartbeat"}, {"data", nullptr}});
      for (int i = 0; i < kAtOnce; ++i) socket.Receive();
    }
  }
  void Heavy(uint16_t port) {
    SocketPlayer socket(port, false);
    socket.LogIn();
    Json preferences = {{"max_score", 1}};
    for (int i = 0; i < 490; ++i) preferences["preference " + std::to_string(i)] = std::string(100, 'x');
    const Json messages[] = {{{"type", "C2S_preferences"}, {"data", preferences}},
                             {{"type", "C2S_set_personal"}, {"data", {{"nick", "Flood"}}}},
                             {{"type", "C2S_ranking_v2"}, {"data", nullptr}}};
    for (; !isOver_; ++sent_) {
      socket.Send(messages[sent_ % 3]);
      socket.Receive();
    }
  }

  std::atomic<bool> isOver_ = false;
  int sent_ = 0;
  std::thread thread_;
};

}  // namespace

int main() {
  isLogSilent = true;
  MeasureYears();
  static Echo echo;
  Measure("echo", echo.Port());

  auto folder = std::filesystem::temp_directory_path() / ("velomir-bench-" + std::to_string(getpid()));
  {
    ServerProcess server(BuiltAssets(), folder / "players.db");
    Measure("server", server.Port());
    Measure("alone", server.Port(), 1);
    for (const bool isHeavy : {true, false}) {
      Flood flood(server.Port(), isHeavy);
      Measure("flooded", server.Port(), 1);
    }
  }
  std::filesystem::remove_all(folder);
}
