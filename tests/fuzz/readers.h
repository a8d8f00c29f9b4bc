#pragma once

#include <span>
#include <string_view>

namespace velomir {

// Everything that reads texts or bytes from outside. It may throw what the game catches, but must not crash,
// hang or read what isn't there.
struct Reader {
  const char* name;
  void (*read)(std::string_view input);
};

std::span<const Reader> Readers();

}  // namespace velomir
