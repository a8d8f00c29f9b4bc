#pragma once

#include <cstdint>
#include <random>
#include <stdexcept>
#include <string>
#include <string_view>

#include "server/clock.h"
#include "server/database.h"

namespace velomir {

// A request that is turned down; the player may read the text.
struct Refusal : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// One connection's side of the game. The player is 0 before the login.
struct Session {
  int64_t player = 0;
};

// The rules without the sockets: works one message after the other.
class Game {
 public:
  // `operation` is the configuration that players receive with their login.
  Game(Database& database, Json operation, Clock clock = {});

  // The answer to one message as JSON text; empty when the message has none. Nothing that it says may leave
  // the server before Commit.
  std::string Handle(Session& session, std::string_view text);
  // Stores all that was handled since the last time.
  void Commit();

  Database& database;
  const Json operation;
  const std::string operationHash;
  Clock clock;
  std::mt19937_64 random{std::random_device()()};

 private:
  Json Work(Session& session, const Json& message);
  Json Answer(Session& session, const std::string& type, const Json& message);

  bool open_ = false;  // a transaction is under way
};

}  // namespace velomir
