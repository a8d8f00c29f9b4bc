#pragma once

#include <filesystem>
#include <future>
#include <map>
#include <string>
#include <variant>

#include "engine/base/ref.h"

namespace velomir {

// Numbers and texts by key that outlive the program, in one file of the data folder and a copy of it. What
// one frame changes is stored together, in the background, during the next. Main thread only.
class StoredValues : public Tracked {
 public:
  using Value = std::variant<int, std::string>;

  StoredValues();
  explicit StoredValues(std::filesystem::path file);
  ~StoredValues() override;

  // None for a missing key.
  const Value* Find(const std::string& key) const;
  void Set(const std::string& key, Value value);
  void Remove(const std::string& key);

  // Returns when everything is on the disk: for the moments after which the program may be ended. What a full
  // disk refuses is tried again with the next frame, and then with the next change.
  void Save();
  // Changes are numbered, so that others can wait until one is on the disk, or can't be written.
  int GetLastChange() const { return lastChange_; }
  bool IsSaved(int change) const;

 private:
  bool Load(const std::filesystem::path& file);
  void OnChanged();
  void SaveSoon();
  bool IsWriting() const;
  void SaveInBackground();
  std::string ToText() const;

  std::filesystem::path file_;
  std::map<std::string, Value> values_;
  int lastChange_ = 0;
  int lastWritten_ = 0;  // the last one that `writing_` holds
  int lastSaved_ = 0;
  bool isChanged_ = false;  // since the last writing
  bool isQueued_ = false;   // the next one, for the next frame
  std::future<bool> writing_;
};

}  // namespace velomir
