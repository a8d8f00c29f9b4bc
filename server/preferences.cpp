#include <algorithm>
#include <set>

#include "server/handlers.h"
#include "server/info.h"
#include "server/joining.h"
#include "server/videos.h"

namespace velomir::server {
namespace {

// What was paid for stays the player's, whatever their devices say.
void AddBoughtSkins(const Request& request, Json& preferences) {
  for (const Json& bought : request.Db().Rows("SELECT CAST(substr(source, 6) AS INTEGER) AS id FROM bookings "
                                              "WHERE player = ? AND source GLOB 'skin *'",
                                              request.Player())) {
    Json& skins = preferences["skinPurchasedList"];
    if (!skins.is_array()) skins = Json::array();
    if (!std::count(skins.begin(), skins.end(), bought["id"])) skins.push_back(bought["id"]);
  }
}

// Promises whose names are noted among the player's operations, after this.
void DropPromises(const Request& request, Json& promises, const std::string& note) {
  if (!promises.is_array()) return;
  std::set<std::string> ops;
  for (const Json& promise : promises) ops.insert(note + NameOfPromise(promise));
  const std::set<std::string> worked = request.game.FindOperations(request.Player(), ops);
  std::erase_if(promises.get_ref<Json::array_t&>(),
                [&](const Json& promise) { return worked.contains(note + NameOfPromise(promise)); });
}

// What has gone from the record was paid, maybe with what isn't the server's, or turned down. A phone that
// was away meanwhile would promise it again. Guests have no other.
constexpr const char* kSettled = "settled ";

void NoteSettled(const Request& request, const Json& promises) {
  if (CountServices(request) == 0) return;
  const Json last = request.Db().Row("SELECT value FROM preferences WHERE player = ? AND name = 'promises'",
                                     request.Player());
  if (last.is_null()) return;
  std::set<std::string> names;
  for (const Json& promise : promises) names.insert(NameOfPromise(promise));
  for (const Json& promise : Json::parse(last["value"].get_ref<const std::string&>())) {
    const std::string name = NameOfPromise(promise);
    const bool isThere = names.erase(name), canBePaid = name.size() <= Most::op;
    if (!isThere && canBePaid && request.game.HasRoomToday(request.Player()))
      request.game.Keep(request.Player(), kSettled + name, "C2S_preferences", nullptr, {});
  }
  const std::string phones = request.game.FindPhones(request.Player());
  for (const std::string& made : names)
    request.Db().Run("DELETE FROM operations WHERE op = ? AND player IN (SELECT value FROM json_each(?))",
                     kSettled + made, phones);
}

// Each of them has brought a cup.
int64_t CountTaken(const Json& challenges) {
  constexpr int64_t kTaken = 2;
  return std::ranges::count_if(
      challenges, [](const Json& day) { return day.is_object() && day.value("state", Json()) == kTaken; });
}

// Before anything is stored, as that takes longest.
void CheckSize(const Request& request) {
  if (!FitsRecord(request.data)) throw Refusal("Record_Long");
  const std::string given = request.data.dump();
  const Json others = request.Db().Row(
      "SELECT count(*) AS n, ifnull(sum(length(CAST(name || value AS BLOB))), 0) AS length "
      "FROM preferences "
      "WHERE player = ? AND name NOT IN (SELECT key FROM json_each(?))",
      request.Player(), given);
  if (others["n"].get<size_t>() + request.data.size() > Most::preferences ||
      others["length"].get<size_t>() + given.size() > Most::record)
    throw Refusal("Record_Long");
}

int64_t PreferencesVersion(const Request& request) {
  return request.Db().Row("SELECT preferences_version AS version FROM players WHERE id = ?",
                          request.Player())["version"];
}

void Store(const Request& request) {
  constexpr size_t kLongestName = 100;
  for (const auto& [name, value] : request.data.items())
    if (name.size() <= kLongestName)
      request.Db().Run("INSERT OR REPLACE INTO preferences VALUES (?, ?, ?)", request.Player(), name,
                       value.dump());
}

}  // namespace

bool FitsRecord(const Json& preferences) {
  const auto promises = preferences.find("promises");
  return preferences.size() <= Most::preferences &&
         (promises == preferences.end() || promises->size() <= Most::promises) &&
         preferences.dump().size() <= Most::record;
}

Json StoredPreferences(const Request& request, int64_t player) {
  Json record = Json::object();
  for (const Json& row : request.Db().Rows("SELECT name, value FROM preferences WHERE player = ?", player))
    record[row["name"].get_ref<const std::string&>()] =
        Json::parse(row["value"].get_ref<const std::string&>());
  return record;
}

Json Preferences(const Request& request) {
  Json preferences = StoredPreferences(request, request.Player());
  AddBoughtSkins(request, preferences);
  // What was paid is promised no more, whichever device hasn't heard of it.
  if (preferences.contains("promises")) DropPromises(request, preferences["promises"], "");
  preferences.update(VideoCounts(request));
  return preferences;
}

void NotePreferences(const Request& request, int64_t player, const std::string& phone) {
  if (request.Db().Row("SELECT device FROM players WHERE id = ?", player)["device"] != phone)
    request.notices.letters.push_back(
        {player, Message("S2C_unlogined", nullptr).dump(), request.session.phone});
  request.Db().Run(
      "UPDATE players SET device = ?, preferences_version = preferences_version + 1 WHERE id = ?", phone,
      player);
}

double PreferenceNumber(const Request& request, const char* name) {
  Json row =
      request.Db().Row("SELECT value FROM preferences WHERE player = ? AND name = ?", request.Player(), name);
  return row.is_null() ? 0 : std::strtod(row["value"].get_ref<const std::string&>().c_str(), nullptr);
}

bool LeaveToOtherDevice(const Request& request) {
  if (request.session.preferencesVersion == PreferencesVersion(request)) return false;
  request.session = {};
  request.TellAfter("S2C_unlogined", nullptr);
  return true;
}

// No answer: the next answer of any kind confirms them.
Json SavePreferences(const Request& request) {
  if (LeaveToOtherDevice(request)) return nullptr;
  CheckSize(request);
  if (request.data.contains("promises")) NoteSettled(request, request.data["promises"]);
  Store(request);
  NotePreferences(request, request.Player(), request.session.phone);
  ++request.session.preferencesVersion;
  if (request.data.contains("max_score")) {
    RecordScore(request);
    TellRanking(request);
  }
  return nullptr;
}

// A guest's is taken in whole, the player's own as far as it still counts. The phone has yet to read the
// record: until it has stored something itself, it may hand this in again.
Json JoinKeptPreferences(const Request& request) {
  const std::string own = request.Db().Row("SELECT uid FROM players WHERE id = ?", request.Player())["uid"];
  if (request.Text("uid") != own) return JoinPreferencesLate(request);
  const Json known = StoredPreferences(request, request.Player());
  Json kept = request.Inside("preferences").data, joined = Json::object();
  if (!FitsRecord(kept)) throw Refusal("Record_Long");
  if (kept.contains("promises")) DropPromises(request, kept["promises"], kSettled);
  for (const auto& [name, rule] : ReturnedPreferences()) {
    const std::string key(name);
    const bool isOver = rule.day && known.value(rule.day, Json()) != request.data.value(rule.day, Json());
    if (!kept.contains(key) || isOver) continue;
    const Json value = known.contains(key) ? JoinValue(rule, known[key], nullptr, kept[key]) : kept[key];
    if (value != known.value(key, Json())) joined[key] = value;
  }
  if (joined.empty()) return nullptr;
  if (joined.contains("daily_challenge"))
    joined["daily_challenge_cups"] = static_cast<int64_t>(PreferenceNumber(request, "daily_challenge_cups")) +
                                     CountTaken(joined["daily_challenge"]) -
                                     CountTaken(known.value("daily_challenge", Json()));
  const Request changes{request.game, request.session, request.notices, joined};
  CheckSize(changes);
  Store(changes);
  // The other phone doesn't know of it, and this one may not hear the answer.
  NotePreferences(request, request.Player(), "none");
  RecordScore(request);
  return nullptr;
}

// Players read their own record only.
Json GetPreferences(const Request& request) {
  std::string own = request.Db().Row("SELECT uid FROM players WHERE id = ?", request.Player())["uid"];
  std::string wanted = request.Text("uid");
  if (!wanted.empty() && wanted != own) throw Refusal("Record_Other");
  return {{"preferences", Preferences(request)}};
}

// Counters of one day start anew at midnight, others never.
namespace {
int64_t DayOf(const Request& request) {
  return request.Text("type") == "daily" ? request.Today() : 0;
}
}  // namespace

Json GetCounter(const Request& request) {
  std::string name = request.Text("name");
  if (auto cards = CountCards(request, name)) return {{"name", name}, {"cnt", *cards}};
  Json counter = request.Db().Row("SELECT cnt FROM counters WHERE player = ? AND name = ? AND day = ?",
                                  request.Player(), name, DayOf(request));
  return {{"name", name}, {"cnt", counter.is_null() ? Json(0) : counter["cnt"]}};
}

Json AddCounter(const Request& request) {
  const int64_t count = request.Whole("cnt", 1);
  if (count < 0) throw Refusal("Counter_Grows");
  const std::string name = request.Line("name");
  request.Db().Run("DELETE FROM counters WHERE player = ? AND day BETWEEN 1 AND ?", request.Player(),
                   request.Today() - 1);
  request.Db().Run(
      "INSERT INTO counters VALUES (?, ?, ?, ?) ON CONFLICT DO UPDATE SET cnt = min(cnt + excluded.cnt, "
      "1000000000)",
      request.Player(), name, DayOf(request), count);
  const Json kept =
      request.Db().Row("SELECT sum(1 + length(CAST(name AS BLOB)) / 80) AS n FROM counters WHERE player = ?",
                       request.Player());
  CheckRoom(kept["n"], Most::counted);
  return nullptr;
}

}  // namespace velomir::server
