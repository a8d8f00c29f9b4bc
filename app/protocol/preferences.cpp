#include "app/protocol/preferences.h"

#include <nlohmann/json.hpp>

#include "engine/base/log.h"

namespace velomir {
namespace {

template<class T>
void ReadOld(const Json& record, const char* name, T& value) {
  const auto member = record.is_object() ? record.find(name) : record.end();
  if (member != record.end()) FromJson(*member, value);
}

void ReadOldSpellings(const Json& stored, Preferences& preferences) {
  for (auto& [day, record] : preferences.daily_challenge) {
    const Json& old = stored.at("daily_challenge").at(day);
    ReadOld(old, "coefficient", record.coefficientId);
    ReadOld(old, "winDate", record.playDate);
  }
  if (!preferences.newRedeemHistoryTime) return;
  for (std::size_t i = 0; i < preferences.newRedeemHistoryTime->size(); ++i) {
    ReadOld(stored.at("newRedeemHistoryTime").at(i), "kind",
            preferences.newRedeemHistoryTime->at(i).redeemType);
  }
}

}  // namespace

Preferences ReadPreferences(const AnyJson& stored, std::set<std::string>& unreadable) {
  Preferences preferences;
  const Json record = ParseJson(stored.text);
  for (const Field& field : Preferences::Fields()) {
    const auto member = record.find(field.name);
    auto* value = reinterpret_cast<char*>(&preferences) + field.offset;
    if (member == record.end() || ReadValue(*member, field.type(), value)) continue;
    LogUtil::LogError("[Preferences]{} can't be read", field.name);
    unreadable.insert(field.name);
  }
  ReadOldSpellings(record, preferences);
  return preferences;
}

}  // namespace velomir
