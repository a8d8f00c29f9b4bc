#include <algorithm>

#include "server/check_in.h"
#include "server/gifts.h"
#include "server/handlers.h"
#include "server/info.h"
#include "server/invitation.h"
#include "server/newcomers.h"
#include "server/news.h"
#include "server/orders.h"
#include "server/text.h"
#include "server/updates.h"

namespace velomir::server {
namespace {

bool IsSecretShape(const std::string& text, size_t shortest) {
  return text.size() >= shortest && text.size() <= 64 &&
         std::all_of(text.begin(), text.end(), [](unsigned char sign) { return std::isalnum(sign); });
}

int64_t Register(const Request& request, const std::string& uid, const std::string& secret) {
  LetIn(request);
  request.Db().Run("INSERT INTO players (uid, secret, invite_code, reg_time) VALUES (?, ?, ?, ?)", uid,
                   Sha256(secret), RandomText(8), request.Now());
  return request.Db().LastId();
}

// A device proves its login with the secret of its first one. Names that this server doesn't know, after its
// database was removed, found the player anew, so that the device can go on with them.
int64_t Identify(const Request& request, std::string& newSecret) {
  Request names = request.Inside("crypt_info");
  std::string uid = names.Text("uid"), secret = names.Text("secret");
  Json player = request.Db().Row("SELECT id, secret FROM players WHERE uid = ?", uid);
  if (!player.is_null()) {
    if (player["secret"] != Sha256(secret)) throw Refusal("Login_Other_Phone");
    return player["id"];
  }
  if (IsSecretShape(uid, 12) && IsSecretShape(secret, 32)) return Register(request, uid, secret);
  newSecret = RandomText(40);
  return Register(request, RandomText(16), newSecret);
}

// Fills the session. The login of a guest who has signed in leads to their account.
void Begin(const Request& request, int64_t device) {
  int64_t player =
      request.Db().Row("SELECT ifnull(joined, id) AS id FROM players WHERE id = ?", device)["id"];
  request.Db().Run(
      "UPDATE players SET login_cnt = login_cnt + ?4, login_days = login_days + (login_day < ?1), "
      "login_day = max(login_day, ?1), seen = ?2, started = iif(?4, ?2, started) WHERE id = ?3",
      request.Today(), request.Now(), player, request.Flag("relogin") ? 0 : 1);
  request.Db().Run("INSERT OR IGNORE INTO days (player, day) VALUES (?, ?)", player, request.Today());
  Json row = request.Db().Row("SELECT reg_time, order_news, login_day FROM players WHERE id = ?", player);
  const std::string installation = request.Inside("crypt_info").Line("aid");
  request.session = {.player = player,
                     .device = device,
                     .phone = std::to_string(device) + " " + installation,
                     .regTime = row["reg_time"],
                     .loginDay = row["login_day"],
                     .zone = std::clamp<int64_t>(request.Inside("info").Whole("tz"), -12, 14),
                     // Its last news may have been lost with the connection, and it goes on with what it has.
                     .orderNews = request.Flag("relogin") ? -1 : row["order_news"].get<int64_t>(),
                     .newsTime = request.game.news.time,
                     .version = request.Inside("info").Text("ver"),
                     .referrer = request.session.referrer};
  if (!installation.empty())
    request.Db().Run("UPDATE players SET installation = ? WHERE id = ?", installation, player);
  KeepReferrer(request);
  RecordScore(request);
}

// Whether another device has stored preferences since this one read or stored them. It never hears whether
// its last ones have arrived, so their version alone doesn't tell.
bool IsPlayedElsewhere(const Request& request) {
  const Json last =
      request.Db().Row("SELECT device, preferences_version FROM players WHERE id = ?", request.Player());
  return last["device"] != "" && last["device"] != request.session.phone &&
         last["preferences_version"] != request.Whole("preferences_version");
}

}  // namespace

Json Login(const Request& request) {
  const Json update = UpdateOf(request);
  if (!update.is_null() && update["must"]) return {{"update", update}};
  std::string newSecret;
  ReturnLateOrders(request);
  Begin(request, Identify(request, newSecret));
  ForgetOldGuest(request);
  const Game& game = request.game;
  Json reply = request.Db().Row(
      "SELECT uid, login_cnt, login_days, invite_code, reg_time, preferences_version FROM players "
      "WHERE id = ?",
      request.Player());
  if (!newSecret.empty()) reply["secret"] = newSecret;
  reply["now"] = request.Now();
  reply["ip_country"] = reply["country"] = game.rules["country"];
  reply["b"] = !HasGifts(request);
  reply["gifts_credit_exchange_rate"] = game.conf["redeem_cash"]["diamond_rate"];
  reply["preferences"] = Preferences(request);
  reply["played_elsewhere"] = IsPlayedElsewhere(request);
  request.session.preferencesVersion = reply["preferences_version"];
  for (const char* section : {"basic", "personal", "invite_wakeup"})
    reply[section] = InfoSection(request, section);
  reply["daily_sign_in"] = SignInState(request);
  reply["conf_hash"] = game.confHash;
  reply["conf"] = request.Text("conf_hash") == game.confHash ? Json() : game.conf;
  reply["update"] = update;
  reply.update(TablesFor(request));
  reply["extra_fields"] = InfoSections(request, request.List("extra_fields"));
  return reply;
}

// Each heartbeat adds the time since the last one to the player's time in the game.
Json Heartbeat(const Request& request) {
  constexpr int64_t kLongestPause = 30;
  Json player = request.Db().Row("SELECT seen FROM players WHERE id = ?", request.Player());
  int64_t pause = request.Now() - player["seen"].get<int64_t>();
  if (pause < 0 || pause > kLongestPause) pause = 0;
  request.Db().Run("UPDATE players SET online = online + ?, seen = ? WHERE id = ?", pause, request.Now(),
                   request.Player());
  request.Db().Run("INSERT OR IGNORE INTO days (player, day) VALUES (?, ?)", request.Player(),
                   request.Today());
  ReturnLateOrders(request);
  TellOrders(request);
  TellLatestNews(request);
  TellWakeUp(request);
  // A new day begins with a login, for those too who have left the game open.
  if (!LeaveToOtherDevice(request) && request.session.loginDay < request.Today())
    request.TellAfter("S2C_unlogined", nullptr);
  return {{"time", request.Now()}};
}

}  // namespace velomir::server
