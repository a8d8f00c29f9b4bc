#include "server/joining.h"

#include <set>

#include "server/balances.h"
#include "server/handlers.h"
#include "server/invitation.h"

namespace velomir::server {
namespace {

// Worked from the first to the last: bookings need the balances of before, and players their days and orders.
const TableJoining kTables[] = {
    {"bookings",
     {// Nobody knows any more for which dates these were, so they leave the account's own dates open.
      "UPDATE bookings SET source = 'joined challenge' WHERE player = ?2 "
      "AND source IN ('challenge', 'past challenge')",
      "UPDATE bookings SET player = ?1, balance = balance + (SELECT CASE currency WHEN 'credit' THEN credit "
      "WHEN 'usd' THEN usd ELSE pp END FROM players WHERE id = ?1) WHERE player = ?2"}},
    {"players",
     {// A friend for whom somebody else was paid stays theirs.
      "UPDATE players SET joined = ?1, joined_time = ?3, credit = 0, usd = 0, pp = 0, invited_by = iif("
      "  befriended > 0 AND invited_by != (SELECT invited_by FROM players WHERE id = ?1), invited_by, NULL) "
      "WHERE id = ?2",
      // Whoever was part of the guest's own account.
      "UPDATE players SET joined = ?1 WHERE joined = ?2",
      // Who had come through the guest and is the player themselves.
      "UPDATE players SET invited_by = NULL WHERE invited_by = ?1 AND joined = ?1"}},
    {"identities", {"UPDATE identities SET player = ?1 WHERE player = ?2"}},
    {"preferences", {}},  // see JoinPreferencesLate
    // What the guest's device sends again was answered before, and gets the same answer. There can be tens of
    // thousands, so they stay the guest's: see FindOperation.
    {"operations", {}},
    {"credit_operations", {}},
    {"events", {"UPDATE events SET player = ?1 WHERE player = ?2"}},
    {"counters",
     {"INSERT INTO counters (player, name, day, cnt) SELECT ?1, name, day, cnt FROM counters "
      "WHERE player = ?2 ON CONFLICT DO UPDATE SET cnt = cnt + excluded.cnt",
      "DELETE FROM counters WHERE player = ?2"}},
    // Where both have had cash cards, each with videos and active days of their own, these open the way to no
    // further ones: those of whoever has come less far are used up.
    {"orders",
     {"UPDATE orders SET is_double = 1 WHERE id = (SELECT id FROM (SELECT id, max(needed_videos) AS videos "
      "FROM valid_orders WHERE player IN (?1, ?2) AND kind = 'PP' AND is_double = 0 "
      "GROUP BY player) ORDER BY videos DESC LIMIT 1 OFFSET 1)",
      "UPDATE orders SET player = ?1 WHERE player = ?2"}},
    {"tickets", {"UPDATE tickets SET player = ?1 WHERE player = ?2"}},
    {"prizes", {"UPDATE prizes SET player = ?1 WHERE player = ?2"}},
    {"scores",
     {"INSERT INTO scores (season, player, score, time) SELECT season, ?1, score, time FROM scores "
      "WHERE player = ?2 ON CONFLICT DO UPDATE SET score = excluded.score, time = excluded.time "
      "WHERE excluded.score > score",
      "DELETE FROM scores WHERE player = ?2"}},
    {"purchases", {"UPDATE purchases SET player = ?1 WHERE player = ?2"}},
    // The days left of a subscription are added up.
    {"items",
     {"INSERT INTO items (player, id, count, expire_time) SELECT ?1, id, count, expire_time FROM items "
      "WHERE player = ?2 ON CONFLICT DO UPDATE SET count = count + excluded.count, "
      "expire_time = max(expire_time, ?3) + max(excluded.expire_time - ?3, 0)",
      "DELETE FROM items WHERE player = ?2"}},
    {"reminders",
     {"UPDATE OR IGNORE reminders SET player = ?1 WHERE player = ?2",
      "DELETE FROM reminders WHERE player = ?2"}},
    {"statistics",
     {"INSERT INTO statistics (player, name, value) SELECT ?1, name, value FROM statistics "
      "WHERE player = ?2 ON CONFLICT DO UPDATE SET value = value + excluded.value "
      "WHERE name LIKE 'event %' OR name LIKE 'advert %'",
      "DELETE FROM statistics WHERE player = ?2"}},
    // The days count them; these only tell what they have brought for Google Play.
    {"videos", {"UPDATE videos SET player = ?1 WHERE player = ?2 AND cents != 0"}},
    {"days",
     {"INSERT INTO days (player, day, videos, spent, operations, needed) SELECT ?1, day, videos, "
      "spent, operations, needed FROM days WHERE player = ?2 ON CONFLICT DO UPDATE SET "
      "needed = ifnull(min(needed, excluded.needed), ifnull(needed, excluded.needed)), "
      "videos = videos + excluded.videos, spent = spent + excluded.spent, "
      "operations = operations + excluded.operations",
      "DELETE FROM days WHERE player = ?2"}},
};

// Whoever has invited both isn't paid twice. For those who have invited one, see JoinInvitations.
const ColumnJoining kColumns[] = {
    {"id"},
    {"uid"},
    {"secret"},
    {"invite_code"},
    {"joined"},
    {"joined_time"},
    {"installation"},
    {"firebase_token"},
    {"device"},
    {"preferences_version"},
    {"reg_time", "min(account.reg_time, guest.reg_time)"},
    {"login_cnt", "account.login_cnt + guest.login_cnt"},
    {"login_days", "account.login_days + guest.login_days"},
    {"login_day", "max(account.login_day, guest.login_day)"},
    {"seen", "max(account.seen, guest.seen)"},
    {"started", "max(account.started, guest.started)"},
    {"personal_time", "max(account.personal_time, guest.personal_time)"},
    {"videos"},  // triggers count them
    {"active_days"},
    {"online", "account.online + guest.online"},
    {"trial_got", "max(account.trial_got, guest.trial_got)"},
    {"credit", "account.credit + guest.credit"},
    {"usd", "account.usd + guest.usd"},
    {"pp", "account.pp + guest.pp"},
    {"earned", "account.earned + guest.earned"},
    {"invited_by"},
    {"invited_time"},
    // The friend's share is for what was earned on their invitation.
    {"invited_earned",
     "account.invited_earned + iif(guest.invited_by = account.invited_by, guest.invited_earned, "
     "guest.earned)"},
    {"commission", "account.commission + iif(guest.invited_by = account.invited_by, guest.commission, 0)"},
    {"befriended",
     "iif(guest.invited_by = account.invited_by, max(account.befriended, guest.befriended), "
     "account.befriended)"},
    {"friend_since",
     "iif(guest.invited_by = account.invited_by, max(account.friend_since, guest.friend_since), "
     "account.friend_since)"},
    {"mobile", "ifnull(nullif(account.mobile, ''), guest.mobile)"},
    {"sex", "ifnull(nullif(account.sex, ''), guest.sex)"},
    {"nick", "ifnull(nullif(account.nick, ''), guest.nick)"},
    {"redeem_email", "ifnull(nullif(account.redeem_email, ''), guest.redeem_email)"},
    {"email", "ifnull(nullif(account.email, ''), guest.email)"},
    {"icon", "ifnull(nullif(account.icon, ''), guest.icon)"},
    {"birth", "ifnull(nullif(account.birth, ''), guest.birth)"},
    {"order_news", "account.order_news + guest.order_news + 1"},
    // Each has been active with videos of their own.
    {"shared_days",
     "account.shared_days + guest.shared_days + (SELECT count(*) FROM days AS one JOIN days AS other "
     "USING (day) WHERE one.player = account.id AND other.player = guest.id "
     "AND one.videos >= ifnull(one.needed, ?4) AND other.videos >= ifnull(other.needed, ?4))"},
};

std::string MakeColumnUpdate() {
  std::string names, values;
  for (const auto& [column, value] : kColumns) {
    if (!value) continue;
    names += (names.empty() ? "" : ", ") + std::string(column);
    values += (values.empty() ? "" : ", ") + std::string(value);
  }
  return "UPDATE players SET (" + names + ") = (SELECT " + values +
         " FROM players AS account JOIN players AS guest WHERE account.id = ?1 AND guest.id = ?2) "
         "WHERE id = ?1";
}

void JoinColumns(const Request& request, int64_t account) {
  static const std::string update = MakeColumnUpdate();
  request.Db().Run(update.c_str(), account, request.Player(), request.Now(),
                   request.Rules().Constant("videosOfActiveDay"));
}

// Whoever was asked and hasn't agreed has said no, and that holds for both.
void StateConsent(Json& record) {
  const auto isTrue = [&](const char* name) { return record.value(name, Json()) == true; };
  const bool isAgreed = isTrue("isAgreePrivacy");
  record.erase("isAgreePrivacy");
  if (isAgreed || isTrue("isPopPrivacy")) record["isAgreePrivacy"] = isAgreed;
}

void StorePreferences(const Request& request, int64_t player, const Json& record) {
  request.Db().Run("DELETE FROM preferences WHERE player = ?", player);
  for (const auto& [name, value] : record.items())
    request.Db().Run("INSERT INTO preferences VALUES (?, ?, ?)", player, name, value.dump());
}

// The value with what `now` has and `before` hasn't: sums grow by the difference.
Json Grown(Json value, const Json& before, const Json& now) {
  if (value.is_number_integer() && before.is_number_integer() && now.is_number_integer())
    return value.get<int64_t>() + now.get<int64_t>() - before.get<int64_t>();
  if (value.is_number() && before.is_number() && now.is_number())
    return value.get<double>() + now.get<double>() - before.get<double>();
  if (value.is_array() && before.is_array() && now.is_array()) {
    const std::set<Json> known(before.begin(), before.end());
    for (const Json& one : now)
      if (!known.contains(one)) value.push_back(one);
    return value;
  }
  if (!value.is_object() || !before.is_object() || !now.is_object()) return now;
  for (const auto& [key, one] : now.items()) {
    const auto old = before.find(key);
    if (old != before.end() && one == *old) continue;
    const auto own = value.find(key);
    const bool isNew = old == before.end() || old->is_null() || own == value.end();
    value[key] = isNew ? one : Grown(std::move(*own), *old, one);
  }
  return value;
}

// What stood in `before` and no longer does, such as a promise that was paid.
void DropLost(Json& list, const Json& before, const Json& now) {
  if (!list.is_array() || !before.is_array() || !now.is_array()) return;
  std::set<Json> lost(before.begin(), before.end());
  for (const Json& one : now) lost.erase(one);
  std::erase_if(list.get_ref<Json::array_t&>(), [&](const Json& one) { return lost.contains(one); });
}

// What the guest's record brings into the account's, which has it already as it was `before`. The account's
// phones read the new record before they go on.
void JoinPreferences(const Request& request, int64_t account, int64_t guest, Json before, Json guests) {
  Json accounts = StoredPreferences(request, account);
  for (Json* record : {&accounts, &before, &guests}) StateConsent(*record);
  if (guests == before) return;
  // Above 0 when the account's is later.
  std::map<std::string_view, int64_t> leads;
  leads[kServersDay] = request.Db().Row(
      "SELECT account.login_day - guest.login_day AS lead FROM players AS account, players AS guest "
      "WHERE account.id = ? AND guest.id = ?",
      account, guest)["lead"];
  const Json date = accounts.value(kDate, Json()), guestsDate = guests.value(kDate, Json());
  leads[kDate] = (date > guestsDate) - (date < guestsDate);
  for (const auto& [name, rule] : PreferenceJoinings()) {
    const std::string key(name);
    if (const int64_t lead = rule.day ? leads[rule.day] : 0) (lead > 0 ? guests : accounts).erase(key);
    const Json old = before.value(key, Json());
    if (!guests.contains(key) || guests[key] == old) continue;
    accounts[key] = accounts.contains(key) ? JoinValue(rule, accounts[key], old, guests[key]) : guests[key];
  }
  // A newer game may have stored more.
  for (const auto& [name, value] : guests.items())
    if (!PreferenceJoinings().contains(name)) accounts.emplace(name, value);
  if (!FitsRecord(accounts)) return;  // the account keeps its own
  StorePreferences(request, account, accounts);
  NotePreferences(request, account, request.session.phone);
}

}  // namespace

Json JoinValue(const PreferenceJoining& rule, Json own, const Json& before, const Json& now) try {
  DropLost(own, before, now);
  Json joined = rule.join(own, now);
  if (before.is_null()) return joined;
  joined = Grown(own, rule.join(own, before), joined);
  return joined.is_object() ? rule.join(joined, Json::object()) : joined;  // rates follow from their sums
} catch (const Json::exception&) {
  return own;  // no game writes such values, and nobody may be locked out by them
}

std::span<const TableJoining> TableJoinings() {
  return kTables;
}
std::span<const ColumnJoining> PlayerColumns() {
  return kColumns;
}

void Join(const Request& request, int64_t account) {
  JoinPreferences(request, account, request.Player(), Json::object(),
                  StoredPreferences(request, request.Player()));
  JoinInvitations(request, account);  // it books what friends are owed, maybe to the guest
  for (const TableJoining& table : kTables) {
    if (table.table == std::string_view("players")) JoinColumns(request, account);
    for (const char* statement : table.statements)
      request.Db().Run(statement, account, request.Player(), request.Now());
  }
  request.game.tops.clear();
  // Both together may have watched on enough days, and the friend reads who they are now.
  Session session{.player = account};
  PayInviter({request.game, session, request.notices, request.data});
  for (const Currency currency : {Currency::credit, Currency::usd, Currency::pp}) {
    const Json news = BalanceUpdate(request, currency, account);
    request.TellOther(account, news["type"].get_ref<const std::string&>().c_str(), news["data"]);
  }
  request.TellOther(request.Player(), "S2C_unlogined", nullptr);
}

// What a guest's device has changed after the server had made them part of the account, and before it heard
// of that.
Json JoinPreferencesLate(const Request& request) {
  const Json guest = request.Db().Row("SELECT id FROM players WHERE uid = ? AND joined = ?",
                                      request.Text("uid"), request.Player());
  if (guest.is_null()) return nullptr;
  const Json before = StoredPreferences(request, guest["id"]);
  Json now = before;
  now.update(request.Inside("preferences").data);
  if (!FitsRecord(now)) return nullptr;
  JoinPreferences(request, request.Player(), guest["id"], before, now);
  StorePreferences(request, guest["id"], now);
  RecordScore(request);
  return nullptr;
}

}  // namespace velomir::server
