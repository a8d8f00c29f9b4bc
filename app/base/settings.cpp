/*
 * Fills Settings from the assets folder and then lets the environment have the last word on
 * servers.
 */
#include "app/base/settings.h"

#include <cstdlib>

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/files/assets_folder.h"
#include "engine/files/files.h"

namespace velomir {

Settings Settings::Read() {
  Settings settings;
  const auto file = AssetsFolder() / "settings.json";
  // A failure is only logged; the caller still gets a Settings.
  if (!SerializeUtil::ToObject(ReadFile(file).value_or(""), settings))
    LogUtil::LogError("{} can't be read", file.string());
  // Replaces the whole list, even after a failed read.
  if (const char* server = std::getenv("VELOMIR_SERVER")) settings.servers = {server};
  return settings;
}

}  // namespace velomir
