#pragma once

#include <string>

#include "engine/base/fields.h"

namespace velomir {

// What belongs to a deployment and not to the code: assets/settings.json. VELOMIR_SERVER points the game at
// another server.
struct Settings {
  std::string server;        // ws:// only on this machine
  std::string cipherKey;     // 16 letters and digits
  std::string cipherVector;  // the same
  FIELDS(Settings, server, cipherKey, cipherVector)

  static Settings Read();
};

}  // namespace velomir
