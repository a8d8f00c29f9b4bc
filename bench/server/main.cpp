#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <functional>
#include <thread>

#include "server_process.h"
#include "socket_player.h"
#include "test_game.h"

// A hundred players at once, each sending ten messages a second, beside a bare echo over the same library.

using namespace velomir::server;
using Clock_ = std::chrono::steady_clock;

namespace {

constexpr int players = 100;
constexpr int messagesEach = 50;
constexpr auto interval = std::chrono::milliseconds(100);

std::filesystem::path Assets() {
  return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "assets";
}

Json MessageOf(int number) {
  // What a covered card pays, so that the server books it.
  static const Json reward =
      ReadJsonFile(Assets() / "tables.json")["EverydayDiamondNew"][0]["showCoverReward"];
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

// How long each answer took, in milliseconds.
std::vector<double> Play(uint16_t port, int player) {
  std::vector<double> times;
  SocketPlayer socket(port, false);
  socket.LogIn();
  auto next = Clock_::now() + interval * player / players;
  for (int number = 0; number < messagesEach; ++number, next += interval) {
    std::this_thread::sleep_until(next);
    auto start = Clock_::now();
    socket.Ask(MessageOf(number));
    times.push_back(std::chrono::duration<double, std::milli>(Clock_::now() - start).count());
  }
  return times;
}

void Measure(const char* name, uint16_t port) {
  std::vector<std::vector<double>> times(players);
  std::vector<std::thread> threads;
  for (int player = 0; player < players; ++player)
    threads.emplace_back([&, player] { times[player] = Play(port, player); });
  for (std::thread& thread : threads) thread.join();

  std::vector<double> all;
  for (const auto& one : times) all.insert(all.end(), one.begin(), one.end());
  std::sort(all.begin(), all.end());
  fmt::print("{:<8} {} answers   median {:6.2f} ms   95 of 100 within {:6.2f} ms\n", name, all.size(),
             all[all.size() / 2], all[all.size() * 95 / 100]);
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

}  // namespace

int main() {
  static Echo echo;
  Measure("echo", echo.Port());

  auto folder = std::filesystem::temp_directory_path() / ("velomir-bench-" + std::to_string(getpid()));
  {
    ServerProcess server(Assets(), folder / "players.db");
    Measure("server", server.Port());
  }
  std::filesystem::remove_all(folder);
}
