#include "server/handlers.h"
#include "server/info.h"

namespace velomir {

Json Preferences(const Request& request) {
  Json preferences = Json::object();
  for (const Json& row :
       request.Db().Rows("SELECT name, value FROM preferences WHERE player = ?", request.Player()))
    preferences[row["name"].get<std::string>()] = Json::parse(row["value"].get<std::string>());
  return preferences;
}

Json SavePreferences(const Request& request) {
  constexpr size_t longestName = 100;
  for (const auto& [name, value] : request.data.items())
    if (name.size() <= longestName)
      request.Db().Run("INSERT OR REPLACE INTO preferences VALUES (?, ?, ?)", request.Player(), name,
                       value.dump());
  return nullptr;
}

// Players read their own record only.
Json GetPreferences(const Request& request) {
  std::string own = request.Db().Row("SELECT uid FROM players WHERE id = ?", request.Player())["uid"];
  if (request.Text("uid", own) != own) throw Refusal("These preferences belong to another player.");
  return {{"preferences", Preferences(request)}};
}

}  // namespace velomir
