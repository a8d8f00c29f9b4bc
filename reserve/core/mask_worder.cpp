#include "reserve/core/mask_worder.h"

#include <algorithm>

#include "engine/base/utf8.h"
#include "framework/core/string_util.h"

namespace velomir {
namespace {

// Words are compared as bytes: one that begins a character ends one too. `match` gives the length of the word
// at the beginning of a text.
template<class Match>
std::string Mask(std::string_view text, const Match& match) {
  std::string masked;
  while (!text.empty()) {
    const std::size_t length = match(text);
    if (length == 0) {
      masked += text.front();
    } else {
      const std::string_view word = text.substr(0, length);
      masked.append(std::count_if(word.begin(), word.end(), IsFirstByte), '*');
    }
    text.remove_prefix(std::max<std::size_t>(1, length));
  }
  return masked;
}

}  // namespace

MaskWorder::MaskWorder(const std::vector<std::string>& content) {
  for (const std::string& word : content) {
    const std::string_view trimmed = StringExtend::Trim(word);
    if (!trimmed.empty()) maskWordLib_.emplace_back(trimmed);
  }
}

bool MaskWorder::Search(std::string_view rawStr) const {
  return std::none_of(maskWordLib_.begin(), maskWordLib_.end(),
                      [&](const std::string& word) { return rawStr.find(word) != std::string_view::npos; });
}

std::string MaskWorder::Replace(std::string_view rawStr) const {
  return Mask(rawStr, [&](std::string_view text) -> std::size_t {
    const auto found = std::find_if(maskWordLib_.begin(), maskWordLib_.end(),
                                    [&](const std::string& word) { return text.starts_with(word); });
    return found == maskWordLib_.end() ? 0 : found->size();
  });
}

DFAMaskWorder::DFAMaskWorder(const std::vector<std::string>& content) {
  for (const std::string& word : content) {
    DFANode* node = &rootNode_;
    for (const char c : word) node = &node->nodes[c];
    node->isEnd = !word.empty() || node->isEnd;
  }
}

std::size_t DFAMaskWorder::Match(std::string_view text) const {
  const DFANode* node = &rootNode_;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const auto next = node->nodes.find(text[i]);
    if (next == node->nodes.end()) return 0;
    node = &next->second;
    if (node->isEnd) return i + 1;
  }
  return 0;
}

bool DFAMaskWorder::Search(std::string_view content) const {
  for (; !content.empty(); content.remove_prefix(1)) {
    if (Match(content) > 0) return true;
  }
  return false;
}

std::string DFAMaskWorder::Replace(std::string_view content) const {
  return Mask(content, [&](std::string_view text) { return Match(text); });
}

}  // namespace velomir
