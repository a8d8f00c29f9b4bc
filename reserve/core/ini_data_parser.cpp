/*
 * Reads key=value text into sections, lets callers look up and change the values, and writes them
 * out as text again. Files and buffers pass through ToUtf8 and end in InitFormString, which hands
 * each value to Set together with the current section and comment. Sections lie in a map by name,
 * while the values of one section lie in a vector that keeps their order. Lookups return pointers
 * into this data, which changes to it can make invalid.
 */
#include "reserve/core/ini_data_parser.h"

#include <fmt/format.h>
#include <iconv.h>

#include <algorithm>
#include <stdexcept>

#include "engine/files/files.h"
#include "framework/core/string_util.h"

namespace velomir {
namespace {

bool IsComment(std::string_view line) {
  return line.starts_with("//") || line.starts_with('#') || line.starts_with(';');
}

std::string ToUtf8(std::string_view bytes, const std::string& encoding) {
  const iconv_t converter = iconv_open("UTF-8", encoding.c_str());
  if (converter == iconv_t(-1)) throw std::invalid_argument("unknown encoding " + encoding);
  constexpr std::size_t kMostBytes = 4;  // that one byte can become
  std::string text(bytes.size() * kMostBytes, '\0');
  // iconv wants a plain char pointer for its input but doesn't write through it.
  char *from = const_cast<char*>(bytes.data()), *to = text.data();
  std::size_t left = bytes.size(), room = text.size();
  // Fails for bytes that are invalid or cut off in the middle of a character. The result is kept
  // until the converter is closed, so that it is closed before the throw as well.
  const bool isWhole = iconv(converter, &from, &left, &to, &room) != std::size_t(-1);
  iconv_close(converter);
  if (!isWhole) throw std::invalid_argument("the text isn't " + encoding);
  // iconv has lowered room by what it wrote: 2 bytes that become 3 leave 5 of 8, so 3 stay.
  text.resize(text.size() - room);
  return text;
}

// Capitals count only between names that are alike otherwise.
bool IsBefore(const std::string& a, const std::string& b) {
  const auto fold = [](unsigned char c) { return std::tolower(c); };
  std::string small[] = {a, b};
  for (std::string& name : small) std::transform(name.begin(), name.end(), name.begin(), fold);
  // Names that differ only in capitals compare the other way round, which puts "ab" before "AB".
  // Equal names give false, as std::sort demands.
  return small[0] != small[1] ? small[0] < small[1] : a > b;
}

}  // namespace

const IniDataValue* IniDataSection::Get(std::string_view key) const {
  const auto entry =
      std::find_if(datas.begin(), datas.end(), [&](const auto& entry) { return entry.first == key; });
  // Points into the vector, so it holds only until a value is added to this section or removed
  // from it.
  return entry == datas.end() ? nullptr : &entry->second;
}

void IniDataSection::Set(const std::string& key, std::string value, std::optional<std::string> comment) {
  // Casting const away is allowed here, as this method itself runs on a section that isn't const.
  auto* entry = const_cast<IniDataValue*>(Get(key));
  // A new key goes to the end, while a known one keeps its place.
  if (!entry) entry = &datas.emplace_back(key, IniDataValue()).second;
  entry->value = std::move(value);
  // An empty comment that is passed clears the old one; only nullopt keeps it.
  if (comment) entry->comment = std::move(*comment);
}

void IniDataSection::Remove(std::string_view key) {
  std::erase_if(datas, [&](const auto& entry) { return entry.first == key; });
}

void IniDataParser::InitFormString(std::string_view text) {
  ClearData();
  std::string section, comment;
  // Empty lines and comments count too, so the number in the error is that of the line in the
  // text.
  for (int number = 1; !text.empty(); ++number) {
    const std::size_t end = std::min(text.find('\n'), text.size());
    const std::string_view line = StringExtend::Trim(text.substr(0, end));
    // The last line may lack its line break; min keeps the cut within the text.
    text.remove_prefix(std::min(end + 1, text.size()));
    // The first sign splits the line, so a=b=c gives the key a and the value b=c.
    const std::size_t equals = line.find('=');
    if (line.empty()) continue;
    if (IsComment(line)) {
      comment = line;  // for all values up to the next one
    } else if (line.starts_with('[') && line.ends_with(']') && line.size() > 1) {
      // "[]" leads back to the section without a name. A header alone stores nothing; the section
      // comes into being with its first value.
      section = line.substr(1, line.size() - 2);
    } else if (equals != std::string_view::npos) {
      // If a key occurs twice in a section, the later value and comment win at the earlier place.
      Set(section, std::string(StringExtend::Trim(line.substr(0, equals))),
          std::string(StringExtend::Trim(line.substr(equals + 1))), comment);
    } else {
      throw std::invalid_argument(fmt::format("initialize is error : {} 行填写错误, {}", number, HintString));
    }
  }
}

void IniDataParser::InitFormBuffer(std::string_view bytes, const std::string& encoding) {
  // Conversion comes first, so a wrong encoding throws before the old data is cleared. UTF-8 input
  // is checked in this way too.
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
  // try_emplace leaves a section that exists untouched and otherwise makes one that bears its own
  // key as name.
  configData_.try_emplace(section, IniDataSection{section})
      .first->second.Set(key, std::move(value), std::move(comment));
}

const IniDataSection* IniDataParser::GetSection(const std::string& section) const {
  const auto found = configData_.find(section);
  return found == configData_.end() ? nullptr : &found->second;
}

const IniDataValue* IniDataParser::GetValue(const std::string& section, std::string_view key) const {
  const IniDataSection* values = GetSection(section);
  return values ? values->Get(key) : nullptr;
}

std::optional<std::string> IniDataParser::Get(const std::string& section, std::string_view key) const {
  const IniDataValue* value = GetValue(section, key);
  return value ? std::optional(value->value) : std::nullopt;
}

void IniDataParser::Remove(const std::string& section, std::string_view key) {
  const auto found = configData_.find(section);
  // A section that loses its last value stays, and GetString still writes its header.
  if (found != configData_.end()) found->second.Remove(key);
}

std::string IniDataParser::GetString() const {
  std::vector<std::string> names;
  for (const auto& [name, values] : configData_) names.push_back(name);
  // The map sorts by bytes, with "Zoo" before "alpha", so the names are sorted anew. The empty
  // name comes first, which its values need: without a header they would otherwise fall into the
  // section before them.
  std::sort(names.begin(), names.end(), IsBefore);
  std::string text;
  for (const std::string& name : names) {
    if (!name.empty()) text += "[" + name + "]\n";
    for (const auto& [key, value] : configData_.at(name).datas) {
      if (!value.comment.empty()) text += value.comment + "\n";
      text += key + "=" + value.value + "\n";
    }
  }
  return text;
}

}  // namespace velomir
