#pragma once

#include <string>

#include "server/game.h"

namespace velomir {

// What a handler works with: one message of one player. The readers refuse a member of another type.
struct Request {
  Game& game;
  Session& session;
  const Json& data;

  Database& Db() const { return game.database; }
  int64_t Player() const { return session.player; }
  int64_t Now() const { return game.clock.Now(); }
  int64_t Today() const { return game.clock.Day(); }

  // A missing member or null gives the fallback.
  std::string Text(const char* name, std::string fallback = "") const;
  int64_t Whole(const char* name, int64_t fallback = 0) const;
  double Number(const char* name, double fallback = 0) const;
  bool Flag(const char* name, bool fallback = false) const;
};

}  // namespace velomir
