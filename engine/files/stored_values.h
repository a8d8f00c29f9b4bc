#pragma once

#include <filesystem>
#include <future>
#include <map>
#include <string>
#include <variant>

#include "engine/base/ref.h"

namespace velomir {

// Numbers and texts by key that outlive the program, in one file of the data folder. What one frame changes
// is stored together, in the background, during the next. Main thread only.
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

  // Returns when everything is on the disk: for the moments after which the program may be ended.
  void Save();
  // Whether everything is on the disk by now.
  bool IsSaved() const;

 private:
  void Load();
  void OnChanged();
  void SaveInBackground();
  std::string ToText() const;

  std::filesystem::path file_;
  std::map<std::string, Value> values_;
  bool isChanged_ = false;
  std::future<bool> writing_;
};

}  // namespace velomir
