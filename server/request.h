#pragma once

#include <algorithm>
#include <limits>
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
  static constexpr int64_t latest = std::numeric_limits<int64_t>::max();

  Game& game;
  Session& session;
  Notices& notices;
  const Json& data;
  int64_t madeAt = latest;  // as the device says
  std::string tables = "";  // the version that the device had for it
  std::string terms = "";   // of an order, as the player has confirmed them

  Database& Db() const { return game.database; }
  const Tables& Rules() const { return game.tables; }
  // What the player saw, and a claim means.
  const Tables& DeviceRules() const { return game.pastTables.Find(tables); }
  int64_t Player() const { return session.player; }
  int64_t Now() const { return game.clock.Now(); }
  int64_t Today() const { return game.clock.Day(); }
  // "5 hours". Players may read it before their own midnight or after it, so no text says "tomorrow".
  std::string UntilNextDay() const;
  // When the player asked for it. Devices keep requests while they have no connection, so what has limits of
  // a day counts for the day of this moment. The device is believed for days on which the server has seen the
  // player, so a lie about the time brings none that weren't played.
  int64_t Moment() const;
  int64_t Day() const { return game.clock.DayOf(Moment()); }
  // Whether the device has kept it for a while, or the server has started since. What was offered then
  // followed other rules, maybe, and another device may have used it up meanwhile.
  bool IsLate() const { return Moment() < std::max(Now() - 60, game.startTime); }
  // The same request as if it was made now: for what the player sees after it.
  Request AtPresent() const { return {game, session, notices, data}; }

  // A missing member or null gives the fallback.
  std::string Text(const char* name, std::string fallback = "") const;
  std::string Line(const char* name) const;  // no longer than a sentence
  int64_t Whole(const char* name, int64_t fallback = 0) const;
  double Number(const char* name, double fallback = 0) const;
  bool Flag(const char* name, bool fallback = false) const;
  const Json& List(const char* name, size_t most = Most::listed) const;
  // The same request, reading the members of one of its objects.
  Request Inside(const char* name) const;

  // Messages to the player around the answer, or to somebody else.
  void TellBefore(const char* type, Json data) const;
  void TellAfter(const char* type, Json data) const;
  void TellOther(int64_t player, const char* type, Json data) const;
};

Json Message(std::string type, Json data, Json error = nullptr);

// Why a login is refused for now. The game says how long it waits, and tries again by itself.
Refusal MustWait(int64_t seconds);

}  // namespace velomir::server
