#include "server/events.h"

namespace velomir::server {

void AddEvent(const Request& request, const char* name) {
  constexpr int64_t kKeptDays = 365;  // then only their number matters
  const auto add = [&](int64_t day, int64_t time, int64_t count) {
    request.Db().Run("INSERT INTO events VALUES (?, ?, ?, ?, ?)", request.Player(), name, day, time, count);
  };
  int64_t past = 0;
  for (const Json& old :
       request.Db().Rows("DELETE FROM events WHERE player = ? AND name = ? AND day < ? RETURNING count",
                         request.Player(), name, request.Today() - kKeptDays))
    past += old["count"].get<int64_t>();
  if (past > 0) add(0, 0, past);
  add(request.Day(), request.Moment(), 1);
}

EventCount CountEvents(const Request& request, const char* name) {
  Json row = request.Db().Row(
      "SELECT count(CASE WHEN day = ?1 THEN 1 END) AS today, ifnull(sum(count), 0) AS ever, "
      "ifnull(max(iif(time <= ?4, time, 0)), 0) AS last FROM events WHERE player = ?2 AND name = ?3 AND day "
      "<= ?1",
      request.Day(), request.Player(), name, request.Moment());
  return {row["today"], row["ever"], row["last"]};
}

}  // namespace velomir::server
