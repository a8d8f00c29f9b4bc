#include "framework/core/string_util.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/base/utf8.h"

namespace velomir {
namespace {

std::vector<SplitUtil::List> SplitGroups(std::string_view text, char open, char close) {
  std::vector<SplitUtil::List> groups;
  for (std::string& group : SplitUtil::SplitAt(text.substr(std::min<std::size_t>(1, text.size())), open)) {
    std::erase(group, close);
    groups.push_back(SplitUtil::SplitOneArray(group));
  }
  return groups;
}

// White space of every script, and marks that nobody sees: pasted texts have both.
bool IsBlank(char32_t letter) {
  constexpr std::pair<char32_t, char32_t> kBlanks[] = {
      {U'\t', U'\r'},   {U' ', U' '},     {0x85, 0x85},     {0xa0, 0xa0},     {0x1680, 0x1680},
      {0x2000, 0x200f}, {0x2028, 0x202f}, {0x205f, 0x206f}, {0x3000, 0x3000}, {0xfeff, 0xfeff}};
  return std::ranges::any_of(
      kBlanks, [&](const auto& range) { return letter >= range.first && letter <= range.second; });
}

}  // namespace

std::string_view StringExtend::Trim(std::string_view text) {
  const std::size_t size = text.size();
  std::size_t start = size, end = size;
  for (std::string_view rest = text; !rest.empty();) {
    const std::size_t at = size - rest.size();
    if (IsBlank(TakeLetter(rest))) continue;
    start = std::min(start, at);
    end = size - rest.size();
  }
  return text.substr(start, end - start);
}

Payload StringExtend::ToValueByType(std::string_view text, std::string_view type) {
  if (type == "string") return text;
  if (type == "bool") return ToBool(text);
  if (type == "byte") return To<std::uint8_t>(text);
  if (type == "sbyte") return To<std::int8_t>(text);
  if (type == "short") return To<std::int16_t>(text);
  if (type == "ushort") return To<std::uint16_t>(text);
  if (type == "int") return To<std::int32_t>(text);
  if (type == "uint") return To<std::uint32_t>(text);
  if (type == "long") return To<std::int64_t>(text);
  if (type == "ulong") return To<std::uint64_t>(text);
  if (type == "float") return To<float>(text);
  if (type == "double") return To<double>(text);
  return nullptr;
}

SplitUtil::List SplitUtil::SplitAt(std::string_view text, char separator) {
  List pieces;
  for (;;) {
    const std::size_t end = text.find(separator);
    pieces.emplace_back(text.substr(0, end));
    if (end == std::string_view::npos) return pieces;
    text.remove_prefix(end + 1);
  }
}

SplitUtil::List SplitUtil::SplitOneArray(std::string_view parserStr) {
  std::string text(parserStr);
  std::erase_if(text, [](char c) { return c == '[' || c == ']'; });
  List items = SplitAt(text, ',');
  for (std::string& item : items) item = std::string(StringExtend::Trim(item));
  return items;
}

std::vector<SplitUtil::List> SplitUtil::SplitTwoArray(std::string_view parserStr) {
  return SplitGroups(parserStr, '[', ']');
}

std::vector<SplitUtil::List> SplitUtil::SplitDictionaryTwoArray(std::string_view parserStr) {
  return SplitGroups(parserStr, '{', '}');
}

std::map<std::string, std::string> SplitUtil::SplitDictionary(std::string_view parserStr) {
  std::map<std::string, std::string> dictionary;
  for (const List& group : SplitDictionaryTwoArray(parserStr)) {
    if (!dictionary.emplace(group.at(0), group.at(1)).second) {
      throw std::invalid_argument("a key repeats: " + group[0]);
    }
  }
  return dictionary;
}

bool TextUtil::IsIllegalText(std::string_view text) {
  return !std::all_of(text.begin(), text.end(), [](char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
  });
}

}  // namespace velomir
