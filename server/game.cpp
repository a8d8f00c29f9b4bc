#include "server/game.h"

#include <fmt/format.h>

#include "server/handlers.h"
#include "server/log.h"
#include "server/text.h"

namespace velomir {
namespace {

Json Envelope(std::string type, Json data, Json error = nullptr) {
  return {{"type", std::move(type)}, {"err", std::move(error)}, {"data", std::move(data)}};
}

std::string TwinOf(const std::string& type) {
  return "S2C" + type.substr(3);
}

// Undoes what happened in its lifetime unless it is kept.
class Savepoint {
 public:
  explicit Savepoint(Database& database) : database_(database) { database_.Run("SAVEPOINT message"); }
  ~Savepoint() {
    if (!kept_) database_.Run("ROLLBACK TO message");
    database_.Run("RELEASE message");
  }
  void Keep() { kept_ = true; }

 private:
  Database& database_;
  bool kept_ = false;
};

}  // namespace

Game::Game(Database& database, Json operation, Clock clock)
    : database(database),
      operation(std::move(operation)),
      operationHash(Sha256(this->operation.dump())),
      clock(clock) {}

std::string Game::Handle(Session& session, std::string_view text) {
  Json message = Json::parse(text, nullptr, false);
  if (!message.is_object() || !message["type"].is_string()) {
    Log("A text of {} bytes is no message", text.size());
    return Envelope("S2C_except", nullptr, "This is no message.").dump();
  }
  if (!open_) database.Run("BEGIN");
  open_ = true;
  Json answer;
  try {
    answer = Work(session, message);
  } catch (const std::exception& error) {
    Log("A message of player {} failed: {}", session.player, error.what());
    answer = Envelope("S2C_except", nullptr, "Something went wrong here. Please try again.");
  }
  return answer.is_null() ? "" : answer.dump(-1, ' ', false, Json::error_handler_t::replace);
}

void Game::Commit() {
  if (open_) database.Run("COMMIT");
  open_ = false;
}

Json Game::Work(Session& session, const Json& message) {
  const std::string& type = message["type"].get_ref<const std::string&>();
  auto work = handlers.find(type);
  if (work == handlers.end()) {
    Log("Unknown message {:.60}", type);
    return Envelope("S2C_except", nullptr, "This message is unknown.");
  }
  if (!session.player && type != "C2S_reg_login" && type != "C2S_adwords")
    return Envelope("S2C_unlogined", nullptr, "Please log in first.");

  auto op = message.find("op");
  if (op == message.end() || !op->is_string() || !session.player) {
    Json answer = Answer(session, type, message);
    return work->second.answered ? answer : Json();
  }
  // The first answer holds for every repeat.
  Json known = database.Row("SELECT type, answer FROM operations WHERE player = ? AND op = ?", session.player,
                            op->get_ref<const std::string&>());
  if (!known.is_null() && known["type"] == type) return Json::parse(known["answer"].get<std::string>());
  if (!known.is_null()) return Envelope(TwinOf(type), nullptr, "This operation has another kind.");
  Json answer = Answer(session, type, message);
  answer["op"] = *op;
  database.Run("INSERT INTO operations VALUES (?, ?, ?, ?)", session.player,
               op->get_ref<const std::string&>(), type, answer.dump());
  return answer;
}

Json Game::Answer(Session& session, const std::string& type, const Json& message) {
  static const Json nothing = Json::object();
  auto data = message.find("data");
  bool given = data != message.end() && data->is_object();
  Savepoint savepoint(database);
  try {
    Json result = handlers.at(type).handle({*this, session, given ? *data : nothing});
    savepoint.Keep();
    return Envelope(TwinOf(type), std::move(result));
  } catch (const Refusal& refusal) {
    Log("{} of player {} refused: {}", type, session.player, refusal.what());
    return Envelope(TwinOf(type), nullptr, refusal.what());
  }
}

}  // namespace velomir
