#include "server/handlers.h"

// What the device reports, and the reminders that it asks for.

namespace velomir::server {
namespace {

// Long ones count as several.
void CheckStatistics(const Request& request) {
  const Json kept = request.Db().Row(
      "SELECT ifnull(sum(1 + length(CAST(name || value AS BLOB)) / 80), 0) AS n FROM statistics WHERE player "
      "= ?",
      request.Player());
  CheckRoom(kept["n"], Most::counted);
}

void Keep(const Request& request, const std::string& name, const std::string& value) {
  request.Db().Run("INSERT OR REPLACE INTO statistics VALUES (?, ?, ?)", request.Player(), name, value);
}

void Count(const Request& request, const std::string& name, double count) {
  request.Db().Run(
      "INSERT INTO statistics VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET value = value + excluded.value",
      request.Player(), name, count);
}

}  // namespace

// Where the player came from. The device tells it once, and maybe before the login.
Json ReportReferrer(const Request& request) {
  request.session.referrer = request.Text("referrer");
  KeepReferrer(request);
  return nullptr;
}

void KeepReferrer(const Request& request) {
  if (request.Player() && !request.session.referrer.empty())
    Keep(request, "referrer", std::exchange(request.session.referrer, {}));
}

Json ReportAdvert(const Request& request) {
  Count(request, "advert " + request.Line("type") + " " + request.Line("event"), 1);
  Count(request, "advert revenue", request.Number("revenue"));
  CheckStatistics(request);
  return nullptr;
}

Json ReportEvents(const Request& request) {
  for (const Json& event : request.List("events", Most::counted)) {
    Request one{request.game, request.session, request.notices, event};
    Count(request, "event " + one.Line("e"), static_cast<double>(one.Whole("times")));
  }
  CheckStatistics(request);
  return nullptr;
}

Json ReportStatus(const Request& request) {
  for (const Json& status : request.List("status", Most::counted)) {
    Request one{request.game, request.session, request.notices, status};
    Keep(request, "status " + one.Line("name"), one.Line("value"));
  }
  CheckStatistics(request);
  return nullptr;
}

Json AddReminder(const Request& request) {
  request.Db().Run("INSERT OR REPLACE INTO reminders VALUES (?, ?, ?, ?, ?, ?, ?)", request.Player(),
                   request.Line("type"), request.Line("title"), request.Line("content"),
                   request.Whole("start"), request.Whole("end"), request.Whole("interval"));
  const Json kept = request.Db().Row(
      "SELECT sum(1 + length(CAST(type || title || content AS BLOB)) / 200) AS n FROM reminders WHERE player "
      "= ?",
      request.Player());
  CheckRoom(kept["n"], Most::reminders);
  return Json::object();
}

Json ClearReminders(const Request& request) {
  for (const Json& type : request.List("types", Most::reminders))
    if (type.is_string())
      request.Db().Run("DELETE FROM reminders WHERE player = ? AND type = ?", request.Player(),
                       type.get_ref<const std::string&>());
  return nullptr;
}

}  // namespace velomir::server
