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

struct IniDataSection {
  std::string section;                                      // its name
  std::vector<std::pair<std::string, IniDataValue>> datas;  // in the order in which they were set

  // None for a missing key.
  const IniDataValue* Get(std::string_view key) const;
  // Without a comment the one that is there stays.
  void Set(const std::string& key, std::string value, std::optional<std::string> comment = {});
  void Remove(std::string_view key);
};

// Lines of the form key=value in sections, with comments after #, ; or //. What stands before the first
// section belongs to the one without a name.
class IniDataParser {
 public:
  static constexpr const char* HintString = "注释使用 # ; //  数据格式为 key=value, 不支持回车";

  IniDataParser() = default;
  explicit IniDataParser(std::string_view text) { InitFormString(text); }

  // Replace everything. A line of another form throws; what stands before it stays.
  void InitFormString(std::string_view text);
  // In any encoding that iconv knows, such as "GB18030".
  void InitFormBuffer(std::string_view bytes, const std::string& encoding = "UTF-8");
  // Makes a missing file. Throws for one that can't be read.
  void InitFormFile(const std::filesystem::path& file, const std::string& encoding = "UTF-8");

  void Set(const std::string& section, const std::string& key, std::string value,
           std::optional<std::string> comment = {});
  // None when there is no such section or key.
  const IniDataValue* GetValue(const std::string& section, std::string_view key) const;
  std::optional<std::string> Get(const std::string& section, std::string_view key) const;
  bool Has(const std::string& section, std::string_view key) const { return GetValue(section, key); }
  const IniDataSection* GetSection(const std::string& section = "") const;
  const std::map<std::string, IniDataSection>& GetData() const { return configData_; }
  void Remove(const std::string& section, std::string_view key);
  void ClearSection(const std::string& section = "") { configData_.erase(section); }
  void ClearData() { configData_.clear(); }

  // --- Of what stands before the first section.
  void Set(const std::string& key, std::string value) { Set("", key, std::move(value)); }
  const IniDataValue* GetValue(std::string_view key) const { return GetValue("", key); }
  std::optional<std::string> Get(std::string_view key) const { return Get("", key); }
  bool Has(std::string_view key) const { return Has("", key); }
  void Remove(std::string_view key) { Remove("", key); }

  // Sections by name, as a dictionary sorts them; their values in the order in which they were set.
  std::string GetString() const;

 private:
  std::map<std::string, IniDataSection> configData_;
};

}  // namespace velomir
