#include "app/config/written.h"

#include <gtest/gtest.h>

#include "app/config/text.h"
#include "app/support/load_tables.h"

namespace velomir {
namespace {

struct WrittenTest : testing::Test {
  WrittenTest() { LoadTables(); }
};

TEST_F(WrittenTest, WritesAmountsAsTheyAre) {
  const std::pair<std::string, std::string> cases[] = {
      {WriteNumber(3000), "3,000"},
      {WriteProgress(0, 3000), "0/3,000"},
      {WriteFactor(3), "×3"},
      {WriteMoney(1), "$1"},
      {WriteMoney(1.5), "$1.50"},
      {WriteMoney(0.1f + 0.2f), "$0.30"},
      {WriteMoney(1234.999), "$1,235"},
      {WriteMoney("EUR", 4.5), "€4.50"},
      {WriteMoney("CHF", 5), "CHF 5"},
      {WriteMoney("VND", 500'000), "₫500,000"},
      {WriteCents(1), "1.00"},
      {WriteCents(1.999), "2.00"},
      {WritePercent(0.25f), "25%"},
      {WritePercent(0.002f), "0.2%"},
      {WritePercent(0.00004), "0.004%"},
      {WritePercent(2.5e-9), "0.00000025%"},
      {WritePercent(1), "100%"},
      {WritePercent(1 / 3.), "33.33%"},
      {WritePercent(0), "0%"},
      {WriteDuration(60), GetText("Duration_Minutes", 1)},
      {WriteDuration(300), GetText("Duration_Minutes", 5)},
      {WriteDuration(3600), GetText("Duration_Hours", 1)},
      {WriteDuration(7500), GetText("Duration_Hours", 2) + " " + GetText("Duration_Minutes", 5)},
      {WriteDuration(14 * 86400), GetText("Duration_Days", 14)},
  };
  for (const auto& [written, expected] : cases) EXPECT_EQ(written, expected);
}

TEST_F(WrittenTest, NamesTheYearOfDaysInAnotherOne) {
  const auto stampOf = [](const DateTime& date) {
    return static_cast<std::int64_t>(DateTimeMgr::GetTimeStamp(date));
  };
  DateTimeMgr::SetServerCurrTimestamp(stampOf({2026, 12, 30, 12}));
  EXPECT_EQ(WriteDay(stampOf({2026, 12, 31, 23})), "31 " + GetText("Month_12"));
  EXPECT_EQ(WriteDay(stampOf({2027, 1, 7})), "7 " + GetText("Month_1") + " 2027");
  EXPECT_EQ(WriteDayTime(stampOf({2026, 12, 31, 9, 5})), "31 " + GetText("Month_12") + ", 09:05");
}

}  // namespace
}  // namespace velomir
