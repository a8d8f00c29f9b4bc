#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace velomir {

// A text file whose lines hold a key and values, separated by "=".
class TxtDataParser {
 public:
  // Logs and throws what is wrong: a missing file, or a key that repeats.
  explicit TxtDataParser(const std::filesystem::path& path);

  // None when the key is missing.
  const std::vector<std::string>* GetValue(const std::string& key) const;
  const std::vector<std::string>& GetLines() const { return lineList_; }

  auto begin() const { return lineList_.begin(); }
  auto end() const { return lineList_.end(); }

 private:
  void Read(const std::filesystem::path& path);

  std::vector<std::string> lineList_;
  std::map<std::string, std::vector<std::string>> keyDic_;
};

}  // namespace velomir
