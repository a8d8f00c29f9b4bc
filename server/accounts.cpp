#include "server/handlers.h"
#include "server/info.h"
#include "server/joining.h"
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

// Nobody has so many new phones, but a program could let guests earn for one account.
void CheckGuestsOfToday(const Request& request, int64_t account) {
  constexpr int64_t kMost = 3;
  Json today = request.Db().Row("SELECT count(*) AS n FROM players WHERE joined = ? AND joined_time >= ?",
                                account, request.game.clock.StartOf(request.Today()));
  if (today["n"] >= kMost) throw Refusal("SignIn_Phones", {request.UntilNextDay()});
}

}  // namespace

// Answers with the player to whom the identity belongs. When that is another one, the player is asked first
// whether both games become one. Then the device has to log in again: nothing that it still knows of the
// guest may reach the account's record.
Json SignIn(const Request& request) {
  std::string type = request.Text("type");
  if (type != "facebook" && type != "google") throw Refusal("SignIn_Unknown");
  std::string identity = type + ":" + request.Text("id");
  if (!IsProved(request, identity)) throw Refusal("SignIn_Unproved");

  Json account = request.Db().Row(
      "SELECT id, uid FROM players WHERE id = ifnull((SELECT player FROM identities WHERE identity = ?), ?)",
      identity, request.Player());
  if (account["id"] == request.Player()) {
    request.Db().Run("INSERT OR IGNORE INTO identities VALUES (?, ?)", identity, request.Player());
    RecordScore(request);  // others may see it now
    return {{"uid", account["uid"]}, {"signed_in", CountServices(request)}};
  }
  CheckGuestsOfToday(request, account["id"]);
  if (!request.Flag("join")) return {{"asks", true}};
  Join(request, account["id"]);
  request.session = {};
  return {{"uid", account["uid"]}};
}

}  // namespace velomir::server
