#pragma once

#include <bit>
#include <string>
#include <vector>

namespace velomir {

// Where the game's server is.
struct NetConst {
  static constexpr bool IsLittleEndian = std::endian::native == std::endian::little;
  static bool IsNetAvailable();
  // The first of the server's addresses, without the path.
  static std::string WebSocketUrl();
  // All of them, with the path of this kind of build.
  static std::vector<std::string> FullUrls();
  // Where newer assets would come from.
  static std::string AssetsWebUrl();
  // Where the list of servers would come from.
  static std::string LoginWebUrl();
};

}  // namespace velomir
