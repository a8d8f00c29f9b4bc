#include "server/events.h"

namespace velomir::server {

void AddEvent(const Request& request, const char* name) {
  request.Db().Run("INSERT INTO events VALUES (?, ?, ?, ?)", request.Player(), name, request.Day(),
                   request.Moment());
}

EventCount CountEvents(const Request& request, const char* name) {
  Json row = request.Db().Row(
      "SELECT count(CASE WHEN day = ? THEN 1 END) AS today, count(*) AS ever, ifnull(max(time), 0) AS last "
      "FROM events WHERE player = ? AND name = ?",
      request.Day(), request.Player(), name);
  return {row["today"], row["ever"], row["last"]};
}

}  // namespace velomir::server
