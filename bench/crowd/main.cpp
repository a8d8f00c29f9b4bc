#include <sys/resource.h>

#include <atomic>
#include <deque>
#include <functional>
#include <thread>

#include "server/log.h"
#include "server_process.h"
#include "socket_player.h"
#include "test_game.h"
#include "times.h"

// Whether anybody holds up the others or keeps them out: honest players beside attacks of different kinds,
// what these leave in the database, and 8,000 players among whom new ones check in all the time.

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

// As many as there may be.
Json Names(int value) {
  Json names;
  for (size_t i = 0; i < Most::preferences; ++i) names[std::to_string(i)] = value;
  return {{"type", "C2S_preferences"}, {"data", names}};
}

// News may come first.
void AskFor(SocketPlayer& player, const Json& message) {
  const std::string wanted = "S2C" + message["type"].get<std::string>().substr(3);
  player.Send(message);
  while (player.Receive()["type"] != wanted) continue;
}

const Json kHeartbeat = {{"type", "C2S_heartbeat"}, {"data", nullptr}};

bool IsLetIn(uint16_t port) try {
  return SocketPlayer(port, false, "/8006/", "at home").LogIn()["err"].is_null();
} catch (const std::exception&) {
  return false;
}

// Every second somebody else comes, too.
Times PlayHonestly(uint16_t port) {
  Times times;
  SocketPlayer player(port, false);
  player.LogIn();
  int keptOut = 0;
  const auto end = steady_clock::now() + kLasting;
  for (int beat = 0; steady_clock::now() < end; ++beat) {
    times.Take([&] { AskFor(player, kHeartbeat); });
    if (beat % 20 == 0) keptOut += !IsLetIn(port);
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
  }
  if (keptOut > 0) fmt::print("  {} players were kept out\n", keptOut);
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

using Attack = std::function<void(Crowd&, uint16_t port)>;

void MeasureBeside(const char* name, const Attack& attack) {
  const auto folder = std::filesystem::temp_directory_path() / ("velomir-crowd-" + std::to_string(getpid()));
  {
    ServerProcess server(BuiltAssets(), folder / "players.db");
    Database database(folder / "players.db");
    const auto size = [&] { return 4096 * database.Row("PRAGMA page_count")["page_count"].get<double>(); };
    Crowd crowd;
    attack(crowd, server.Port());
    const double before = size();
    PlayHonestly(server.Port()).Print(name);
    fmt::print("  {} messages of the others; the database grew by {:.3f} MB a second\n", crowd.sent.load(),
               (size() - before) / 1e6 / static_cast<double>(kLasting.count()));
    crowd.isOver = true;
    server.Kill();
  }
  std::filesystem::remove_all(folder);
}

// One guest over many connections, as fast as the server lets them.
Attack Flood(int connections, void (*send)(SocketPlayer&, int64_t number)) {
  return [=](Crowd& crowd, uint16_t port) {
    const Guest guest(port);
    for (int i = 0; i < connections; ++i)
      crowd.Add([&, send, socket = std::shared_ptr(guest.Connect(port))] { send(*socket, crowd.sent++); });
  };
}

void SendNames(SocketPlayer& socket, int64_t number) {
  static const Json names[] = {Names(0), Names(1)};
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

// Thousands of connections that are held open. The server may let go of any.
Attack Hold(void (*begin)(SocketPlayer&)) {
  return [=](Crowd& crowd, uint16_t port) {
    constexpr int kThreads = 20, kMost = 190;
    for (int thread = 0; thread < kThreads; ++thread)
      crowd.Add([&, begin, port, held = std::make_shared<std::deque<std::unique_ptr<SocketPlayer>>>()] {
        if (held->size() == kMost) held->pop_front();
        const std::string address = "1.1.1." + std::to_string(crowd.sent++ % 100);
        try {
          held->push_back(std::make_unique<SocketPlayer>(port, false, "/8006/", address));
          begin(*held->back());
        } catch (const std::exception&) {
          std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
      });
  };
}

void SayNothing(SocketPlayer&) {}

void StopInside(SocketPlayer& socket) {
  socket.LogIn();
  socket.SendPart(std::string(100'000, 'x'));
}

// From one address, whatever they invent before it.
void InventPlayers(Crowd& crowd, uint16_t port) {
  for (int thread = 0; thread < 20; ++thread)
    crowd.Add([&, port] {
      SocketPlayer(port, false, "/8006/", "9.9.9.9").LogIn();
      ++crowd.sent;
    });
}

// Guests with as many purchased themes as a message may bring become one player.
void JoinLongLists(Crowd& crowd, uint16_t port) {
  const std::string key = ReadJsonFile(BuiltAssets() / "settings.json").at("signInKey");
  Json lists[2];
  for (int i = 0; i < 11'000; ++i) lists[i % 2].push_back(i);
  crowd.Add([&, key, port, lists] {
    constexpr int kPerAccount = 4;  // more phones a day are refused
    const int64_t number = crowd.sent++;
    const std::string id = std::to_string(number / kPerAccount);
    SocketPlayer guest(port, false, "/8006/", "home " + std::to_string(number));
    guest.LogIn();
    guest.Send({{"type", "C2S_preferences"}, {"data", {{"skinPurchasedList", lists[number % 2]}}}});
    AskFor(guest, {{"type", "C2S_sign_in"},
                   {"data",
                    {{"type", "google"}, {"id", id}, {"join", true}, {"token", Sign(key, "google:" + id)}}}});
  });
}

// Everybody at home.
std::unique_ptr<SocketPlayer> ComeFrom(uint16_t port, int home) {
  auto player = std::make_unique<SocketPlayer>(port, false, "/8006/", "home " + std::to_string(home));
  player->LogIn();
  return player;
}

// Two of five messages are for cards that pay.
Json SayInRound(int64_t number) {
  if (number % 5 > 1) return kHeartbeat;
  return {{"type", "C2S_update_credit"},
          {"op", "card " + std::to_string(number)},
          {"data", {{"change", 5}, {"conf_pos", OneRow("EverydayDiamondNew", 0, "diamondRange")}}}};
}

// They play, while new guests come and check in.
void MeasureNewcomers(int players, int newcomers) {
  const auto folder = std::filesystem::temp_directory_path() / ("velomir-crowd-" + std::to_string(getpid()));
  Times all;
  {
    ServerProcess server(BuiltAssets(), folder / "players.db");
    constexpr int kThreads = 50;
    std::vector<Times> times(kThreads);
    Crowd crowd;
    std::atomic<int> ready = 0;
    for (int thread = 0; thread < kThreads; ++thread) {
      auto sockets = std::make_shared<std::vector<std::unique_ptr<SocketPlayer>>>();
      crowd.Add([&, thread, sockets] {
        while (static_cast<int>(sockets->size()) < players / kThreads) {
          sockets->push_back(ComeFrom(server.Port(), thread + kThreads * static_cast<int>(sockets->size())));
          ++ready;
        }
        for (auto& socket : *sockets) {
          if (crowd.isOver) return;
          times[thread].Take([&] { AskFor(*socket, SayInRound(crowd.sent++)); });
          std::this_thread::sleep_for(std::chrono::milliseconds(6000 / (players / kThreads)));
        }
      });
    }
    while (ready < players / kThreads * kThreads) std::this_thread::sleep_for(std::chrono::milliseconds(10));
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
  all.Print("8,000 among newcomers");
  std::filesystem::remove_all(folder);
}

}  // namespace

int main() {
  isLogSilent = true;
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);

  MeasureBeside("alone", [](Crowd&, uint16_t) {});
  MeasureBeside("500 names", Flood(200, SendNames));
  MeasureBeside("long operations", Flood(20, SendOperations));
  MeasureBeside("refused operations", Flood(20, SendRefused));
  MeasureBeside("strangers who say nothing", Hold(SayNothing));
  MeasureBeside("messages that never end", Hold(StopInside));
  MeasureBeside("invented players", InventPlayers);
  MeasureBeside("long lists that are joined", JoinLongLists);
  MeasureNewcomers(8000, 29);
}
