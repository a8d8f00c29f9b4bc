#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace velomir {

struct IniDataValue {
  std::string value;
  std::string comment;  // the line above it with its marker, or empty
};

// Lines of the form key=value in sections, with comments after #, ; or //. What stands before the first
// section belongs to the one without a name.
class IniDataParser {
 public:
  using Section = std::vector<std::pair<std::string, IniDataValue>>;

  IniDataParser() = default;
  explicit IniDataParser(std::string_view text) { InitFormString(text); }

  // Replace everything. A line of another form throws; what stands before it stays.
  void InitFormString(std::string_view text);
  // Makes a missing file.
  void InitFormFile(const std::filesystem::path& file);

  // Without a comment the one that is there stays.
  void Set(const std::string& section, const std::string& key, std::string value,
           std::optional<std::string> comment = {});
  // None when there is no such section or key.
  const IniDataValue* GetValue(const std::string& section, std::string_view key) const;
  std::optional<std::string> Get(const std::string& section, std::string_view key) const;
  const Section* GetSection(const std::string& section) const;
  void Remove(const std::string& section, std::string_view key);
  void ClearSection(const std::string& section) { sections_.erase(section); }
  void ClearData() { sections_.clear(); }

  // Sections by name, their values in the order in which they were set.
  std::string GetString() const;

 private:
  std::map<std::string, Section> sections_;
};

}  // namespace velomir
