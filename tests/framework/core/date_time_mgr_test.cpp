#include "framework/core/date_time_mgr.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

#include "engine/base/clock.h"

namespace velomir {
namespace {

constexpr std::int64_t kWinter = 1'709'802'302;  // 2024-03-07 09:05:02 UTC
constexpr std::int64_t kSummer = 1'720'343'102;  // 2024-07-07 09:05:02 UTC

class DateTimeMgrTest : public testing::Test {
 protected:
  DateTimeMgrTest() {
    UseZone("Europe/Berlin");
    Clock::HoldStill(kWinter * 1000 + 123);
  }
  ~DateTimeMgrTest() override { Clock::Release(); }
  static void UseZone(const char* name) { setenv("TZ", name, 1); }
};

TEST_F(DateTimeMgrTest, TimeStampsIgnoreTheZoneAndDatesFollowIt) {
  EXPECT_EQ(DateTimeMgr::GetCurrTimestamp(), kWinter);
  EXPECT_EQ(DateTimeMgr::GetCurrTimeZone(), 1);
  Clock::HoldStill(kSummer * 1000);
  EXPECT_EQ(DateTimeMgr::GetCurrTimestamp(), kSummer);
  EXPECT_EQ(DateTimeMgr::GetCurrTimeZone(), 2);
  EXPECT_EQ(DateTimeMgr::TimestampToString(kWinter), "2024/03/07 10:05:02");
  EXPECT_EQ(DateTimeMgr::TimestampToString(kSummer), "2024/07/07 11:05:02");
  for (const std::int64_t stamp : {kWinter, kSummer, std::int64_t{0}, std::int64_t{4'102'444'800}}) {
    EXPECT_EQ(DateTimeMgr::GetTimeStamp(DateTimeMgr::GetDateTime(stamp)), stamp);
  }
  UseZone("America/New_York");
  EXPECT_EQ(DateTimeMgr::GetIntervalDateSimpleString(kWinter - 5 * 3600), "2024/03/06");
}

TEST_F(DateTimeMgrTest, FollowsTheServersClock) {
  EXPECT_EQ(DateTimeMgr::GetServerCurrTimestamp(), kWinter);
  DateTimeMgr::SetServerCurrTimestamp(kWinter - 100);
  EXPECT_EQ(DateTimeMgr::GetServerTimeOffset(), 100);
  Clock::Advance(10);
  EXPECT_EQ(DateTimeMgr::GetServerCurrTimestamp(), kWinter - 90);
  Clock::JumpWallClock(86'400'000);
  EXPECT_EQ(DateTimeMgr::GetServerCurrTimestamp(), kWinter - 90);
  Clock::JumpWallClock(-86'400'000);
  EXPECT_EQ(DateTimeMgr::GetServerCurrTimeInterval(kWinter - 100), -10);
  EXPECT_EQ(DateTimeMgr::GetCurrTimeInterval(kWinter), -10);
  EXPECT_EQ(DateTimeMgr::GetInteralDay(kWinter - 89), 1);
  EXPECT_EQ(DateTimeMgr::GetInteralDay(kWinter - 90 + 2 * 86400), 2);
  const std::int64_t midnight = kWinter / 86400 * 86400;
  for (const auto& [now, next] : {std::pair{7, 8}, {8, 32}, {23, 32}}) {
    DateTimeMgr::SetServerDayBegin(8);
    DateTimeMgr::SetServerCurrTimestamp(midnight + now * 3600);
    EXPECT_EQ(DateTimeMgr::GetServerNextDay(), midnight + next * 3600);
  }
}

TEST_F(DateTimeMgrTest, WritesDurations) {
  const std::tuple<std::int64_t, const char*, const char*> cases[] = {{3725, "01:02:05", "62:05"},
                                                                      {360'000, "100:00:00", "6000:00"},
                                                                      {0, "00:00:00", "00:00"},
                                                                      {-65, "00:-01:-05", "-01:-05"}};
  for (const auto& [seconds, hours, minutes] : cases) {
    EXPECT_EQ(DateTimeMgr::GetIntervalHMSTextEn(seconds), hours);
    EXPECT_EQ(DateTimeMgr::GetIntervalMSTextEn(seconds), minutes);
  }
  EXPECT_EQ(DateTimeMgr::GetIntervalHMSTextCn(3725), "01：02：05");
}

TEST_F(DateTimeMgrTest, WritesDates) {
  const DateTime now = DateTimeMgr::GetCurrDateTime();
  EXPECT_EQ(DateTimeMgr::DateTimeToDetailString(now), "2024/03/07 10:05:02:1230 Thursday");
  EXPECT_EQ(DateTimeMgr::DateTimeToMMdd(now), "03/07");
  EXPECT_EQ(DateTimeMgr::DateTimeToYYYYMMDD(now), "20240307");
  EXPECT_EQ(DateTimeMgr::GetMSMTimeUID(), "52123");
}

TEST_F(DateTimeMgrTest, ReadsDateTexts) {
  EXPECT_EQ(DateTimeMgr::GetDateTimeBy_yyyyMMddStr("20240307"), (DateTime{2024, 3, 7}));
  for (const char* text : {"", "2024037", "2024 3 7", "20241301", "20230229", "2024-1-1", "abcdefgh"}) {
    EXPECT_THROW(DateTimeMgr::GetDateTimeBy_yyyyMMddStr(text), std::invalid_argument) << text;
  }
  EXPECT_EQ(DateTimeMgr::GetMonthDuration("20231130", "20240102"), 2);
}

TEST_F(DateTimeMgrTest, FindsTheEndsOfAMonth) {
  const DateTime date{2024, 2, 10, 15, 30};
  EXPECT_EQ(DateTimeMgr::FirstDayOfMonth(date), (DateTime{2024, 2, 1, 15, 30}));
  EXPECT_EQ(DateTimeMgr::LastDayOfMonth(date), (DateTime{2024, 2, 29, 15, 30}));
}

}  // namespace
}  // namespace velomir
