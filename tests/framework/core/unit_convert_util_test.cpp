#include "framework/core/unit_convert_util.h"

#include <gtest/gtest.h>

#include <limits>

namespace velomir {
namespace {

using Unit = UnitConvertUtil;
using UnitText = UnitStringConvertUtil;

TEST(UnitConvertUtil, NamesEveryUnit) {
  const std::pair<int, const char*> cases[] = {{0, ""},     {1, "K"},   {4, "T"},   {5, "aa"},
                                               {14, "aj "}, {30, "az"}, {31, "ba"}, {56, "bz"},
                                               {57, "ca"},  {81, "cy"}, {82, "da"}, {106, "dy"}};
  for (const auto& [index, suffix] : cases) EXPECT_EQ(Unit::UnitSuffixs(index), suffix);
}

TEST(UnitConvertUtil, ShortensNumbers) {
  struct Case {
    double value;
    const char *whole, *twoDigits;
  };
  const Case cases[] = {
      {0.5, "0", "1"},
      {999, "999", "999"},
      {999.7, "999", "1000"},
      {1000, "1000", "1000"},
      {1500, "1K", "1.50K"},
      {999'999, "999K", "1000.00K"},
      {1'000'000, "1000K", "1000.00K"},
      {1'000'001, "1M", "1.00M"},
      {12'345'678, "12M", "12.35M"},
      {1.5e43, "15aj ", "15.00aj "},
  };
  for (const auto& [value, whole, twoDigits] : cases) {
    EXPECT_EQ(Unit::ConvertIntUnit(value), whole);
    EXPECT_EQ(Unit::ConvertFloatUnitStr(value, 2), twoDigits);
  }
  Unit::ConvertIntUnit(std::numeric_limits<double>::infinity());
}

TEST(UnitConvertUtil, GroupsDigits) {
  const std::pair<std::int64_t, const char*> cases[] = {{0, "0"},
                                                        {999, "999"},
                                                        {1000, "1,000"},
                                                        {999'999, "999,999"},
                                                        {1'000'000, "1,000,000"},
                                                        {1'000'001, "1,001K"},
                                                        {1'234'567, "1,235K"},
                                                        {123'456'789, "123,457K"},
                                                        {1'000'000'000, "1,000,000K"},
                                                        {1'234'567'890, "1,235M"},
                                                        {-123'456, "-123,456"}};
  for (const auto& [value, text] : cases) EXPECT_EQ(Unit::ConvertUnit(value), text);
  EXPECT_EQ(Unit::ConvertFloatUnit(12.5), "12.50");
  EXPECT_EQ(Unit::ConvertFloatUnit(1000.9), "1,000");
  EXPECT_EQ(Unit::ConvertFloatUnit(5'000'000'000), "5,000M");
}

TEST(UnitStringConvertUtil, ShortensTexts) {
  const std::tuple<const char*, const char*, const char*> cases[] = {
      {"", "", ".00"},
      {"12.5", "12", "12.00"},
      {"999.99", "999", "999.00"},
      {"1234.5", "1,234", "1,234"},
      {"1000000", "1,000K", "1,000K"},
      {"1234567890", "1,234M", "1,234M"},
  };
  for (const auto& [value, whole, real] : cases) {
    EXPECT_EQ(UnitText::ConvertIntUnit(value), whole);
    EXPECT_EQ(UnitText::ConvertFloatUnit(value), real);
  }
  EXPECT_TRUE(UnitText::ConvertUnit(std::string(400, '9')).ends_with("999dy"));
}

}  // namespace
}  // namespace velomir
