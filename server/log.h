#pragma once

#include <fmt/format.h>

#include <cstdio>

namespace velomir::server {

// One line on the error output. Names, sizes and numbers only: never the contents of a message.
template<class... Values>
void Log(fmt::format_string<Values...> format, Values&&... values) {
  fmt::print(stderr, "[server] {}\n", fmt::format(format, std::forward<Values>(values)...));
}

}  // namespace velomir::server
