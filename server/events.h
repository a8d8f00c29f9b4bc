#pragma once

#include "server/request.h"

namespace velomir::server {

// What players do once or a few times a day.
void AddEvent(const Request& request, const char* name);

struct EventCount {
  int64_t today;     // on the day of the request
  int64_t ever;      // until then
  int64_t lastTime;  // before the request was made; 0 when it never happened
};
EventCount CountEvents(const Request& request, const char* name);

}  // namespace velomir::server
