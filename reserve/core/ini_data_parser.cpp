#include "reserve/core/ini_data_parser.h"

#include <fmt/format.h>
#include <iconv.h>

#include <algorithm>
#include <stdexcept>

#include "engine/files/files.h"
#include "framework/core/string_util.h"

namespace velomir {
namespace {

template<class Section>
auto FindKey(Section& section, std::string_view key) {
  return std::find_if(section.begin(), section.end(), [&](const auto& entry) { return entry.first == key; });
}

bool IsComment(std::string_view line) {
  return line.starts_with("//") || line.starts_with('#') || line.starts_with(';');
}

std::string ToUtf8(std::string_view bytes, const std::string& encoding) {
  const iconv_t converter = iconv_open("UTF-8", encoding.c_str());
  if (converter == iconv_t(-1)) throw std::invalid_argument("unknown encoding " + encoding);
  constexpr std::size_t kMostBytes = 4;  // that one byte can become
  std::string text(bytes.size() * kMostBytes, '\0');
  char *from = const_cast<char*>(bytes.data()), *to = text.data();
  std::size_t left = bytes.size(), room = text.size();
  const bool isWhole = iconv(converter, &from, &left, &to, &room) != std::size_t(-1);
  iconv_close(converter);
  if (!isWhole) throw std::invalid_argument("the text isn't " + encoding);
  text.resize(text.size() - room);
  return text;
}

// Capitals count only between names that are alike otherwise.
bool IsBefore(const std::string& a, const std::string& b) {
  const auto fold = [](unsigned char c) { return std::tolower(c); };
  std::string small[] = {a, b};
  for (std::string& name : small) std::transform(name.begin(), name.end(), name.begin(), fold);
  return small[0] != small[1] ? small[0] < small[1] : a > b;
}

}  // namespace

void IniDataParser::InitFormString(std::string_view text) {
  ClearData();
  std::string section, comment;
  for (int number = 1; !text.empty(); ++number) {
    const std::size_t end = std::min(text.find('\n'), text.size());
    const std::string_view line = StringExtend::Trim(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
    const std::size_t equals = line.find('=');
    if (line.empty()) continue;
    if (IsComment(line)) {
      comment = line;  // for all values up to the next one
    } else if (line.starts_with('[') && line.ends_with(']') && line.size() > 1) {
      section = line.substr(1, line.size() - 2);
    } else if (equals != std::string_view::npos) {
      Set(section, std::string(StringExtend::Trim(line.substr(0, equals))),
          std::string(StringExtend::Trim(line.substr(equals + 1))), comment);
    } else {
      throw std::invalid_argument(fmt::format("initialize is error : {} 行填写错误, {}", number, HintString));
    }
  }
}

void IniDataParser::InitFormBuffer(std::string_view bytes, const std::string& encoding) {
  InitFormString(ToUtf8(bytes, encoding));
}

void IniDataParser::InitFormFile(const std::filesystem::path& file, const std::string& encoding) {
  if (!std::filesystem::exists(file)) WriteFile(file, "");
  const auto bytes = ReadFile(file);
  if (!bytes) throw std::runtime_error("can't read " + file.string());
  InitFormBuffer(*bytes, encoding);
}

void IniDataParser::Set(const std::string& section, const std::string& key, std::string value,
                        std::optional<std::string> comment) {
  Section& values = sections_[section];
  auto entry = FindKey(values, key);
  if (entry == values.end()) entry = values.insert(entry, {key, {}});
  entry->second.value = std::move(value);
  if (comment) entry->second.comment = std::move(*comment);
}

const IniDataParser::Section* IniDataParser::GetSection(const std::string& section) const {
  const auto found = sections_.find(section);
  return found == sections_.end() ? nullptr : &found->second;
}

const IniDataValue* IniDataParser::GetValue(const std::string& section, std::string_view key) const {
  const Section* values = GetSection(section);
  if (!values) return nullptr;
  const auto entry = FindKey(*values, key);
  return entry == values->end() ? nullptr : &entry->second;
}

std::optional<std::string> IniDataParser::Get(const std::string& section, std::string_view key) const {
  const IniDataValue* value = GetValue(section, key);
  return value ? std::optional(value->value) : std::nullopt;
}

void IniDataParser::Remove(const std::string& section, std::string_view key) {
  const auto found = sections_.find(section);
  if (found == sections_.end()) return;
  const auto entry = FindKey(found->second, key);
  if (entry != found->second.end()) found->second.erase(entry);
}

std::string IniDataParser::GetString() const {
  std::vector<std::string> names;
  for (const auto& [name, values] : sections_) names.push_back(name);
  std::sort(names.begin(), names.end(), IsBefore);
  std::string text;
  for (const std::string& name : names) {
    if (!name.empty()) text += "[" + name + "]\n";
    for (const auto& [key, value] : sections_.at(name)) {
      if (!value.comment.empty()) text += value.comment + "\n";
      text += key + "=" + value.value + "\n";
    }
  }
  return text;
}

}  // namespace velomir
