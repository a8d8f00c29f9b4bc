#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace velomir {

// A calendar date and time of day where the player is.
struct DateTime {
  int year = 1970, month = 1, day = 1;
  int hour = 0, minute = 0, second = 0, millisecond = 0;
  auto operator<=>(const DateTime&) const = default;
};

// The current time, the server's clock, and dates and durations as texts. A time stamp counts whole seconds
// since 1970-01-01 00:00:00 UTC; the rules of time zones matter only for dates.
class DateTimeMgr {
 public:
  static std::int64_t GetCurrTimestamp();
  static std::string GetCurrTimestampInfo() { return std::to_string(GetCurrTimestamp()); }

  // The server's replies set its clock. It runs on from then, whatever the player does to the device's.
  static void SetServerCurrTimestamp(std::int64_t serverCurrTimeStamp);
  static std::int64_t GetServerCurrTimestamp();
  static DateTime GetServerCurrDateTime() { return GetDateTime(GetServerCurrTimestamp()); }
  static int GetServerTimeOffset();              // the device's clock minus the server's, in seconds
  static std::int64_t GetServerTickTimeStamp();  // what the server said last

  // Seconds from now until a time stamp, and the days begun until then.
  static std::int64_t GetCurrTimeInterval(std::int64_t timeStamp) { return timeStamp - GetCurrTimestamp(); }
  static std::int64_t GetServerCurrTimeInterval(std::int64_t timeStamp) {
    return timeStamp - GetServerCurrTimestamp();
  }
  static int GetInteralDay(std::int64_t timeStamp);
  // The server's days begin at this hour of UTC.
  static void SetServerDayBegin(int hour);
  static std::int64_t GetServerNextDay();

  static DateTime GetDateTime(std::int64_t timeStamp);
  static DateTime GetCurrDateTime();
  static int GetNowYear() { return GetCurrDateTime().year; }
  static int GetNowMonth() { return GetCurrDateTime().month; }
  static int GetNowDay() { return GetCurrDateTime().day; }
  static int GetNowHour() { return GetCurrDateTime().hour; }
  static int GetNowMinute() { return GetCurrDateTime().minute; }
  static int GetNowSecond() { return GetCurrDateTime().second; }
  static int GetNowMillisecond() { return GetCurrDateTime().millisecond; }
  static double GetTimeStamp(const DateTime& date);
  static double GetTimeStampInMilliSecond(const DateTime& date) { return GetTimeStamp(date) * 1000; }
  static float Millisecond2Second(std::uint32_t milliseconds) { return milliseconds / 1000.f; }
  static int GetCurrTimeZone();  // whole hours east of Greenwich, today

  // Dates as texts of the form 20240307. What is none throws.
  static int GetYearByDateStr(std::string_view dateStr);
  static int GetMonthByDateStr(std::string_view dateStr);
  static int GetDayByDateStr(std::string_view dateStr);
  static DateTime GetDateTimeBy_yyyyMMddStr(std::string_view dateStr);
  // Calendar months from one date to another; days don't count.
  static int GetMonthDuration(std::string_view oldDate, std::string_view newDate);
  static int GetMonthDuration(const DateTime& oldDate, const DateTime& newDate);
  // These keep the time of day.
  static DateTime FirstDayOfMonth(DateTime date);
  static DateTime LastDayOfMonth(DateTime date);

  // Durations in seconds, and their parts.
  static void GetIntervalHMS(std::int64_t interval, int& hour, int& minute, int& second);
  static void GetIntervalMS(std::int64_t interval, int& minute, int& second);
  static std::string GetTimeLeftText(std::int64_t interval);       // 02:05, and from an hour on 01:02:05
  static std::string GetIntervalHMSTextEn(std::int64_t interval);  // 01:02:05
  static std::string GetIntervalHMSTextCn(std::int64_t interval);  // 01：02：05
  static std::string GetIntervalMSTextEn(std::int64_t interval);   // 62:05
  static std::string GetIntervalMSTextCn(std::int64_t interval);   // 62：05

  static std::string DateTimeToSimpleString(const DateTime& date);         // 2024/03/07
  static std::string GetIntervalDateSimpleString(std::int64_t timeStamp);  // 2024/03/07
  static std::string DateTimeToMMdd(const DateTime& date);                 // 03/07
  static std::string DateTimeToYYYYMMDD(const DateTime& date);             // 20240307
  static std::string DateTimeToString(const DateTime& date);               // 2024/03/07 09:05:02
  static std::string TimestampToString(std::int64_t endTimestamp);         // 2024/03/07 09:05:02
  static std::string DateTimeToDetailString(const DateTime& date);  // 2024/03/07 09:05:02:1230 Thursday
  static std::string GetMSMTimeUID();  // minute, second and millisecond of now, joined
};

}  // namespace velomir
