#include "server/events.h"

namespace velomir::server {

void AddEvent(const Request& request, const char* name) {
  request.Db().Run("INSERT INTO events VALUES (?, ?, ?, ?)", request.Player(), name, request.Day(),
                   request.Moment());
}

EventCount CountEvents(const Request& request, const char* name) {
  Json row = request.Db().Row(
      "SELECT count(CASE WHEN day = ?1 THEN 1 END) AS today, count(*) AS ever, "
      "ifnull(max(iif(time <= ?4, time, 0)), 0) AS last FROM events WHERE player = ?2 AND name = ?3 AND day "
      "<= ?1",
      request.Day(), request.Player(), name, request.Moment());
  return {row["today"], row["ever"], row["last"]};
}

}  // namespace velomir::server
