#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "server/bounds.h"
#include "server/budget.h"
#include "server/clock.h"
#include "server/database.h"
#include "server/past_tables.h"
#include "server/tables.h"

namespace velomir::server {

// A request that is turned down. The player reads the text that has this key: see Tables::Write.
struct Refusal : std::runtime_error {
  explicit Refusal(const std::string& key, std::vector<std::string> parts = {})
      : runtime_error(key), parts(std::move(parts)) {}
  std::vector<std::string> parts;
  Json data;  // what the game needs to know about it
};

// One connection's side of the game. The player is 0 before the login.
struct Session {
  int64_t player = 0;
  int64_t device = 0;  // the player as whom this device began
  std::string phone;   // which it is: a backup can bring one player to two
  int64_t regTime = 0;
  int64_t loginDay = 0;
  int64_t zone = 0;                // whole hours east of Greenwich
  int64_t preferencesVersion = 0;  // which this device has
  int64_t orderNews = 0;           // what this device has heard of the player's orders
  int64_t newsTime = 0;            // of the latest news that this device has heard
  std::string version;             // of the game on this device
  std::string referrer;            // where a player came from who is about to log in
  std::string network;             // from which this message has come; empty when that doesn't matter
};

struct Notices;

// From the system's own source of randomness.
double DrawChance();

// A message that a player gets without having asked.
struct Letter {
  int64_t player;
  std::string text;
  std::string sender = "";  // a phone of theirs that doesn't get it
};

// A sentence for everybody but its sender.
struct News {
  std::string sentence;
  int64_t sender = 0;
  int64_t time = 0;  // since when it is heard
};

// The rules without the sockets: works one message after the other.
class Game {
 public:
  // `operation` holds the configuration that players get with their login ("conf") and what only the server
  // needs ("server").
  Game(Database& database, const Tables& tables, const Json& operation, Clock clock = {});

  ~Game();

  // The answers to one message as JSON texts. Neither they nor the letters may leave before Commit.
  std::vector<std::string> Handle(Session& session, std::string_view text);
  std::vector<Letter> TakeLetters() { return std::exchange(letters_, {}); }
  // Stores all that was handled since the last time. Throws when it can't; none of it has happened then, and
  // the sessions that took part are of no use any more.
  void Commit();
  // Whether more may be kept for the player. Nobody plays so much, but a program could fill the disk:
  // newcomers.cpp
  bool HasRoomToday(int64_t player);
  // For two months: what mustn't come again, and the answer to whoever asks for it by this name.
  void Keep(int64_t player, const std::string& op, const std::string& type, const Json& answer,
            const std::vector<Json>& balances);
  // The player and the guests who have joined them, whose phones may ask again: a list for statements.
  std::string FindPhones(int64_t player);
  // What a message of that name was answered, or null if none was worked.
  Json FindOperation(int64_t player, const std::string& op);
  // Those of the names by which one was worked.
  std::set<std::string> FindOperations(int64_t player, const std::set<std::string>& ops);

  Database& database;
  const Tables& tables;
  const PastTables pastTables;
  const Json conf;
  const std::string confHash;
  const Json rules;
  std::string signInKey;  // with which the played phone signs identities; nobody can sign in without it
  Clock clock;
  const int64_t startTime;  // what was offered before may have followed another `operation`
  // From 0 up to 1. Whatever pays draws here, so that nobody can foretell it. A test may put in its own.
  std::function<double()> chance = DrawChance;
  Budget newcomers{1, std::chrono::hours(48)};  // what each network takes of the room for them
  std::string webAddress;                       // where games can download the tables
  std::map<int64_t, Json> tops;                 // the best players of a season, as the ranking shows them
  int64_t nextLookedAt = 1;                     // by ForgetOldGuest
  News news, nextNews;

 private:
  std::vector<Json> Work(Session& session, const Json& message);
  bool IsOver(int64_t player);
  void TakeRoom(int64_t player, bool isShort);
  Json Once(Session& session, const std::string& type, const Json& message, Notices& notices);
  Json FindAnswer(int64_t player, const std::string& op, const std::string& type, Notices& notices);
  bool HasLapsed(int64_t player, const std::string& type, const Json& message);
  bool IsForgotten(const Json& message) const;
  const char* FindHindrance(int64_t player, const Json& message);
  Json Answer(Session& session, const std::string& type, const Json& message, Notices& notices);

  std::vector<Letter> letters_;
  bool open_ = false;  // a transaction is under way
};

}  // namespace velomir::server
