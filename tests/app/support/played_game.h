#pragma once

#include <utility>  // Asio needs it

#include <atomic>
#include <boost/asio/io_context.hpp>
#include <chrono>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/base/ref.h"
#include "server/listener.h"
#include "support/temporary_folder.h"

namespace velomir {

// The real server, on a thread of its own. It pays this for each claim of a covered card, without a daily
// limit.
class PlayedServer {
 public:
  static constexpr int kClaim = 4;

  PlayedServer();
  // Another country's, for example.
  explicit PlayedServer(const nlohmann::json& operation, const nlohmann::json& tables = ReadTables());
  ~PlayedServer();
  // Does something to the server from inside, such as moving its clock.
  void Do(const std::function<void(server::Game&)>& change);
  // Between them it answers nothing.
  void Pause();
  void GoOn() { silence_.unlock(); }
  bool IsSilent() const { return silence_.owns_lock(); }
  static nlohmann::json ReadTables();
  static nlohmann::json ReadOperation();  // for players in the US
  std::string Port() const { return std::to_string(listener_.Port()); }
  std::string Url() const { return "ws://127.0.0.1:" + Port(); }

 private:
  server::Database database_{":memory:"};
  server::Tables tables_;
  server::Game game_;
  std::mutex pause_;
  std::unique_lock<std::mutex> silence_{pause_, std::defer_lock};
  boost::asio::io_context context_{1};
  server::Listener listener_;
  std::thread thread_;
};

// The whole game, without a window. Ended, it leaves what was on the disk at that moment and nothing else, as
// when the phone takes its memory away.
class PlayedGame : public Tracked {
 public:
  // Eight seconds of the game.
  static constexpr std::chrono::milliseconds kSlow{800};

  explicit PlayedGame(const std::string& serverUrl);
  ~PlayedGame() override;

  void Start();
  void Kill();
  // Ends it too. There are two phones, and the other one is new at first.
  void TakeOtherPhone();

  // Plays on until the condition holds; false when that takes too long.
  bool PlayUntil(const std::function<bool()>& condition);
  // Until the main scene is open.
  bool PlayUntilStarted();
  // That the player is old enough for cash.
  bool TellAge();
  // With the account that the desktop's phone knows.
  bool SignIn();
  void Play(float seconds);
  // Turns away what greets the player once the cards lie.
  void CloseGreetings();

 private:
  std::unique_ptr<TemporaryFolder> disk_, otherDisk_;
};

}  // namespace velomir
