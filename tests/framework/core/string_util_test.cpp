#include "framework/core/string_util.h"

#include <gtest/gtest.h>

namespace velomir {
namespace {

TEST(StringExtend, ReadsNumbersAndNeverFails) {
  const std::tuple<const char*, int, double> cases[] = {
      {"42", 42, 42}, {" -42\n", -42, -42}, {"+7", 7, 7},  {"1.5", 0, 1.5}, {"12a", 0, 0},         {"", 0, 0},
      {"+-1", 0, 0},  {"1e3", 0, 1000},     {"inf", 0, 0}, {"nan", 0, 0},   {"3000000000", 0, 3e9}};
  for (const auto& [text, whole, real] : cases) {
    EXPECT_EQ(StringExtend::ToInt(text), whole) << text;
    EXPECT_EQ(StringExtend::ToDouble(text), real) << text;
  }
  EXPECT_TRUE(StringExtend::ToBool("TRUE"));
  EXPECT_FALSE(StringExtend::ToBool("True"));
  EXPECT_EQ(StringExtend::ToValueByType("300", "byte").Get<int>(), 0);
  EXPECT_TRUE(StringExtend::ToValueByType("3", "decimal").IsNone());
}

TEST(StringExtend, TrimsWhatNobodySees) {
  const std::pair<const char*, const char*> cases[] = {
      {"", ""}, {" \n", ""}, {" a b\r\n", "a b"}, {"\u00a0\u2009é\u3000\u200b", "é"}, {"\xa0", "\xa0"}};
  for (const auto& [text, trimmed] : cases) EXPECT_EQ(StringExtend::Trim(text), trimmed) << text;
}

TEST(SplitUtil, ReadsBrackets) {
  using List = SplitUtil::List;
  using Lists = std::vector<List>;
  EXPECT_EQ(SplitUtil::SplitOneArray("[1, 2,3]"), (List{"1", "2", "3"}));
  EXPECT_EQ(SplitUtil::SplitOneArray(""), (List{""}));
  EXPECT_EQ(SplitUtil::SplitTwoArray("[1,2][3,4]"), (Lists{{"1", "2"}, {"3", "4"}}));
  EXPECT_EQ(SplitUtil::SplitTwoArray("[1,2],[3,4]"), (Lists{{"1", "2", ""}, {"3", "4"}}));
  EXPECT_EQ(SplitUtil::SplitTwoArray(""), (Lists{{""}}));
  EXPECT_EQ(SplitUtil::SplitDictionary("{a,1}{b,2}"),
            (std::map<std::string, std::string>{{"a", "1"}, {"b", "2"}}));
  EXPECT_THROW(SplitUtil::SplitDictionary("{a}"), std::out_of_range);
  EXPECT_THROW(SplitUtil::SplitDictionary("{a,1}{a,2}"), std::invalid_argument);
}

TEST(TextUtil, AllowsLettersAndDigits) {
  for (const char* text : {"", "Abc123"}) EXPECT_FALSE(TextUtil::IsIllegalText(text));
  for (const char* text : {"abc_1", "a b", "{", "ä"}) EXPECT_TRUE(TextUtil::IsIllegalText(text));
}

}  // namespace
}  // namespace velomir
