#include "framework/core/string_util.h"

#include <algorithm>
#include <stdexcept>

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

}  // namespace

std::string_view StringExtend::Trim(std::string_view text) {
  static constexpr std::string_view kWhite = " \t\r\n\v\f";
  const std::size_t start = std::min(text.find_first_not_of(kWhite), text.size());
  return text.substr(start, text.find_last_not_of(kWhite) + 1 - start);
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
