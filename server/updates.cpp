#include "server/updates.h"

#include "server/text.h"

namespace velomir::server {

Json UpdateOf(const Request& request) {
  const Json& rules = request.game.rules["update"];
  const std::string version = request.Inside("info").Text("ver"), newest = rules["newest"];
  const bool must = IsOlder(version, rules["oldest"]);
  if (version.empty() || (!must && !IsOlder(version, newest))) return nullptr;
  return {{"must", must},         {"ver", newest},       {"pg", request.Text("pg")},
          {"log", rules["news"]}, {"url", rules["url"]}, {"md5", ""}};
}

Json TablesFor(const Request& request) {
  const Tables& tables = request.Rules();
  const bool isInside = !request.data.value("game_settings_info", Json()).is_null();
  const bool isKnown = request.Inside("game_settings_info").Text("hash") == tables.Version();
  return {{"game_settings_url", request.game.webAddress + PathOf(tables)},
          {"game_settings_info",
           {{"hash", tables.Version()}, {"zip", isInside && !isKnown ? tables.Packed() : ""}}}};
}

std::string PathOf(const Tables& tables) {
  return "/settings/" + tables.Version() + ".json";
}

}  // namespace velomir::server
