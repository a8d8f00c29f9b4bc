#pragma once

#include "server/request.h"

namespace velomir::server {

// The day reached in the calendar, today's check-in not counted, and when the next one is due: 0 for now.
Json CheckInState(const Request& request);
// What each day of the sign-in pays and whose turn it is; null once today's is taken.
Json SignInState(const Request& request);

}  // namespace velomir::server
