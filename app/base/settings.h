#pragma once

#include <string>
#include <vector>

#include "engine/base/fields.h"

namespace velomir {

// What belongs to a deployment and not to the code: assets/settings.json. VELOMIR_SERVER points the game at
// another server.
struct Settings {
  std::vector<std::string> servers;       // the one server's addresses; ws:// only on this machine
  std::string cipherKey;                  // 16 letters and digits
  std::string cipherVector;               // the same
  std::string signInKey;                  // of the played phone; phones of players have none
  std::string domain;                     // where versions of the game and their assets can be had
  std::vector<std::string> pictureHosts;  // where players' pictures may come from
  std::vector<std::string> pageHosts;     // of the game's own pages, to which tables may lead
  std::string privacyPage;                // the whole privacy notice
  FIELDS(Settings, servers, cipherKey, cipherVector, signInKey, domain, pictureHosts, pageHosts, privacyPage)

  static Settings Read();
};

}  // namespace velomir
