#include "server/balances.h"
#include "server/handlers.h"
#include "server/text.h"

// Players begin as guests of their device. With an account of another service they find their things again on
// another one.

namespace velomir::server {
namespace {

// The service has to say who somebody is. Here the played phone does, with a key that it shares with us; for
// real players this asks the service itself.
bool IsProved(const Request& request, const std::string& identity) {
  return IsSigned(request.game.signInKey, identity, request.Text("token"));
}

void MoveBalance(const Request& request, Currency currency, int64_t account) {
  int64_t amount = Balance(request, currency);
  if (amount == 0) return;
  Book(request, {currency, -amount, "signed in"});
  Book(request, {.currency = currency, .change = amount, .source = "signed in", .player = account});
  Json news = BalanceUpdate(request, currency, account);
  request.TellOther(account, news["type"].get_ref<const std::string&>().c_str(), news["data"]);
}

// The record of whoever has played on more days goes on.
void ChooseRecord(const Request& request, int64_t account) {
  constexpr const char* days = "SELECT login_days AS days FROM players WHERE id = ?";
  int64_t guest = request.Player();
  if (request.Db().Row(days, guest)["days"] <= request.Db().Row(days, account)["days"]) return;
  request.Db().Run("DELETE FROM preferences WHERE player = ?", account);
  request.Db().Run("UPDATE preferences SET player = ? WHERE player = ?", account, guest);
  request.Db().Run(
      "UPDATE players SET (login_days, login_day) = (SELECT login_days, login_day FROM players WHERE id = "
      "?), "
      "device = ? WHERE id = ?",
      guest, request.session.device, account);
}

// Nobody has so many new phones, but a program could let guests earn for one account.
void CheckGuestsOfToday(const Request& request, int64_t account) {
  constexpr int64_t most = 3;
  Json today = request.Db().Row("SELECT count(*) AS n FROM players WHERE joined = ? AND seen >= ?", account,
                                request.Today() * daySeconds);
  if (today["n"] >= most)
    throw Refusal("You have signed in on several new phones today. Please try again tomorrow.");
}

// Everything that the asking guest has earned goes over to the account, and so does their login. What the
// guest's device sends again was answered before, and gets the same answer.
void Join(const Request& request, int64_t account) {
  int64_t guest = request.Player();
  for (Currency currency : {Currency::credit, Currency::usd, Currency::pp})
    MoveBalance(request, currency, account);
  ChooseRecord(request, account);
  for (const char* move : {
           "UPDATE OR IGNORE operations SET player = ?1 WHERE player = ?2",
           // Bought skins are known by their bookings; their price is part of the balance that moved.
           "INSERT INTO bookings (player, time, day, currency, change, balance, source) "
           "SELECT ?1, time, day, currency, 0, balance, source FROM bookings "
           "WHERE player = ?2 AND source LIKE 'skin %'",
           "UPDATE orders SET player = ?1 WHERE player = ?2",
           "UPDATE tickets SET player = ?1 WHERE player = ?2",
           "UPDATE prizes SET player = ?1 WHERE player = ?2",
           "UPDATE purchases SET player = ?1 WHERE player = ?2",
           "UPDATE videos SET player = ?1 WHERE player = ?2",
           "INSERT INTO days SELECT ?1, day, videos, spent, seconds, operations FROM days WHERE player = ?2 "
           "ON CONFLICT DO UPDATE SET videos = videos + excluded.videos, spent = spent + excluded.spent, "
           "seconds = seconds + excluded.seconds",
           "DELETE FROM days WHERE player = ?2",
           "UPDATE OR IGNORE scores SET player = ?1 WHERE player = ?2",
           "UPDATE players SET invited_by = ?1 WHERE invited_by = ?2 AND id <> ?1",
           "UPDATE players SET birth = (SELECT birth FROM players WHERE id = ?2) WHERE id = ?1 AND birth = "
           "''",
           "UPDATE players SET joined = ?1 WHERE id = ?2",
       })
    request.Db().Run(move, account, guest);
  // The days left of a subscription are added up.
  request.Db().Run(
      "INSERT INTO items SELECT ?1, id, count, expire_time FROM items WHERE player = ?2 "
      "ON CONFLICT DO UPDATE SET count = count + excluded.count, "
      "expire_time = max(expire_time, ?3) + max(excluded.expire_time - ?3, 0)",
      account, guest, request.Now());
  request.Db().Run("DELETE FROM items WHERE player = ?", guest);
  request.Db().Run("DELETE FROM scores WHERE player = ?", guest);
  request.game.tops.clear();
}

}  // namespace

// Answers with the player to whom the identity belongs. When that is another one, the device has to log in
// again: nothing that it still knows of the guest may reach the account's record.
Json SignIn(const Request& request) {
  std::string type = request.Text("type");
  if (type != "facebook" && type != "google") throw Refusal("This kind of sign-in is not known here.");
  std::string identity = type + ":" + request.Text("id");
  if (!IsProved(request, identity)) throw Refusal("Your sign-in could not be confirmed. Please try again.");

  Json own = request.Db().Row("SELECT id, uid, identity FROM players WHERE id = ?", request.Player());
  if (own["identity"] == identity) return {{"uid", own["uid"]}};
  if (!own["identity"].is_null()) throw Refusal("You are signed in with another account already.");

  Json account = request.Db().Row("SELECT id, uid FROM players WHERE identity = ?", identity);
  if (account.is_null()) {
    request.Db().Run("UPDATE players SET identity = ? WHERE id = ?", identity, request.Player());
    return {{"uid", own["uid"]}};
  }
  CheckGuestsOfToday(request, account["id"]);
  Join(request, account["id"]);
  request.TellOther(request.Player(), "S2C_unlogined", nullptr);
  request.session = {};
  return {{"uid", account["uid"]}};
}

}  // namespace velomir::server
