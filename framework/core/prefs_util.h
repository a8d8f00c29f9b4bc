#pragma once

#include <optional>
#include <string>

#include "engine/base/json.h"

namespace velomir {

// The stored settings: what the game remembers between runs, by key. They reach the disk within a frame or
// two. Values are never logged.
class PrefsUtil {
 public:
  static void WriteInt(const std::string& key, int data);
  static void WriteBool(const std::string& key, bool data);
  static void WriteString(const std::string& key, std::string data);
  // A record, list or map, stored as JSON text.
  template<class T>
  static void WriteObject(const std::string& key, const T& data) {
    WriteText("WriteObject", key, SerializeUtil::ToJson(data));
  }

  static int ReadInt(const std::string& key, int defaultValue = 0);
  static bool ReadBool(const std::string& key, bool defaultValue = false);
  // Empty for a missing key.
  static std::string ReadString(const std::string& key);
  // None for a missing key, an empty text and one that is no JSON.
  template<class T>
  static std::optional<T> ReadObject(const std::string& key) {
    std::optional<T> value;
    ReadObject(key, TypeOf<std::optional<T>>(), &value);
    return value;
  }

  static bool HasKey(const std::string& key);
  static void DeleteKey(const std::string& key);

  // Returns when everything is on the disk: for a pause, after which the system may end the game.
  static void Save();
  // The number of the last change, and whether the disk has it by now: for what may only go out when the game
  // can't forget it any more.
  static int GetLastChange();
  static bool IsSaved(int change);

 private:
  static void WriteText(const char* operation, const std::string& key, std::string text);
  static void ReadObject(const std::string& key, const TypeInfo& type, void* value);
};

}  // namespace velomir
