#include "server/info.h"

#include <regex>

#include "server/balances.h"
#include "server/check_in.h"
#include "server/gifts.h"
#include "server/handlers.h"
#include "server/invitation.h"
#include "server/orders.h"
#include "server/trial.h"

namespace velomir::server {
namespace {

Json Basic(const Request& request) {
  return {{"credit", Balance(request, Currency::credit)},
          {"USD", FromUnits(Currency::usd, Balance(request, Currency::usd))},
          {"SPEC_COIN", {{"PP", FromUnits(Currency::pp, Balance(request, Currency::pp))}}},
          {"daily_check_in", CheckInState(request)},
          {"IDP", request.game.rules["interstitial_percent"]},
          {"gifts_switch", HasGifts(request)},
          {"gifts_age", AgeToConfirm(request)},
          {"IAP_items", OwnedItems(request)}};
}

Json Personal(const Request& request) {
  Json personal = request.Db().Row(
      "SELECT mobile, firebase_token, sex, nick, name, redeem_email, "
      "  email, icon, (SELECT count(*) FROM orders WHERE player = players.id) AS redeem_cnt "
      "FROM players WHERE id = ?",
      request.Player());
  personal["signed_in"] = CountServices(request);
  personal["free_active_days"] = FreeActiveDays(request);
  personal["invited"] = HasEnteredCode(request) ? 1 : 0;
  return personal;
}

Json Credits(const Request& request) {
  return request.Db().Rows(
      "SELECT id, time, source AS \"from\", change, balance AS amount FROM bookings "
      "WHERE player = ? AND currency = 'credit' ORDER BY time DESC, id DESC LIMIT 100",
      request.Player());
}

Json Gifts(const Request& request) {
  return request.Db().Rows(
      "SELECT CAST(id AS TEXT) AS id, time, status, country, provider, type, currency, amount, "
      "  price AS credit, reason, status_time, due "
      "FROM orders WHERE player = ? AND kind = 'gift' ORDER BY time DESC, orders.id DESC",
      request.Player());
}

Json Cashes(const Request& request) {
  return request.Db().Rows(
      "SELECT time, status, 0 AS diamond, price / 10000.0 AS USD, amount, country, currency, "
      "  reason, status_time, due "
      "FROM orders WHERE player = ? AND kind = 'cash' ORDER BY time DESC, id DESC",
      request.Player());
}

const std::unordered_map<std::string, Json (*)(const Request&)> kSections = {
    {"basic", Basic},
    {"personal", Personal},
    {"credits", Credits},
    {"gifts", Gifts},
    {"redeem_cashes", Cashes},
    {"invite", InviteState},
    {"invite_wakeup", WakeUpState},
    {"rank_commision", Commissions},
    {"paypal_trial", TrialState},
};

// Cuts after whole signs: some take several bytes.
std::string Cut(std::string text, size_t longest) {
  if (text.size() <= longest) return text;
  while (longest > 0 && (text[longest] & 0xC0) == 0x80) --longest;
  text.resize(longest);
  return text;
}

// Markup and control signs have no place in what screens show.
std::string PlainText(std::string text, size_t longest) {
  std::erase_if(text, [](unsigned char sign) { return sign < ' ' || std::strchr("<>[]{}", sign); });
  return Cut(std::move(text), longest);
}

// Other players read it: nothing in it may lead anywhere, so the signs that join the parts of an address
// become spaces. Those that nobody sees go.
std::string PlainName(const std::string& text) {
  static const std::regex invisible("\xE2\x80[\x8B-\x8F\xA8-\xAE]|\xE2\x81[\xA0-\xAF]|\xEF\xBB\xBF");
  static const std::regex joints("[.:/@\\\\]+(?=[^ ])|\xE3\x80\x82|\xEF\xBC[\x8E\x8F\x9A\xA0]");
  static const std::regex outerSpaces("^ +| +$");
  constexpr size_t kLongest = 24;
  std::string name = std::regex_replace(Cut(text, Most::line), invisible, "");  // each sign takes time
  name = PlainText(std::regex_replace(name, joints, " "), kLongest);
  return std::regex_replace(name, outerSpaces, "");
}

}  // namespace

Json InfoSection(const Request& request, const std::string& name) {
  auto section = kSections.find(name);
  return section == kSections.end() ? Json() : section->second(request);
}

Json InfoSections(const Request& request, const Json& names) {
  Json info = Json::object();
  for (const Json& name : names) {
    if (!name.is_string() || info.contains(name.get_ref<const std::string&>())) continue;
    Json section = InfoSection(request, name);
    if (!section.is_null()) info[name.get_ref<const std::string&>()] = std::move(section);
  }
  return info;
}

int64_t CountServices(const Request& request) {
  return request.Db().Row(
      "SELECT count(DISTINCT substr(identity, 1, instr(identity, ':'))) AS n FROM identities "
      "WHERE player = ?",
      request.Player())["n"];
}

bool IsKnown(const Request& request) {
  return !request.Db().Row("SELECT id FROM known_players WHERE id = ?", request.Player()).is_null();
}

std::string DisplayName(const Request& request, int64_t player) {
  return request.Db().Row("SELECT iif(birth >= ?, invented_name, name) AS name FROM players WHERE id = ?",
                          MonthOfMinors(request), player)["name"];
}

std::string PublicName(const Request& request, int64_t player) {
  return request.Db().Row(
      "SELECT iif(birth >= ?, invented_name, first_name) AS name FROM players WHERE id = ?",
      MonthOfMinors(request), player)["name"];
}

std::string PublicIcon(const Request& request, int64_t player) {
  return request.Db().Row("SELECT iif(birth >= ?, '', icon) AS icon FROM players WHERE id = ?",
                          MonthOfMinors(request), player)["icon"];
}

Json Info(const Request& request) {
  return InfoSections(request, request.List("fields"));
}

// Only what is given changes: the push token arrives alone, when the main screen opens. What a phone has kept
// changes nothing that was set since.
Json SetPersonal(const Request& request) {
  constexpr int64_t kClocksDifference = 60;  // seconds
  const bool isKept = request.madeAt < request.Now() - kClocksDifference;
  const int64_t time = isKept ? request.madeAt : request.Now();
  if (request.Db().Run("UPDATE players SET personal_time = ?1 WHERE id = ?2 AND personal_time <= ?1", time,
                       request.Player()) == 0)
    return Personal(request);
  constexpr size_t kLongestIcon = 2000;
  std::string icon = request.Text("icon");
  if (!icon.starts_with("https://") || icon.size() > kLongestIcon) icon.clear();
  // An empty token withdraws the one before.
  const std::string token = request.Text("firebase_token", Personal(request)["firebase_token"]);
  request.Db().Run(
      "UPDATE players SET nick = ifnull(nullif(?1, ''), nick), icon = ifnull(nullif(?2, ''), icon), "
      "sex = ifnull(nullif(?3, ''), sex), mobile = ifnull(nullif(?4, ''), mobile), "
      "email = ifnull(nullif(?5, ''), email), firebase_token = ?6 "
      "WHERE id = ?7",
      PlainName(request.Text("nick")), icon, PlainText(request.Text("sex"), 16),
      PlainText(request.Text("mobile"), 32), PlainText(request.Text("email"), 254), token, request.Player());
  if (!request.Text("nick").empty() || !icon.empty()) request.game.tops.clear();
  if (std::string birth = request.Text("birth"); !birth.empty()) {
    StateBirth(request, birth);
    request.game.tops.clear();
  }
  TellRanking(request);
  return Personal(request);
}

}  // namespace velomir::server
