#include <atomic>
#include <functional>
#include <thread>

#include "server/log.h"
#include "server_process.h"
#include "socket_player.h"
#include "test_game.h"
#include "times.h"

// Whether anybody holds up the others: one honest player beside floods of different kinds, what these leave
// in the database, and a thousand players among whom new ones check in all the time.

using namespace velomir::server;
using std::chrono::steady_clock;

namespace {

constexpr auto kLasting = std::chrono::seconds(10);

struct Crowd {
  std::vector<std::thread> threads;
  std::atomic<bool> isOver = false;
  std::atomic<int64_t> sent = 0;

  ~Crowd() {
    isOver = true;
    for (std::thread& thread : threads) thread.join();
  }
  void Add(std::function<void()> work) {
    threads.emplace_back([this, work = std::move(work)] {
      try {
        while (!isOver) work();
      } catch (const std::exception& error) {
        if (!isOver) fmt::print("  somebody has left: {}\n", error.what());
      }
    });
  }
};

Json Names(int first) {
  Json names;
  for (int i = 0; i < 13000; ++i) names[std::to_string(first + i)] = 1;
  return {{"type", "C2S_preferences"}, {"data", names}};
}

// News may come first.
void AskFor(SocketPlayer& player, const Json& message) {
  const std::string wanted = "S2C" + message["type"].get<std::string>().substr(3);
  player.Send(message);
  while (player.Receive()["type"] != wanted) continue;
}

const Json kHeartbeat = {{"type", "C2S_heartbeat"}, {"data", nullptr}};

Times PlayHonestly(uint16_t port) {
  Times times;
  SocketPlayer player(port, false);
  player.LogIn();
  for (const auto end = steady_clock::now() + kLasting; steady_clock::now() < end;) {
    times.Take([&] { AskFor(player, kHeartbeat); });
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
  }
  return times;
}

struct Guest {
  Json identity;

  explicit Guest(uint16_t port) {
    const Json login = SocketPlayer(port, false).LogIn()["data"];
    identity = {{"uid", login["uid"]}, {"secret", login["secret"]}};
  }
  std::unique_ptr<SocketPlayer> Connect(uint16_t port) const {
    auto socket = std::make_unique<SocketPlayer>(port, false);
    socket->Ask({{"type", "C2S_reg_login"}, {"data", {{"crypt_info", identity}}}});
    return socket;
  }
};

using Flood = std::function<void(SocketPlayer&, int64_t number)>;

// One guest over many connections, as fast as the server lets them.
void MeasureBeside(const char* name, int connections, const Flood& flood) {
  const auto folder = std::filesystem::temp_directory_path() / ("velomir-crowd-" + std::to_string(getpid()));
  {
    ServerProcess server(BuiltAssets(), folder / "players.db");
    Database database(folder / "players.db");
    const auto size = [&] { return 4096 * database.Row("PRAGMA page_count")["page_count"].get<double>(); };
    const Guest guest(server.Port());
    Crowd crowd;
    for (int i = 0; i < connections; ++i)
      crowd.Add(
          [&, socket = std::shared_ptr(guest.Connect(server.Port()))] { flood(*socket, crowd.sent++); });
    const double before = size();
    PlayHonestly(server.Port()).Print(name);
    fmt::print("  {} messages of the others; the database grew by {:.3f} MB a second\n", crowd.sent.load(),
               (size() - before) / 1e6 / static_cast<double>(kLasting.count()));
    crowd.isOver = true;
    server.Kill();
  }
  std::filesystem::remove_all(folder);
}

void SendNames(SocketPlayer& socket, int64_t number) {
  static const Json names[] = {Names(0), Names(13000)};
  socket.Send(names[number % 2]);
  AskFor(socket, kHeartbeat);
}

void SendOperations(SocketPlayer& socket, int64_t number) {
  AskFor(socket, {{"type", "C2S_set_personal"},
                  {"op", "operation " + std::to_string(number)},
                  {"data", {{"nick", "Flood"}, {"firebase_token", std::string(4000, 'x')}}}});
}

void SendRefused(SocketPlayer& socket, int64_t number) {
  AskFor(socket, {{"type", "C2S_update_credit"},
                  {"op", "operation " + std::to_string(number)},
                  {"data", {{"change", 7}}}});
}

// Everybody at home.
std::unique_ptr<SocketPlayer> ComeFrom(uint16_t port, int home) {
  auto player = std::make_unique<SocketPlayer>(port, false, "/8006/", "home " + std::to_string(home));
  player->LogIn();
  return player;
}

// Their heartbeats, while new guests come and check in.
void MeasureNewcomers(int players, int newcomers) {
  const auto folder = std::filesystem::temp_directory_path() / ("velomir-crowd-" + std::to_string(getpid()));
  Times all;
  {
    ServerProcess server(BuiltAssets(), folder / "players.db");
    constexpr int threads = 50;
    std::vector<Times> times(threads);
    Crowd crowd;
    std::atomic<int> ready = 0;
    for (int thread = 0; thread < threads; ++thread) {
      auto sockets = std::make_shared<std::vector<std::unique_ptr<SocketPlayer>>>();
      crowd.Add([&, thread, sockets] {
        while (static_cast<int>(sockets->size()) < players / threads) {
          sockets->push_back(ComeFrom(server.Port(), thread + threads * static_cast<int>(sockets->size())));
          ++ready;
        }
        for (auto& socket : *sockets) {
          if (crowd.isOver) return;
          times[thread].Take([&] { AskFor(*socket, kHeartbeat); });
          std::this_thread::sleep_for(std::chrono::milliseconds(6000 / (players / threads)));
        }
      });
    }
    while (ready < players / threads * threads) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    const auto start = steady_clock::now();
    for (int guest = 0; start + kLasting > steady_clock::now(); ++guest) {
      const auto newcomer = ComeFrom(server.Port(), players + guest);
      AskFor(*newcomer, {{"type", "C2S_daily_check_in"}, {"data", nullptr}});
      std::this_thread::sleep_until(start + std::chrono::milliseconds(1000) * (guest + 1) / newcomers);
    }
    crowd.isOver = true;
    for (std::thread& thread : crowd.threads) thread.join();
    crowd.threads.clear();
    for (const Times& one : times) all.Add(one);
  }
  all.Print("1,000 among newcomers");
  std::filesystem::remove_all(folder);
}

}  // namespace

int main() {
  isLogSilent = true;
  MeasureBeside("alone", 0, {});
  MeasureBeside("13,000 names", 200, SendNames);
  MeasureBeside("long operations", 20, SendOperations);
  MeasureBeside("refused operations", 20, SendRefused);
  MeasureNewcomers(1000, 29);
}
