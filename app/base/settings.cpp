#include "app/base/settings.h"

#include <algorithm>
#include <cstdlib>

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/files/assets_folder.h"
#include "engine/files/files.h"
#include "engine/net/url.h"

namespace velomir {

Settings Settings::Read() {
  Settings settings;
  const auto file = AssetsFolder() / "settings.json";
  if (!FromJsonText(ReadFile(file).value_or(""), settings)) Log::Error("{} can't be read", file.string());
  if (const char* server = std::getenv("VELOMIR_SERVER")) settings.server = server;
  return settings;
}

bool Settings::LeadsTo(const std::vector<std::string>& hosts, const std::string& address) {
  const auto url = ParseUrl(address);
  return url && std::ranges::any_of(hosts, [&](const std::string& host) {
           return url->host == host || url->host.ends_with("." + host);
         });
}

}  // namespace velomir
