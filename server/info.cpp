#include "server/info.h"

#include "server/balances.h"
#include "server/handlers.h"

namespace velomir {
namespace {

Json Basic(const Request& request) {
  return {{"credit", Balance(request, Currency::credit)},
          {"USD", FromUnits(Balance(request, Currency::usd))},
          {"SPEC_COIN", {{"PP", FromUnits(Balance(request, Currency::pp))}}},
          {"daily_check_in", {{"day", 0}, {"next_time", 0}}},
          {"IDP", 20},
          {"gifts_switch", true},
          {"IAP_items", Json::array()}};
}

Json Personal(const Request& request) {
  return request.Db().Row(
      "SELECT mobile, invited, firebase_token, redeem_cnt, sex, nick, redeem_email, email, icon "
      "FROM players WHERE id = ?",
      request.Player());
}

Json Credits(const Request& request) {
  return request.Db().Rows(
      "SELECT id, time, source AS \"from\", change, balance AS amount FROM bookings "
      "WHERE player = ? AND currency = 'credit' ORDER BY id DESC LIMIT 100",
      request.Player());
}

Json InviteWakeup(const Request&) {
  return {{"can_wakeup", false},
          {"summary", {{"count", 0}, {"credit", 0}, {"total", 0}, {"pending", 0}, {"active", 0}}}};
}

const std::unordered_map<std::string, Json (*)(const Request&)> sections = {
    {"basic", Basic}, {"personal", Personal}, {"credits", Credits}, {"invite_wakeup", InviteWakeup}};

}  // namespace

Json InfoSection(const Request& request, const std::string& name) {
  auto section = sections.find(name);
  return section == sections.end() ? Json() : section->second(request);
}

Json InfoSections(const Request& request, const Json& names) {
  Json info = Json::object();
  if (!names.is_array()) return info;
  for (const Json& name : names) {
    if (!name.is_string() || info.contains(name.get_ref<const std::string&>())) continue;
    Json section = InfoSection(request, name);
    if (!section.is_null()) info[name.get_ref<const std::string&>()] = std::move(section);
  }
  return info;
}

Json Info(const Request& request) {
  return InfoSections(request, request.data.value("fields", Json::array()));
}

// Only what is given changes: the push token arrives alone.
Json SetPersonal(const Request& request) {
  auto text = [&](const char* name) { return request.Text(name); };
  request.Db().Run(
      "UPDATE players SET nick = ifnull(nullif(?1, ''), nick), icon = ifnull(nullif(?2, ''), icon), "
      "sex = ifnull(nullif(?3, ''), sex), mobile = ifnull(nullif(?4, ''), mobile), "
      "email = ifnull(nullif(?5, ''), email), firebase_token = ifnull(nullif(?6, ''), firebase_token) WHERE "
      "id = ?7",
      text("nick"), text("icon"), text("sex"), text("mobile"), text("email"), text("firebase_token"),
      request.Player());
  return Personal(request);
}

}  // namespace velomir
