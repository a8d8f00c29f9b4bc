#pragma once

#include <optional>
#include <set>
#include <string>

#include "document.h"
#include "server/game.h"

namespace velomir {

// The server with these tables and rules, without its sockets.
struct ServerWorld {
  ServerWorld(const Json& tables, const Json& operation);

  server::Database database{":memory:"};
  server::Tables rules;
  server::Game game;
  const double diamondsOfDollar;
  const std::string offerChanged;  // by which an order is told the terms that hold
  std::set<std::string> taken;     // what was asked for and not refused
};

// A player's phone.
class Phone {
 public:
  explicit Phone(ServerWorld& world, int age = 30);

  // The answer's data; nothing when it was refused. It can say that it was asked for some days ago.
  std::optional<Json> Ask(const std::string& type, const Json& data = nullptr, int64_t daysAgo = 0,
                          const std::string& terms = "");
  Json LogIn();
  bool SignIn();
  void Watch(int videos);
  // To an address of its own. False when it was refused.
  bool Order(const std::string& type, Json data);

  server::Session session;
  std::string code;
  std::string refusal;  // the last one that was told

 private:
  ServerWorld* world_;
  std::string uid_, secret_;
};

}  // namespace velomir
