#include "framework/core/date_time_mgr.h"

#include <fmt/format.h>

#include <charconv>
#include <chrono>
#include <cmath>
#include <ctime>
#include <stdexcept>

#include "engine/base/clock.h"
#include "engine/base/global.h"

namespace velomir {
namespace {

struct ServerClock {
  std::int64_t lastStamp = 0;
  double heardAt = 0;         // on the clock that nobody can set
  std::int64_t dayBegin = 0;  // seconds after midnight in UTC
};

std::tm LocalTime(std::int64_t timeStamp) {
  const std::time_t seconds = timeStamp;
  std::tm local{};
  tzset();  // the player may have travelled since the last call
  localtime_r(&seconds, &local);
  return local;
}

int ReadDigits(std::string_view dateStr, std::size_t start, std::size_t count) {
  int number = 0;
  if (dateStr.size() >= start + count) {
    const char* end = dateStr.data() + start + count;
    if (std::from_chars(end - count, end, number).ptr == end && number >= 0) return number;
  }
  throw std::invalid_argument("not a date: " + std::string(dateStr.substr(0, 8)));
}

std::chrono::year_month_day Calendar(const DateTime& date) {
  return std::chrono::year(date.year) / date.month / date.day;
}

// At least two digits after the sign.
std::string Two(std::int64_t number) {
  return fmt::format("{}{:02}", number < 0 ? "-" : "", std::abs(number));
}

std::string HoursMinutesSeconds(std::int64_t interval, std::string_view colon) {
  int hour, minute, second;
  DateTimeMgr::GetIntervalHMS(interval, hour, minute, second);
  return fmt::format("{}{}{}{}{}", Two(hour), colon, Two(minute), colon, Two(second));
}

std::string MinutesSeconds(std::int64_t interval, std::string_view colon) {
  int minute, second;
  DateTimeMgr::GetIntervalMS(interval, minute, second);
  return fmt::format("{}{}{}", Two(minute), colon, Two(second));
}

constexpr std::string_view kWideColon = "：";

}  // namespace

std::int64_t DateTimeMgr::GetCurrTimestamp() {
  return Clock::UtcMillis() / 1000;
}

void DateTimeMgr::SetServerCurrTimestamp(std::int64_t serverCurrTimeStamp) {
  ServerClock& clock = Globals::Get<ServerClock>();
  clock.lastStamp = serverCurrTimeStamp;
  clock.heardAt = Clock::Seconds();
}

std::int64_t DateTimeMgr::GetServerCurrTimestamp() {
  const ServerClock& clock = Globals::Get<ServerClock>();
  if (!clock.lastStamp) return GetCurrTimestamp();
  return clock.lastStamp + static_cast<std::int64_t>(Clock::Seconds() - clock.heardAt);
}
int DateTimeMgr::GetServerTimeOffset() {
  return static_cast<int>(GetCurrTimestamp() - GetServerCurrTimestamp());
}
std::int64_t DateTimeMgr::GetServerTickTimeStamp() {
  return Globals::Get<ServerClock>().lastStamp;
}

void DateTimeMgr::SetServerDayBegin(int hour) {
  Globals::Get<ServerClock>().dayBegin = hour * 3600;
}
std::int64_t DateTimeMgr::GetServerNextDay() {
  constexpr std::int64_t kDay = 86400;
  const std::int64_t begin = Globals::Get<ServerClock>().dayBegin;
  return ((GetServerCurrTimestamp() - begin) / kDay + 1) * kDay + begin;
}

int DateTimeMgr::GetInteralDay(std::int64_t timeStamp) {
  return static_cast<int>(std::ceil(GetServerCurrTimeInterval(timeStamp) / 86400.0));
}

DateTime DateTimeMgr::GetDateTime(std::int64_t timeStamp) {
  const std::tm local = LocalTime(timeStamp);
  return {local.tm_year + 1900, local.tm_mon + 1, local.tm_mday, local.tm_hour, local.tm_min, local.tm_sec};
}

DateTime DateTimeMgr::GetCurrDateTime() {
  const std::int64_t now = Clock::UtcMillis();
  DateTime date = GetDateTime(now / 1000);
  date.millisecond = static_cast<int>(now % 1000);
  return date;
}

double DateTimeMgr::GetTimeStamp(const DateTime& date) {
  std::tm local{};
  local.tm_year = date.year - 1900;
  local.tm_mon = date.month - 1;
  local.tm_mday = date.day;
  local.tm_hour = date.hour;
  local.tm_min = date.minute;
  local.tm_sec = date.second;
  local.tm_isdst = -1;
  return static_cast<double>(std::mktime(&local)) + date.millisecond / 1000.0;
}

int DateTimeMgr::GetCurrTimeZone() {
  return static_cast<int>(LocalTime(GetCurrTimestamp()).tm_gmtoff / 3600);
}

int DateTimeMgr::GetYearByDateStr(std::string_view dateStr) {
  return ReadDigits(dateStr, 0, 4);
}
int DateTimeMgr::GetMonthByDateStr(std::string_view dateStr) {
  return ReadDigits(dateStr, 4, 2);
}
int DateTimeMgr::GetDayByDateStr(std::string_view dateStr) {
  return ReadDigits(dateStr, 6, 2);
}

DateTime DateTimeMgr::GetDateTimeBy_yyyyMMddStr(std::string_view dateStr) {
  const DateTime date{GetYearByDateStr(dateStr), GetMonthByDateStr(dateStr), GetDayByDateStr(dateStr)};
  if (!Calendar(date).ok()) throw std::invalid_argument("no such date: " + std::string(dateStr.substr(0, 8)));
  return date;
}

int DateTimeMgr::GetMonthDuration(std::string_view oldDate, std::string_view newDate) {
  return GetMonthDuration(DateTime{GetYearByDateStr(oldDate), GetMonthByDateStr(oldDate)},
                          DateTime{GetYearByDateStr(newDate), GetMonthByDateStr(newDate)});
}

int DateTimeMgr::GetMonthDuration(const DateTime& oldDate, const DateTime& newDate) {
  return (newDate.year - oldDate.year) * 12 + newDate.month - oldDate.month;
}

DateTime DateTimeMgr::FirstDayOfMonth(DateTime date) {
  date.day = 1;
  return date;
}

DateTime DateTimeMgr::LastDayOfMonth(DateTime date) {
  const std::chrono::year_month_day last = std::chrono::year(date.year) / date.month / std::chrono::last;
  date.day = static_cast<int>(static_cast<unsigned>(last.day()));
  return date;
}

void DateTimeMgr::GetIntervalHMS(std::int64_t interval, int& hour, int& minute, int& second) {
  GetIntervalMS(interval, minute, second);
  hour = minute / 60;
  minute %= 60;
}

void DateTimeMgr::GetIntervalMS(std::int64_t interval, int& minute, int& second) {
  minute = static_cast<int>(interval / 60);
  second = static_cast<int>(interval % 60);
}

std::string DateTimeMgr::GetTimeLeftText(std::int64_t interval) {
  return interval < 3600 ? GetIntervalMSTextEn(interval) : GetIntervalHMSTextEn(interval);
}
std::string DateTimeMgr::GetIntervalHMSTextEn(std::int64_t interval) {
  return HoursMinutesSeconds(interval, ":");
}
std::string DateTimeMgr::GetIntervalHMSTextCn(std::int64_t interval) {
  return HoursMinutesSeconds(interval, kWideColon);
}
std::string DateTimeMgr::GetIntervalMSTextEn(std::int64_t interval) {
  return MinutesSeconds(interval, ":");
}
std::string DateTimeMgr::GetIntervalMSTextCn(std::int64_t interval) {
  return MinutesSeconds(interval, kWideColon);
}

std::string DateTimeMgr::DateTimeToSimpleString(const DateTime& date) {
  return fmt::format("{:04}/{:02}/{:02}", date.year, date.month, date.day);
}
std::string DateTimeMgr::GetIntervalDateSimpleString(std::int64_t timeStamp) {
  return DateTimeToSimpleString(GetDateTime(timeStamp));
}
std::string DateTimeMgr::DateTimeToMMdd(const DateTime& date) {
  return fmt::format("{:02}/{:02}", date.month, date.day);
}
std::string DateTimeMgr::DateTimeToYYYYMMDD(const DateTime& date) {
  return fmt::format("{:04}{:02}{:02}", date.year, date.month, date.day);
}
std::string DateTimeMgr::DateTimeToString(const DateTime& date) {
  return fmt::format("{} {:02}:{:02}:{:02}", DateTimeToSimpleString(date), date.hour, date.minute,
                     date.second);
}
std::string DateTimeMgr::TimestampToString(std::int64_t endTimestamp) {
  return DateTimeToString(GetDateTime(endTimestamp));
}

std::string DateTimeMgr::DateTimeToDetailString(const DateTime& date) {
  static constexpr const char* kDays[] = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                          "Thursday", "Friday", "Saturday"};
  const std::chrono::weekday day = std::chrono::sys_days(Calendar(date));
  return fmt::format("{}:{:03}0 {}", DateTimeToString(date), date.millisecond, kDays[day.c_encoding()]);
}

std::string DateTimeMgr::GetMSMTimeUID() {
  const DateTime now = GetCurrDateTime();
  return fmt::format("{}{}{}", now.minute, now.second, now.millisecond);
}

}  // namespace velomir
