/*
 * Runs the same words and texts through a list search and a tree search, which mask one star per
 * character but differ in detail.
 */
#include "reserve/core/mask_worder.h"

#include <gtest/gtest.h>

namespace velomir {
namespace {

struct Case {
  std::vector<std::string> words;
  std::string text, byList, byTree;
};

TEST(MaskWorder, MasksForbiddenWords) {
  // The list trims " ab ", while the tree masks its spaces too. With "abc" and "ab" the tree stops
  // at the shorter word.
  const Case cases[] = {
      {{"bad"}, "this is bad", "this is ***", "this is ***"},
      {{"Bad"}, "bad", "bad", "bad"},
      {{" ab ", ""}, "a ab c", "a ** c", "a****c"},
      {{"abc", "ab"}, "abc", "***", "**c"},
      {{"abc"}, "aabc", "a***", "a***"},
      {{"abcd", "bc"}, "abc", "a**", "a**"},
      {{"坏话"}, "说坏话吧", "说**吧", "说**吧"},
  };
  for (const auto& [words, text, byList, byTree] : cases) {
    const MaskWorder list(words);
    const DFAMaskWorder tree(words);
    EXPECT_EQ(list.Replace(text), byList);
    // The two Search methods answer oppositely: true means nothing found here, but something found
    // in the tree.
    EXPECT_EQ(list.Search(text), byList == text);
    EXPECT_EQ(tree.Replace(text), byTree);
    EXPECT_EQ(tree.Search(text), byTree != text);
  }
}

}  // namespace
}  // namespace velomir
