#pragma once

#include <string>

namespace velomir {

// Which bundle an asset is packed into, by its path: "Atlas/Common/btn_ok" is the asset "btn_ok" of
// "Atlas/Common.bytes".
struct ABPakUtil {
  // A path that belongs into none gets a name that no bundle has.
  static std::string GetABPak(const std::string& assetPath);
};

}  // namespace velomir
