#pragma once

#include <fmt/format.h>

#include <cstdio>

namespace velomir::server {

inline bool isLogSilent = false;

// One line on the error output. Names, sizes and numbers only: never the contents of a message.
template<class... Values>
void Log(fmt::format_string<Values...> format, Values&&... values) {
  if (!isLogSilent) fmt::print(stderr, "[server] {}\n", fmt::format(format, std::forward<Values>(values)...));
}

}  // namespace velomir::server
