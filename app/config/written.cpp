#include "app/config/written.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <string_view>
#include <utility>

#include "app/config/text.h"
#include "framework/core/unit_convert_util.h"

namespace velomir {
namespace {

constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;

// The signs that stand for one currency alone. Others are told by their codes.
constexpr std::pair<std::string_view, std::string_view> kSigns[] = {
    {"USD", "$"},  {"EUR", "€"},   {"GBP", "£"},   {"JPY", "¥"}, {"INR", "₹"}, {"BRL", "R$"}, {"CAD", "CA$"},
    {"AUD", "A$"}, {"MXN", "MX$"}, {"RUB", "₽"}, {"TRY", "₺"}, {"VND", "₫"}, {"KRW", "₩"},  {"PHP", "₱"},
};

std::string GetSign(const std::string& currency) {
  const auto* known =
      std::ranges::find(kSigns, currency, &std::pair<std::string_view, std::string_view>::first);
  if (known != std::end(kSigns)) return std::string(known->second);
  const bool isWord = std::ranges::all_of(currency, [](unsigned char sign) { return std::isalpha(sign); });
  return currency + (isWord ? " " : "");
}

}  // namespace

std::string WriteNumber(double number) {
  return UnitConvertUtil::GroupDigits(std::llround(number));
}

std::string WriteProgress(double reached, double goal) {
  return WriteNumber(reached) + "/" + WriteNumber(goal);
}

std::string WriteFactor(int factor) {
  return "×" + WriteNumber(factor);
}

// Two digits after the point, or the first two that say something: no chance is written as nothing.
std::string WritePercent(double share) {
  const double percent = share * 100;
  const int digits = percent > 0 && percent < 1 ? 1 - static_cast<int>(std::floor(std::log10(percent))) : 2;
  std::string text = fmt::format("{:.{}f}", percent, digits);
  text.erase(text.find_last_not_of('0') + 1);
  if (text.back() == '.') text.pop_back();
  return text + "%";
}

std::string WriteMoney(double dollars) {
  return WriteMoney("$", dollars);
}

std::string WriteMoney(const std::string& currency, double amount) {
  const bool isWhole = std::llround(amount * 100) % 100 == 0;
  return GetSign(currency) + (isWhole ? WriteNumber(amount) : WriteCents(amount));
}

std::string WriteBalance(double dollars) {
  return "$" + WriteCents(dollars);
}

std::string WriteCents(double amount) {
  const std::int64_t cents = std::llround(amount * 100);
  return fmt::format("{}.{:02}", WriteNumber(static_cast<double>(cents / 100)), cents % 100);
}

std::string WriteDuration(std::int64_t seconds) {
  if (seconds >= 2 * kDay) return GetText("Duration_Days", seconds / kDay);
  const std::int64_t hours = seconds / kHour, minutes = seconds % kHour / kMinute;
  if (hours == 0) return GetText("Duration_Minutes", minutes);
  const std::string whole = GetText("Duration_Hours", hours);
  return minutes == 0 ? whole : whole + " " + GetText("Duration_Minutes", minutes);
}

std::string WriteDay(const DateTime& date) {
  const std::string day = fmt::format("{} {}", date.day, GetText(fmt::format("Month_{}", date.month)));
  return date.year == DateTimeMgr::GetServerCurrDateTime().year ? day : fmt::format("{} {}", day, date.year);
}

std::string WriteDay(std::int64_t time) {
  return WriteDay(DateTimeMgr::GetDateTime(time));
}

std::string WriteTime(std::int64_t time) {
  const DateTime date = DateTimeMgr::GetDateTime(time);
  return fmt::format("{:02}:{:02}", date.hour, date.minute);
}

std::string WriteDayTime(std::int64_t time) {
  return WriteDay(time) + ", " + WriteTime(time);
}

}  // namespace velomir
