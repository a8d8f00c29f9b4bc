#pragma once

#include <fmt/chrono.h>

#include <cstdio>
#include <ctime>
#include <string>

namespace velomir::server {

inline bool isLogSilent = false;

// However much happens, there are so many lines a minute and the number of the others: nobody fills the disk.
inline void WriteLog(const std::string& line) {
  constexpr int kMost = 100;
  static std::time_t minute = 0;
  static int lines = 0;
  const std::time_t now = std::time(nullptr);
  if (now / 60 != minute) {
    if (lines > kMost) fmt::print(stderr, "{} more lines\n", lines - kMost);
    minute = now / 60;
    lines = 0;
  }
  if (++lines <= kMost) fmt::print(stderr, "{:%F %T} [server] {}\n", fmt::gmtime(now), line);
}

// One line on the error output, with its time in UTC. Names, sizes and numbers only: never the contents of a
// message.
template<class... Values>
void Log(fmt::format_string<Values...> format, Values&&... values) {
  if (!isLogSilent) WriteLog(fmt::format(format, std::forward<Values>(values)...));
}

}  // namespace velomir::server
