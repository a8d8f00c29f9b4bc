#include "framework/core/prefs_util.h"

#include "engine/base/global.h"
#include "engine/base/log.h"
#include "engine/files/stored_values.h"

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

}  // namespace

void PrefsUtil::WriteInt(const std::string& key, int data) {
  Log::Debug("[PrefsUtil WriteInt]Key: {}", key);
  Store().Set(key, data);
}

void PrefsUtil::WriteBool(const std::string& key, bool data) {
  WriteInt(key, data ? kTrue : kFalse);
}

void PrefsUtil::WriteString(const std::string& key, std::string data) {
  Log::Debug("[PrefsUtil WriteString]Key: {}, {} bytes", key, data.size());
  Store().Set(key, std::move(data));
}

int PrefsUtil::ReadInt(const std::string& key, int defaultValue) {
  const int* value = Find<int>(key);
  return value ? *value : defaultValue;
}

bool PrefsUtil::ReadBool(const std::string& key, bool defaultValue) {
  return HasKey(key) ? ReadInt(key) == kTrue : defaultValue;
}

std::string PrefsUtil::ReadString(const std::string& key) {
  const std::string* value = Find<std::string>(key);
  return value ? *value : std::string();
}

void PrefsUtil::ReadObject(const std::string& key, const TypeInfo& type, void* value) {
  const std::string text = ReadString(key);
  if (!text.empty() && !ReadJsonText(text, type, value)) {
    Log::Error("[PrefsUtil ReadObject]Key: {} holds no JSON", key);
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
