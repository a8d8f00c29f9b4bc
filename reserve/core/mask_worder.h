#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace velomir {

// Puts "*" for every character of forbidden words. Of several that begin at one place, the first of the list
// counts.
class MaskWorder {
 public:
  // White space around the words doesn't matter.
  explicit MaskWorder(const std::vector<std::string>& content);
  bool Search(std::string_view rawStr) const;  // true when the text is clean
  std::string Replace(std::string_view rawStr) const;

 private:
  std::vector<std::string> maskWordLib_;
};

// The same for long lists. Of several words that begin at one place, the shortest counts.
class DFAMaskWorder {
 public:
  explicit DFAMaskWorder(const std::vector<std::string>& content);
  bool Search(std::string_view content) const;  // true when a word is found
  std::string Replace(std::string_view content) const;

 private:
  struct DFANode {
    std::map<char, DFANode> nodes;
    bool isEnd = false;
  };
  // The length of the word at the beginning of a text, or 0.
  std::size_t Match(std::string_view text) const;

  DFANode rootNode_;
};

}  // namespace velomir
