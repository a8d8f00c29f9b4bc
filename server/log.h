#pragma once

#include <fmt/chrono.h>

#include <cstdio>
#include <ctime>

namespace velomir::server {

inline bool isLogSilent = false;

// One line on the error output, with its time in UTC. Names, sizes and numbers only: never the contents of a
// message.
template<class... Values>
void Log(fmt::format_string<Values...> format, Values&&... values) {
  if (isLogSilent) return;
  fmt::print(stderr, "{:%F %T} [server] {}\n", fmt::gmtime(std::time(nullptr)),
             fmt::format(format, std::forward<Values>(values)...));
}

}  // namespace velomir::server
