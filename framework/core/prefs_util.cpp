#include "framework/core/prefs_util.h"

#include "engine/base/global.h"
#include "engine/base/log.h"
#include "engine/files/stored_values.h"
#include "framework/core/app.h"

namespace velomir {
namespace {

// False has a number of its own: 0 is what a number reads as that was never stored.
constexpr int kTrue = 1;
constexpr int kFalse = 2;

StoredValues& Store() {
  return Globals::Get<StoredValues>();
}

template<class T>
const T* Find(const std::string& key) {
  const auto* value = Store().Find(key);
  return value ? std::get_if<T>(value) : nullptr;
}

// What the log tells of a stored value: its key, without the player whose it is.
std::string NameOf(std::string key) {
  const std::string player = App::UserInfo().value_or(UserInfo{}).userId;
  const std::size_t place = player.empty() ? key.npos : key.find(player);
  return place == key.npos ? key : key.erase(place, player.size());
}

}  // namespace

void PrefsUtil::WriteInt(const std::string& key, int data) {
  LogUtil::Log("[PrefsUtil WriteInt]Key: {}", NameOf(key));
  Store().Set(key, data);
}

void PrefsUtil::WriteBool(const std::string& key, bool data) {
  LogUtil::Log("[PrefsUtil WriteBool]Key: {}", NameOf(key));
  Store().Set(key, data ? kTrue : kFalse);
}

void PrefsUtil::WriteString(const std::string& key, std::string data) {
  WriteText("WriteString", key, std::move(data));
}

void PrefsUtil::WriteText(const char* operation, const std::string& key, std::string text) {
  LogUtil::Log("[PrefsUtil {}]Key: {}", operation, NameOf(key));
  Store().Set(key, std::move(text));
}

int PrefsUtil::ReadInt(const std::string& key, int defaultValue) {
  LogUtil::Log("[PrefsUtil ReadInt]Key: {}", NameOf(key));
  const int* value = Find<int>(key);
  return value ? *value : defaultValue;
}

bool PrefsUtil::ReadBool(const std::string& key, bool defaultValue) {
  const int* value = Find<int>(key);
  if (!HasKey(key)) return defaultValue;
  LogUtil::Log("[PrefsUtil ReadBool]Key: {}", NameOf(key));
  return value && *value == kTrue;
}

std::string PrefsUtil::ReadString(const std::string& key) {
  LogUtil::Log("[PrefsUtil ReadString]Key: {}", NameOf(key));
  const std::string* value = Find<std::string>(key);
  return value ? *value : std::string();
}

void PrefsUtil::ReadObject(const std::string& key, const TypeInfo& type, void* value) {
  const std::string* text = Find<std::string>(key);
  if (!HasKey(key)) return LogUtil::Log("[PrefsUtil ReadObject]Key: {}, Not Has Key", NameOf(key));
  if (!text || text->empty()) return LogUtil::Log("[PrefsUtil ReadObject]Key: {}, Data Is Null", NameOf(key));
  LogUtil::Log("[PrefsUtil ReadObject]Key: {}", NameOf(key));
  if (!ReadJsonText(*text, type, value)) {
    LogUtil::LogError("[PrefsUtil ReadObject]Key: {} holds no JSON", NameOf(key));
  }
}

bool PrefsUtil::HasKey(const std::string& key) {
  return Store().Find(key) != nullptr;
}
void PrefsUtil::DeleteKey(const std::string& key) {
  Store().Remove(key);
}
int PrefsUtil::GetLastChange() {
  return Store().GetLastChange();
}
bool PrefsUtil::IsSaved(int change) {
  return Store().IsSaved(change);
}

void PrefsUtil::Save() {
  Store().Save();
}

}  // namespace velomir
