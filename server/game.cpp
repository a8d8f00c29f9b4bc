#include "server/game.h"

#include <unistd.h>

#include <chrono>
#include <cmath>
#include <unordered_map>

#include "server/handlers.h"
#include "server/log.h"
#include "server/orders.h"
#include "server/text.h"
#include "server/videos.h"

namespace velomir::server {
namespace {

constexpr const char* kCredit = "C2S_update_credit";

std::string TwinOf(const std::string& type) {
  return "S2C" + type.substr(3);
}

// Of a few letters, none of which is a blank: a day has hundreds of them, and they only have to differ from
// the player's own.
std::string ShortNameOf(const std::string& op) {
  constexpr size_t kBytes = 6;
  const int64_t digest = ShortDigest(op);
  return " " + ToBase64({reinterpret_cast<const char*>(&digest), kBytes});
}

// With a callback, the library would go through all earlier values after each map.
Json Parse(std::string_view text) {
  return IsTooLarge(text) ? Json() : Json::parse(text, nullptr, false);
}

std::string TextOf(const Json& message, const char* name) {
  auto text = message.find(name);
  return text != message.end() && text->is_string() ? text->get<std::string>() : "";
}

// It may have been earned or spent.
bool Takes(const std::string& type, const Json& message) {
  if (type != kCredit) return kHandlers.at(type).kind == Work::takes;
  const auto data = message.find("data");
  if (data == message.end() || !data->is_object()) return false;
  const auto change = data->find("change");
  return change != data->end() && change->is_number() && *change < 0;
}

int64_t TimeOf(const Json& message) {
  auto time = message.find("time");
  return time != message.end() && time->is_number_integer() ? time->get<int64_t>() : Request::latest;
}

// "exchange of 400,000 diamonds" and "1 January": as the game calls it, for the player's own eyes.
std::vector<std::string> Describe(const Tables& tables, const Session& session, const Json& message) {
  const auto name = message.find("name");
  const bool isNamed = name != message.end() && name->is_string() && !name->empty() &&
                       name->get_ref<const std::string&>().size() <= Most::line;
  const std::chrono::sys_seconds time(
      std::chrono::seconds(std::max<int64_t>(TimeOf(message), 0) + session.zone * 3600));
  const std::chrono::year_month_day date{std::chrono::floor<std::chrono::days>(time)};
  return {isNamed ? name->get<std::string>() : "request",
          std::to_string(unsigned{date.day()}) + " " +
              tables.Write("Month_" + std::to_string(unsigned{date.month()}))};
}

// Undoes what happened in its lifetime unless it is kept. When the disk fails, the database may have undone
// the whole transaction by itself.
class Savepoint {
 public:
  explicit Savepoint(Database& database) : database_(database) { database_.Run("SAVEPOINT message"); }
  ~Savepoint() {
    if (!database_.IsInTransaction()) return;
    if (!kept_) database_.Run("ROLLBACK TO message");
    database_.Run("RELEASE message");
  }
  void Keep() { kept_ = true; }

 private:
  Database& database_;
  bool kept_ = false;
};

// How much of a currency makes a dollar. Yen and whatever else is worth as little have no cents, so that
// whole dollars make whole amounts of them.
double RateOf(const Json& rules, const std::string& currency) {
  constexpr double kMany = 50;
  const double rate = rules.at("currencies").value(currency, 0.);
  if (rate <= 0) throw std::runtime_error("operation.json has no rate for " + currency);
  return rate < kMany ? rate : std::round(rate);
}

// What the tables and the server's own rules decide is told from there.
Json MakeConf(const Tables& tables, const Json& operation) {
  Json conf = operation.at("conf");
  const Json& rules = operation.at("server");
  Json& redeemCash = conf["redeem_cash"];
  redeemCash["country"] = rules.at("country");
  redeemCash["currency"] = redeemCash["currency_code"];  // games know how it is written
  redeemCash["USD_rate"] = RateOf(rules, redeemCash.at("currency_code"));
  const TableRow* reward = tables.FindId("AppCommon", 1);
  conf["invite"]["credit"] = reward ? reward->Whole("staticValue") : 0;
  Json awards = Json::array();
  for (const TableRow& row : tables.Rows("CheckIn")) awards.push_back({{"credit", row.Whole("reward")}});
  conf["daily_check_in"] = {{"days", awards.size()}, {"awards", awards}};
  return conf;
}

// Diamonds and active days are worth the same whatever they pay for. Prices are round in every currency.
Json MakeRules(const Tables& tables, Json rules, const Json& conf) {
  constexpr int64_t kStep = 100;
  const double diamonds = conf["redeem_cash"]["diamond_rate"];
  for (Json& offer : rules["gifts"])
    for (Json& gift : offer["gifts"]) {
      const double dollars = gift["amount"].get<double>() / RateOf(rules, gift["currency"]);
      gift["credit"] = std::llround(dollars * diamonds / kStep) * kStep;
      gift["active_days"] = ActiveDaysFor(tables, dollars);
    }
  return rules;
}

}  // namespace

double DrawChance() {
  uint64_t bits = 0;
  if (getentropy(&bits, sizeof bits) != 0) throw std::runtime_error("No random numbers");
  return static_cast<double>(bits >> 11) * 0x1p-53;
}

Game::Game(Database& database, const Tables& tables, const Json& operation, Clock clock)
    : database(database),
      tables(tables),
      pastTables(database, tables, clock.Now()),
      conf(MakeConf(tables, operation)),
      confHash(Sha256(conf.dump())),
      rules(MakeRules(tables, operation.at("server"), conf)),
      clock(clock),
      startTime(clock.Now()) {
  // Before midnight: players whose days have begun there until now get their next one sooner, and miss none.
  this->clock.dayBegins = (conf.value("day_begins", 0) - 24) % 24 * 3600;
  database.UseClock(&this->clock);
}

Game::~Game() {
  database.UseClock(nullptr);
}

std::vector<std::string> Game::Handle(Session& session, std::string_view text) {
  Json message = Parse(text);
  if (!message.is_object() || !message["type"].is_string()) {
    Log("A text of {} bytes is no message", text.size());
    return {Message("S2C_except", nullptr, tables.Write("Message_Broken")).dump()};
  }
  // Sessions may rest on what is undone.
  if (open_ && !database.IsInTransaction()) throw std::runtime_error("the disk has failed");
  if (!open_) database.Run("BEGIN IMMEDIATE");
  open_ = true;
  const Session before = session;
  try {
    Savepoint savepoint(database);
    std::vector<std::string> texts;
    for (const Json& answer : Work(session, message)) texts.push_back(answer.dump());
    savepoint.Keep();
    return texts;
  } catch (const std::exception& error) {
    session = before;
    Log("A message of player {} failed: {}", session.player, error.what());
    return {Message("S2C_except", nullptr, tables.Write("Message_Failed")).dump()};
  }
}

void Game::Commit() {
  if (!std::exchange(open_, false)) return;
  try {
    database.Run("COMMIT");
  } catch (...) {
    tops.clear();
    if (database.IsInTransaction()) database.Run("ROLLBACK");
    throw;
  }
}

std::vector<Json> Game::Work(Session& session, const Json& message) {
  const std::string& type = message["type"].get_ref<const std::string&>();
  if (!kHandlers.contains(type)) {
    Log("Unknown message {}", Printable(type));
    // A newer game sends it again until there is an answer of that name.
    Json answer = Message(type.starts_with("C2S_") ? TwinOf(type) : "S2C_except", nullptr,
                          tables.Write("Message_Unknown"));
    if (message.contains("op")) answer["op"] = message["op"];
    return {answer};
  }
  // A guest who has signed in to an account is over, on every connection, and so is a forgotten one.
  if (session.player && IsOver(session.player)) session = {.network = session.network};
  if (!session.player && type != "C2S_reg_login" && type != "C2S_adwords")
    return {Message("S2C_unlogined", nullptr, tables.Write("Message_Early"))};

  Notices notices;
  Json answer = Once(session, type, message, notices);
  std::vector<Json> answers = std::move(notices.before);
  if (kHandlers.at(type).kind != Work::unanswered) answers.push_back(std::move(answer));
  answers.insert(answers.end(), notices.after.begin(), notices.after.end());
  letters_.insert(letters_.end(), notices.letters.begin(), notices.letters.end());
  return answers;
}

bool Game::IsOver(int64_t player) {
  return database.Row("SELECT id FROM players WHERE id = ? AND joined IS NULL", player).is_null();
}

// A message with an `op` is worked once. The first answer, a refusal too, holds for every repeat. Phones keep
// such messages until they are answered, for two months if need be.
Json Game::Once(Session& session, const std::string& type, const Json& message, Notices& notices) {
  auto op = message.find("op");
  // Who asks; the message may end the session.
  const int64_t player = session.player;
  if (op == message.end() || !op->is_string() || !player || type == "C2S_reg_login")
    return Answer(session, type, message, notices);
  const std::string& name = op->get_ref<const std::string&>();
  if (name.size() > Most::op) return Message(TwinOf(type), nullptr, tables.Write("Operation_Name_Long"));

  const Work::Kind kind = kHandlers.at(type).kind;
  const bool isKept = kind != Work::asks && kind != Work::sets;
  Json answer = FindAnswer(player, name, type, notices);
  if (answer.is_null() && HasLapsed(player, type, message)) {
    const char* reason = IsForgotten(message) ? "Request_Forgotten" : "Request_Lapsed";
    answer = Message(TwinOf(type), nullptr, tables.Write(reason, Describe(tables, session, message)));
  } else if (answer.is_null()) {
    const char* hindrance = isKept ? FindHindrance(player, message) : nullptr;
    answer = hindrance ? Message(TwinOf(type), nullptr, tables.Write(hindrance))
                       : Answer(session, type, message, notices);
    // The video may still be proved, or another one be watched for it. And whoever is refused with new terms,
    // say, has to hear these, too.
    const bool mayComeAgain =
        answer["err"] == tables.Write(kNoVideo) || (!answer["err"].is_null() && !answer["data"].is_null());
    if (isKept && !hindrance && !mayComeAgain)
      Keep(player, name, type, answer[answer["err"].is_null() ? "data" : "err"], notices.before);
  }
  answer["op"] = name;
  return answer;
}

std::string Game::FindPhones(int64_t player) {
  return database.Row(
      "SELECT json_group_array(id) AS ids FROM (SELECT ?1 AS id UNION ALL "
      "SELECT * FROM (SELECT id FROM players WHERE joined = ?1 ORDER BY id DESC LIMIT ?2))",
      player, Most::phones)["ids"];
}

Json Game::FindOperation(int64_t player, const std::string& op) {
  return database.Row(
      "WITH own AS (SELECT value FROM json_each(?1)) "
      "SELECT type, answer, balances FROM operations WHERE player IN own AND op = ?2 UNION ALL "
      "SELECT ?3, json_object('credit', CAST(substr(answers, instr(answers, ?4) + length(?4)) AS INTEGER)), "
      "  '[]' FROM credit_operations WHERE player IN own AND instr(answers, ?4)",
      FindPhones(player), op, kCredit, ShortNameOf(op));
}

// Reads the texts of the player's days once, however many names are asked for.
std::set<std::string> Game::FindOperations(int64_t player, const std::set<std::string>& ops) {
  std::set<std::string> found;
  if (ops.empty()) return found;
  const std::string phones = FindPhones(player);
  for (const Json& row :
       database.Rows("SELECT op FROM operations WHERE op IN (SELECT value FROM json_each(?)) "
                     "AND player IN (SELECT value FROM json_each(?))",
                     Json(ops).dump(), phones))
    found.insert(row["op"]);
  std::unordered_map<std::string, std::string> names;
  for (const std::string& op : ops) names.emplace(ShortNameOf(op), op);
  const size_t length = names.begin()->first.size();
  for (const Json& day :
       database.Rows("SELECT answers FROM credit_operations WHERE player IN (SELECT value FROM json_each(?))",
                     phones)) {
    const std::string& answers = day["answers"].get_ref<const std::string&>();
    for (size_t at = 0; at < answers.size(); at = answers.find(' ', at + 1))
      if (const auto name = names.find(answers.substr(at, length)); name != names.end())
        found.insert(name->second);
  }
  return found;
}

// With the balances that were told before it: the phone may not have heard of them either.
Json Game::FindAnswer(int64_t player, const std::string& op, const std::string& type, Notices& notices) {
  const Json known = FindOperation(player, op);
  if (known.is_null()) return nullptr;
  if (known["type"] != type) return Message(TwinOf(type), nullptr, tables.Write("Operation_Other_Kind"));
  notices.before = Json::parse(known["balances"].get_ref<const std::string&>()).get<std::vector<Json>>();
  Json answer = Json::parse(known["answer"].get_ref<const std::string&>());
  return answer.is_string() ? Message(TwinOf(type), nullptr, std::move(answer))
                            : Message(TwinOf(type), std::move(answer));
}

// Whoever has started the game since, on any phone, has seen what they have and has decided anew.
bool Game::HasLapsed(int64_t player, const std::string& type, const Json& message) {
  return Takes(type, message) &&
         TimeOf(message) < database.Row("SELECT started FROM players WHERE id = ?", player)["started"];
}

// Its first answer may have been deleted since.
bool Game::IsForgotten(const Json& message) const {
  return TimeOf(message) < clock.Now() - kLongestAwayDays * kDaySeconds;
}

// Why the first answer couldn't be kept. What isn't kept must not be worked: it could come again.
const char* Game::FindHindrance(int64_t player, const Json& message) {
  if (IsForgotten(message)) return "Request_Too_Late";
  return HasRoomToday(player) ? nullptr : "Day_Full";
}

void Game::Keep(int64_t player, const std::string& op, const std::string& type, const Json& answer,
                const std::vector<Json>& balances) {
  const bool isShort = type == kCredit && answer.is_object();
  TakeRoom(player, isShort);
  if (isShort)
    database.Run(
        "INSERT INTO credit_operations (player, day, answers) VALUES (?, ?, ?) "
        "ON CONFLICT DO UPDATE SET answers = answers || excluded.answers",
        player, clock.Day(), ShortNameOf(op) + answer["credit"].dump());
  else
    database.Run(
        "INSERT OR REPLACE INTO operations (player, op, type, day, answer, balances) VALUES (?, ?, ?, ?, ?, "
        "?)",
        player, op, type, clock.Day(), answer.dump(), Json(balances).dump());
  // Each takes the place of old ones.
  for (const char* deletion :
       {"DELETE FROM operations WHERE id IN (SELECT id FROM operations ORDER BY id LIMIT 2) AND day < ?",
        "DELETE FROM credit_operations WHERE id IN (SELECT id FROM credit_operations ORDER BY id LIMIT 2) "
        "AND day < ?"})
    database.Run(deletion, clock.Day() - kLongestAwayDays - 1);
}

Json Game::Answer(Session& session, const std::string& type, const Json& message, Notices& notices) {
  static const Json nothing = Json::object();
  auto data = message.find("data");
  bool given = data != message.end() && data->is_object();
  const Session before = session;
  Savepoint savepoint(database);
  try {
    Json result =
        kHandlers.at(type).handle({*this, session, notices, given ? *data : nothing, TimeOf(message),
                                   TextOf(message, "tables"), TextOf(message, "terms")});
    savepoint.Keep();
    return Message(TwinOf(type), std::move(result));
  } catch (const Refusal& refusal) {
    Log("{} of player {} refused: {}", type, session.player, refusal.what());
    session = before;
    notices = {};
    return Message(TwinOf(type), refusal.data, tables.Write(refusal.what(), refusal.parts));
  }
}

}  // namespace velomir::server
