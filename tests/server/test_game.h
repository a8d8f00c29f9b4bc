#pragma once

#include <random>

#include "places/places.h"
#include "server/files.h"
#include "server/game.h"
#include "server/text.h"
#include "support/noon.h"

namespace velomir::server {

inline Json OneRow(std::string table, int row, std::string column) {
  return {table, row, column};
}
// What they pay takes a video.
inline const Json task = OneRow("QMTask", 0, "reward"), achievement = OneRow("QMTask", 1, "reward");
inline const Json offer =
    OneRow("AppCommon", 1, "staticValue");  // of a round: gift boxes, combos, lucky cards

// The rules over a database in memory, with small tables and amounts of their own.
struct TestGame {
  explicit TestGame(const char* country = "US") : TestGame(Operation(country)) {}
  explicit TestGame(const Json& operation)
      : TestGame(":memory:", ReadJsonFile(InSource("tests/server/tables.json")), operation) {}
  TestGame(const std::string& path, const Json& tables, const Json& operation)
      : database(path),
        tables(tables),
        game(database, this->tables, operation, {kNoon - std::time(nullptr)}) {
    game.signInKey = "key";
  }

  Database database;
  Tables tables;
  Game game;

  static Json Operation(const char* country) {
    Json operation = ReadJsonFile(InSource("tests/server/operation.json"));
    operation["server"]["country"] = country;
    return operation;
  }
  void SetDice(unsigned seed) {
    game.chance = [dice = std::mt19937_64(seed)]() mutable {
      return std::uniform_real_distribution<double>(0, 1)(dice);
    };
  }
  void PassDays(int64_t days) { game.clock.shift += days * kDaySeconds; }
};

// One device.
class TestPlayer {
 public:
  explicit TestPlayer(TestGame& test) : game_(test.game) {
    Json login = LogIn();
    uid = login["data"]["uid"];
    secret = login["data"]["secret"];
    code = login["data"]["invite_code"];
  }

  // All that comes back, in order.
  std::vector<Json> Send(const std::string& type, Json data = nullptr, const std::string& op = "") {
    Json message = {{"type", type}, {"data", std::move(data)}};
    if (madeAt) message["time"] = madeAt;
    if (!name.empty()) message["name"] = name;
    const bool isOrder = type.starts_with("C2S_redeem") && type != "C2S_redeem_history";
    if (isOrder) message["terms"] = terms.empty() ? FindTerms(message) : terms;
    if (!op.empty()) message["op"] = op;
    std::vector<Json> answers;
    for (const std::string& text : SendText(message.dump())) answers.push_back(Json::parse(text));
    return answers;
  }
  std::vector<std::string> SendText(const std::string& message) {
    isServed = true;
    std::vector<std::string> answers = game_.Handle(session_, message);
    isServed = false;
    return answers;
  }
  // The answer itself.
  Json Ask(const std::string& type, Json data = nullptr, const std::string& op = "") {
    for (Json& answer : Send(type, std::move(data), op))
      if (answer["type"] == "S2C" + type.substr(3)) return answer;
    return nullptr;
  }
  Json LogIn(bool isAgain = false) {
    return Ask("C2S_reg_login", {{"info", {{"ver", version}}},
                                 {"relogin", isAgain},
                                 {"crypt_info", {{"uid", uid}, {"secret", secret}, {"aid", device}}}});
  }

  Json Claim(const Json& position, double change, const std::string& op = "") {
    return Ask("C2S_update_credit", {{"change", change}, {"conf_pos", position}}, op);
  }
  Json WatchVideo(const std::string& id, const std::string& key = "key") {
    return Ask("C2S_video_watched",
               {{"scene", "Task"}, {"id", id}, {"proof", Sign(key, "video:" + uid + ":" + id)}});
  }
  void WatchVideos(int count) {
    for (; count > 0; --count) WatchVideo(RandomText(20));
  }
  // Watches videos on as many days as make a friend count.
  void Befriend() {
    for (int day = 0; day < 3; ++day) {
      WatchVideos(1);
      game_.clock.shift += kDaySeconds;
    }
  }
  // In the game, with a heartbeat every six seconds.
  void Play(int seconds) {
    for (; seconds > 0; seconds -= 6) {
      game_.clock.shift += 6;
      Send("C2S_heartbeat");
    }
  }
  // Plays long enough for any score that a round gives. Tells what comes back.
  std::vector<Json> Score(double points) {
    Play(36);
    return Send("C2S_preferences", {{"max_score", points}});
  }
  Json ClaimCash(const Json& position, double change) {
    return Ask("C2S_update_spec_coin", {{"type", "PP"}, {"change", change}, {"conf_pos", position}});
  }
  // What the store sold, with its word that it is paid until then.
  Json Verify(const std::string& order, int64_t until, const std::string& product = "vip",
              const std::string& key = "key") {
    const std::string paid = std::to_string(until);
    const std::string proof = Sign(key, "purchase:" + order + ":" + product + ":" + paid);
    return Ask("C2S_verify_token",
               {{"orderId", order}, {"productId", product}, {"purchaseToken", paid + "." + proof}})["data"];
  }
  // Old enough for cash and gift cards.
  void StateAge() { Send("C2S_set_personal", {{"birth", "1990-05"}}); }
  Json Basic() { return Ask("C2S_info", {{"fields", {"basic"}}})["data"]["basic"]; }
  int64_t Credit() { return Basic()["credit"]; }

  static inline bool isServed = false;  // the server is at work for one of them
  std::string uid, secret, code, device, version = "1.5";
  int64_t madeAt = 0;  // when the device kept the requests that it sends now
  std::string name;    // what it calls them
  std::string terms;   // of its orders; those that hold unless given

 private:
  std::string FindTerms(const Json& order) {
    for (const std::string& text : game_.Handle(session_, order.dump())) {
      const Json answer = Json::parse(text);
      if (answer["err"] == "Offer_Changed") return answer["data"]["new_terms"];
    }
    return "";
  }

  Game& game_;
  Session session_;
};

}  // namespace velomir::server
