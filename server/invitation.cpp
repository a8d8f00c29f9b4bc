#include "server/invitation.h"

#include "server/balances.h"
#include "server/events.h"
#include "server/gifts.h"
#include "server/handlers.h"
#include "server/info.h"
#include "server/news.h"
#include "server/videos.h"

// Friends join with a player's code and get a reward. The player gets theirs when the friend has watched
// videos on some days, and a share of what the friend earns with videos.

namespace velomir::server {
namespace {

// As the person is known now.
void AddPortrait(const Request& request, Json& one) {
  const int64_t person = one["person"];
  one["nick"] = DisplayName(request, person);
  one["icon"] = PublicIcon(request, person);
}

// Friends with the credits that they have earned for the player, and those not yet paid. Of those who only
// entered the code the latest: anybody can invent more. One who has become part of an account is that
// `person`.
Json Friends(const Request& request) {
  return request.Db().Rows(
      "SELECT friend.id, friend.uid, friend.befriended, friend.commission, person.id AS person, "
      "  person.login_day, iif(person.birth >= ?1, person.invented_name, person.name) AS nick, "
      "  iif(person.birth >= ?1, '', person.icon) AS icon, "
      "  max((friend.earned - friend.invited_earned) / 100 - friend.commission, 0) AS pending, "
      "  iif(friend.befriended, ?2, "
      "    (SELECT count(*) FROM days WHERE player = friend.id AND videos > 0)) AS days "
      "FROM players AS friend JOIN players AS person ON person.id = ifnull(friend.joined, friend.id) "
      "WHERE friend.id IN "
      "  (SELECT id FROM players WHERE invited_by = ?3 AND friend_since > 0 UNION ALL SELECT * FROM "
      "    (SELECT id FROM players WHERE invited_by = ?3 AND friend_since = 0 ORDER BY id DESC LIMIT ?4)) "
      "ORDER BY friend.invited_time, friend.id",
      MonthOfMinors(request), kDaysOfFriend, request.Player(), Most::idleFriends);
}

int64_t Sum(const Json& friends, const char* name) {
  int64_t sum = 0;
  for (const Json& one : friends) sum += one[name].get<int64_t>();
  return sum;
}

bool IsAsleep(const Request& request, const Json& one) {
  constexpr int64_t kDays = 3;
  return one["login_day"] <= request.Today() - kDays;
}

// Nobody has so many friends.
void CheckFriendsOfToday(const Request& request, int64_t player) {
  constexpr int64_t kMost = 20;
  Json today =
      request.Db().Row("SELECT count(*) AS n FROM players WHERE invited_by = ? AND friend_since >= ?", player,
                       request.game.clock.StartOf(request.Today()));
  if (today["n"] >= kMost) throw Refusal("Code_Friend_Busy", {request.UntilNextDay()});
}

// Whether one of them has come through the other, by an invitation or a friend's.
bool HasInvited(const Request& request, int64_t player, int64_t other) {
  constexpr int64_t kFurthest = 1000;
  return !request.Db()
              .Row(
                  "WITH RECURSIVE inviters (id) AS (SELECT ?1 UNION "
                  "  SELECT ifnull(joined, invited_by) AS next FROM players JOIN inviters USING (id) "
                  "  WHERE next IS NOT NULL LIMIT ?2) "
                  "SELECT id FROM inviters WHERE id = ?3",
                  other, kFurthest, player)
              .is_null();
}

void PayFriend(const Request& request, int64_t player, int64_t credit, const char* source) {
  Book(request, {.currency = Currency::credit, .change = credit, .source = source, .player = player});
  request.TellOther(player, "S2C_update_credit", BalanceUpdate(request, Currency::credit, player)["data"]);
}

// Their open screens follow what their friends do. Whoever is away asks when they come back.
void TellFriends(const Request& request, int64_t player) {
  constexpr int64_t kLongestPause = 30;  // between heartbeats
  const Json inviter = request.Db().Row("SELECT seen FROM players WHERE id = ?", player);
  if (inviter["seen"] < request.Now() - kLongestPause) return;
  Session session{.player = player};
  const Request theirs{request.game, session, request.notices, request.data};
  request.TellOther(player, "S2C_info", InfoSections(theirs, {"invite", "invite_wakeup", "rank_commision"}));
}

}  // namespace

bool HasEnteredCode(const Request& request) {
  return !request.Db()
              .Row(
                  "SELECT id FROM players WHERE id = ? AND (invited_by IS NOT NULL OR id IN (SELECT player "
                  "FROM "
                  "bookings WHERE player = players.id AND source = 'invited by a friend'))",
                  request.Player())
              .is_null();
}

int64_t CountFriends(const Request& request) {
  return request.Db().Row(
      "SELECT count(*) AS n FROM players WHERE invited_by = ? AND friend_since > 0 AND befriended > 0",
      request.Player())["n"];
}

// Several friends on one device count as one, and none on the inviter's own.
void PayInviter(const Request& request) {
  const Json found = request.Db().Row(
      "SELECT (SELECT ifnull(joined, id) FROM players WHERE id = friend.invited_by) AS inviter, "
      "(SELECT count(*) FROM days WHERE player = ?1 AND videos > 0) AS days, "
      "NOT EXISTS (SELECT 1 FROM players WHERE installation = friend.installation AND installation != '' "
      "  AND (id = friend.invited_by "
      "    OR (invited_by = friend.invited_by AND friend_since > 0 AND befriended > 0))) AS counts "
      "FROM players AS friend WHERE id = ?1 AND invited_by IS NOT NULL AND befriended = 0",
      request.Player());
  if (found.is_null()) return;
  const int64_t inviter = found["inviter"];
  if (found["days"] > 0)
    request.Db().Run("UPDATE players SET friend_since = ?, invited_by = ? WHERE id = ? AND friend_since = 0",
                     request.Now(), inviter, request.Player());
  if (found["days"] >= kDaysOfFriend && found["counts"] == 1 &&
      !HasInvited(request, request.Player(), inviter)) {
    request.Db().Run("UPDATE players SET befriended = ? WHERE id = ?", request.Now(), request.Player());
    PayFriend(request, inviter, request.game.conf["invite"]["credit"], "invited a friend");
  }
  TellFriends(request, inviter);
}

namespace {

// Pays what the player has earned for their inviter.
void SettleCommission(const Request& request, int64_t player) {
  const Json owed = request.Db().Row(
      "SELECT invited_by, (earned - invited_earned) / 100 - commission AS credit FROM players WHERE id = "
      "?",
      player);
  if (owed["credit"] <= 0) return;
  request.Db().Run("UPDATE players SET commission = commission + ? WHERE id = ?",
                   owed["credit"].get<int64_t>(), player);
  PayFriend(request, owed["invited_by"], owed["credit"], "commission");
}

// What each has brought, and what that makes in all.
void TellCommissions(const Request& request) {
  request.TellAfter("S2C_info", InfoSections(request, {"invite_wakeup", "rank_commision"}));
}

}  // namespace

void JoinInvitations(const Request& request, int64_t account) {
  const int64_t guest = request.Player();
  // Nobody has come through those whom they have invited themselves.
  for (const int64_t player : {account, guest}) {
    const Json inviter =
        request.Db().Row("SELECT invited_by FROM players WHERE id = ?", player)["invited_by"];
    if (inviter.is_null() || !(HasInvited(request, account, inviter) || HasInvited(request, guest, inviter)))
      continue;
    SettleCommission(request, player);
    request.Db().Run("UPDATE players SET invited_by = NULL WHERE id = ?", player);
  }
  // The account gets the first invitation, and the guest's record keeps the other.
  request.Db().Run(
      "UPDATE players SET invited_by = other.invited_by, invited_time = other.invited_time, "
      "  invited_earned = players.earned - other.earned + other.invited_earned, "
      "  commission = other.commission, befriended = other.befriended, friend_since = other.friend_since "
      "FROM players AS other, players AS account, players AS guest "
      "WHERE account.id = ?1 AND guest.id = ?2 AND guest.invited_by IS NOT NULL "
      "  AND (account.invited_by IS NULL OR guest.invited_time < account.invited_time) "
      "  AND players.id IN (?1, ?2) AND other.id = ?1 + ?2 - players.id",
      account, guest);
  const Json other = request.Db().Row(
      "SELECT id FROM players WHERE id = ? AND invited_by != (SELECT invited_by FROM players WHERE id = ?)",
      guest, account);
  if (!other.is_null()) SettleCommission(request, guest);
  // Whoever isn't among them follows with their first video: see PayInviter.
  for (const Json& one : Friends(request))
    request.Db().Run("UPDATE players SET invited_by = ? WHERE id = ?", account, one["id"].get<int64_t>());
}

Json InviteState(const Request& request) {
  Json friends = Friends(request), uids = Json::array(), history = Json::array();
  for (const Json& one : friends) {
    uids.push_back(one["uid"]);
    if (one["befriended"] > 0) history.push_back({{"time", one["befriended"]}, {"uid", one["uid"]}});
  }
  Json state = request.Db().Row(
      "SELECT (SELECT invite_code FROM players WHERE id = ?1) AS code, ifnull(sum(change), 0) AS credit "
      "FROM bookings WHERE player = ?1 AND source = 'invited a friend'",
      request.Player());
  state.update({{"count", friends.size()}, {"friends", uids}, {"history", history}});
  return state;
}

Json WakeUpState(const Request& request) {
  Json friends = Friends(request);
  const int64_t active =
      std::ranges::count_if(friends, [&](const Json& one) { return !IsAsleep(request, one); });
  Json summary = {{"count", friends.size()},
                  {"active", active},
                  {"credit", Sum(friends, "commission")},
                  {"total", Sum(friends, "commission") + Sum(friends, "pending")},
                  {"pending", Sum(friends, "pending")}};
  return {{"can_wakeup", CountEvents(request.AtPresent(), "wake up").today == 0}, {"summary", summary}};
}

Json Commissions(const Request& request) {
  Json list = Json::array();
  for (const Json& one : Friends(request))
    list.push_back({{"uid", one["uid"]},
                    {"nick", one["nick"]},
                    {"icon", one["icon"]},
                    {"days", std::min(one["days"].get<int>(), kDaysOfFriend)},
                    {"commission", one["commission"]},
                    {"pending_commission", {{"credit", one["pending"]}}}});
  return list;
}

// The code, or the link that ends with it.
Json EnterInviteCode(const Request& request) {
  Json friendRow = request.Db().Row(
      "SELECT ifnull(joined, id) AS id FROM players WHERE invite_code = substr(lower(trim(?)), -8)",
      request.Text("code"));
  if (friendRow.is_null()) throw Refusal("Code_Unknown");
  int64_t friendId = friendRow["id"];
  if (friendId == request.Player()) throw Refusal("Code_Own");
  if (HasEnteredCode(request)) throw Refusal("Code_Entered");
  if (HasInvited(request, request.Player(), friendId)) throw Refusal("Code_Of_Invited");
  CheckFriendsOfToday(request, friendId);
  const Json& invite = request.game.conf["invite"];
  Book(request, {Currency::credit, invite["invited_credit"], "invited by a friend"});
  request.Db().Run(
      "UPDATE players SET invited_by = ?, invited_time = ?, invited_earned = earned WHERE id = ?", friendId,
      request.Now(), request.Player());
  // The client counts up to the balance that it knows when the answer arrives.
  request.notices.before.push_back(BalanceUpdate(request, Currency::credit, request.Player()));
  PayInviter(request);
  return {{"invited", 1}, {"credit", invite["invited_credit"]}};
}

// Friends who have stayed away read it when they come back.
Json WakeUp(const Request& request) {
  if (CountEvents(request, "wake up").today > 0) throw Refusal("Friends_Woken");
  AddEvent(request, "wake up");
  const std::string sentence =
      request.Rules().Write("Friend_Missed_You", {DisplayName(request, request.Player())});
  for (const Json& one : Friends(request)) {
    if (IsAsleep(request, one))
      request.Db().Run("INSERT OR REPLACE INTO reminders VALUES (?, 'woken', 'Solitaire', ?, ?, 0, 0)",
                       one["person"].get<int64_t>(), sentence, request.Now());
  }
  TellCommissions(request);
  return Json::object();
}

void TellWakeUp(const Request& request) {
  const Json reminder = request.Db().Row(
      "DELETE FROM reminders WHERE player = ? AND type = 'woken' RETURNING content", request.Player());
  if (!reminder.is_null()) TellNews(request, reminder["content"], 1);
}

// Pays what the player was promised. Friends may have earned more meanwhile; that waits for the next time.
Json CollectCommission(const Request& request) {
  const Json friends = Friends(request);
  const int64_t pending = Sum(friends, "pending");
  if (pending == 0) throw Refusal("Friends_Nothing_New");
  const int64_t promised = request.Whole("credit");
  const int64_t paid = promised > 0 ? std::min(promised, pending) : pending;
  NeedVideo(request);
  int64_t left = paid;
  for (const Json& one : friends) {
    const int64_t share = std::min(one["pending"].get<int64_t>(), left);
    request.Db().Run("UPDATE players SET commission = commission + ? WHERE id = ?", share,
                     one["id"].get<int64_t>());
    left -= share;
  }
  Book(request, {Currency::credit, paid, "commission"});
  TellBalance(request, Currency::credit);
  TellCommissions(request);
  return Json::object();
}

// Players see only friends whom they have invited, once they count.
Json FriendsInfo(const Request& request) {
  Json result = Json::array();
  for (const Json& uid : request.List("uids")) {
    if (!uid.is_string()) continue;
    Json one = request.Db().Row(
        "SELECT uid, online AS valid_online_time, ifnull(joined, id) AS person, "
        "  (SELECT login_day FROM players AS now WHERE id = ifnull(players.joined, players.id)) AS login_day "
        "FROM players WHERE uid = ? AND invited_by = ? AND befriended > 0",
        uid.get_ref<const std::string&>(), request.Player());
    if (one.is_null()) continue;
    AddPortrait(request, one);
    one["asleep"] = IsAsleep(request, one);
    one.erase("person");
    one.erase("login_day");
    result.push_back(std::move(one));
  }
  return {{"status", "ok"}, {"result", result}};
}

}  // namespace velomir::server
