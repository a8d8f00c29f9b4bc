#include "server/joining.h"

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
      "WHEN 'usd' THEN usd ELSE pp END FROM players WHERE id = ?1) WHERE player = ?2",
      // What has been paid for time away since then was for the other's.
      "UPDATE bookings SET source = 'joined time away' WHERE player = ?1 AND source = 'time away' AND time > "
      "(SELECT CAST(value AS INTEGER) FROM preferences WHERE player = ?1 AND name = 'offline_timestamp')"}},
    {"players",
     {// A friend for whom somebody else was paid stays theirs.
      "UPDATE players SET joined = ?1, joined_time = ?3, credit = 0, usd = 0, pp = 0, invited_by = iif("
      "  befriended > 0 AND invited_by != (SELECT invited_by FROM players WHERE id = ?1), invited_by, NULL) "
      "WHERE id = ?2",
      "UPDATE players SET invited_by = ?1 WHERE invited_by = ?2"}},
    {"preferences", {"DELETE FROM preferences WHERE player = ?2"}},
    // What the guest's device sends again was answered before, and gets the same answer.
    {"operations",
     {"UPDATE OR IGNORE operations SET player = ?1 WHERE player = ?2",
      "DELETE FROM operations WHERE player = ?2"}},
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
    {"videos", {"UPDATE videos SET player = ?1 WHERE player = ?2"}},
    {"days",
     {"INSERT INTO days (player, day, videos, spent, seconds, operations, needed) SELECT ?1, day, videos, "
      "spent, "
      "seconds, operations, needed FROM days WHERE player = ?2 ON CONFLICT DO UPDATE SET "
      "needed = ifnull(min(needed, excluded.needed), ifnull(needed, excluded.needed)), "
      "videos = videos + excluded.videos, spent = spent + excluded.spent, "
      "seconds = seconds + excluded.seconds, operations = operations + excluded.operations",
      "DELETE FROM days WHERE player = ?2"}},
};

// Whoever has invited both isn't paid twice. For those who have invited one, see JoinInvitations.
const ColumnJoining kColumns[] = {
    {"id"},
    {"uid"},
    {"secret"},
    {"invite_code"},
    {"identity"},
    {"joined"},
    {"joined_time"},
    {"installation"},
    {"firebase_token"},
    {"device"},
    {"reg_time", "min(account.reg_time, guest.reg_time)"},
    {"login_cnt", "account.login_cnt + guest.login_cnt"},
    {"login_days", "account.login_days + guest.login_days"},
    {"login_day", "max(account.login_day, guest.login_day)"},
    {"login_day_before", "max(account.login_day_before, guest.login_day_before)"},
    {"seen", "max(account.seen, guest.seen)"},
    {"started", "max(account.started, guest.started)"},
    {"personal_time", "max(account.personal_time, guest.personal_time)"},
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
  JoinInvitations(request, account);
  request.Db().Run(update.c_str(), account, request.Player(), request.Now(),
                   request.Rules().Constant("videosOfActiveDay"));
}

Json ReadPreferences(const Request& request, int64_t player) {
  Json record = Json::object();
  for (const Json& row : request.Db().Rows("SELECT name, value FROM preferences WHERE player = ?", player))
    record[row["name"].get_ref<const std::string&>()] =
        Json::parse(row["value"].get_ref<const std::string&>());
  return record;
}

// The account's phones read the new record before they go on.
void JoinPreferences(const Request& request, int64_t account) {
  Json accounts = ReadPreferences(request, account), guests = ReadPreferences(request, request.Player());
  if (guests.empty()) return;
  const Json days = request.Db().Row(
      "SELECT account.login_day - guest.login_day AS lead FROM players AS account, players AS guest "
      "WHERE account.id = ? AND guest.id = ?",
      account, request.Player());
  for (const auto& [name, rule] : PreferenceJoinings()) {
    const std::string key(name);
    if (rule.isOfDay && days["lead"] != 0) (days["lead"] > 0 ? guests : accounts).erase(key);
    if (accounts.contains(key) && guests.contains(key)) {
      Json joined = rule.join(accounts[key], guests[key]);
      // Longer than any game makes it: the account keeps its own.
      if (joined.dump().size() <= kLongestPreferences) accounts[key] = std::move(joined);
    } else if (guests.contains(key))
      accounts[key] = guests[key];
  }
  request.Db().Run("DELETE FROM preferences WHERE player = ?", account);
  for (const auto& [name, value] : accounts.items())
    request.Db().Run("INSERT INTO preferences VALUES (?, ?, ?)", account, name, value.dump());
  request.Db().Run("UPDATE players SET device = ? WHERE id = ?", request.session.device, account);
}

}  // namespace

std::span<const TableJoining> TableJoinings() {
  return kTables;
}
std::span<const ColumnJoining> PlayerColumns() {
  return kColumns;
}

void Join(const Request& request, int64_t account) {
  JoinPreferences(request, account);
  for (const TableJoining& table : kTables) {
    if (table.table == std::string_view("players")) JoinColumns(request, account);
    for (const char* statement : table.statements)
      request.Db().Run(statement, account, request.Player(), request.Now());
  }
  request.game.tops.clear();
  for (const Currency currency : {Currency::credit, Currency::usd, Currency::pp}) {
    const Json news = BalanceUpdate(request, currency, account);
    request.TellOther(account, news["type"].get_ref<const std::string&>().c_str(), news["data"]);
  }
  request.TellOther(request.Player(), "S2C_unlogined", nullptr);
}

}  // namespace velomir::server
