#pragma once

#include <string>

#include "server/game.h"

namespace velomir::server {

// What the server says around an answer.
struct Notices {
  std::vector<Json> before;
  std::vector<Json> after;
  std::vector<Letter> letters;
};

// What a handler works with: one message of one player. The readers refuse a member of another type.
class Request {
 public:
  Game& game;
  Session& session;
  Notices& notices;
  const Json& data;

  Database& Db() const { return game.database; }
  const Tables& Rules() const { return game.tables; }
  int64_t Player() const { return session.player; }
  int64_t Now() const { return game.clock.Now(); }
  int64_t Today() const { return game.clock.Day(); }

  // A missing member or null gives the fallback.
  std::string Text(const char* name, std::string fallback = "") const;
  std::string Line(const char* name) const;  // no longer than a sentence
  int64_t Whole(const char* name, int64_t fallback = 0) const;
  double Number(const char* name, double fallback = 0) const;
  bool Flag(const char* name, bool fallback = false) const;
  const Json& List(const char* name) const;
  // The same request, reading the members of one of its objects.
  Request Inside(const char* name) const;

  // Messages to the player around the answer, or to somebody else.
  void TellBefore(const char* type, Json data) const;
  void TellAfter(const char* type, Json data) const;
  void TellOther(int64_t player, const char* type, Json data) const;
};

// Refuses what would let one player fill the server, by the rows that it already keeps for them.
void CheckRoom(int64_t rows);

Json Message(std::string type, Json data, Json error = nullptr);

}  // namespace velomir::server
