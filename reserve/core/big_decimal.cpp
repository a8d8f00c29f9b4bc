#include "reserve/core/big_decimal.h"

#include <fmt/format.h>

#include <algorithm>
#include <boost/multiprecision/cpp_int.hpp>
#include <optional>
#include <stdexcept>

#include "engine/base/global.h"

namespace velomir {
namespace {

using Digits = boost::multiprecision::cpp_int;

constexpr std::size_t kMostDigits = 1'000'000;  // of a power

struct Settings {
  int scale = 100;
};

int Scale(int scale) {
  return std::max(0, scale == BigDecimal::DefaultScale ? BigDecimal::getscale() : scale);
}

Digits TenTo(std::size_t exponent) {
  return boost::multiprecision::pow(Digits(10), static_cast<unsigned>(exponent));
}

// The library would take a leading zero for another base.
Digits ToDigits(std::string text) {
  text.erase(0, std::min(text.find_first_not_of('0'), text.size()));
  return text.empty() ? Digits() : Digits(text);
}

// A text taken apart. Leading zeros of the whole part are gone.
struct Number {
  bool isNegative = false;
  std::string whole, fraction;

  // All digits, without the point.
  Digits Signed() const { return ToDigits(whole + fraction) * (isNegative ? -1 : 1); }
  bool IsZero() const { return whole.empty() && fraction.find_first_not_of('0') == std::string::npos; }
};

std::optional<Number> Read(std::string_view text) {
  Number number{.isNegative = text.starts_with('-')};
  if (text.starts_with('-') || text.starts_with('+')) text.remove_prefix(1);
  const std::size_t point = std::min(text.find('.'), text.size());
  number.whole = text.substr(0, point);
  number.fraction = text.substr(std::min(point + 1, text.size()));
  if ((number.whole + number.fraction).find_first_not_of("0123456789") != std::string::npos)
    return std::nullopt;
  number.whole.erase(0, std::min(number.whole.find_first_not_of('0'), number.whole.size()));
  if (number.whole.empty() && number.fraction.empty()) number.isNegative = false;
  return number;
}

std::string ZeroText(int scale) {
  return scale == 0 ? "0" : "0." + std::string(scale + 1, '0');
}

void TrimZeros(std::string& fraction) {
  fraction.resize(fraction.find_last_not_of('0') + 1);
}

// The number whose last `scale` digits stand after the point.
std::string Write(const Digits& digits, std::size_t scale) {
  std::string text = Digits(abs(digits)).str();
  if (text.size() <= scale) text.insert(0, scale + 1 - text.size(), '0');
  std::string fraction = text.substr(text.size() - scale);
  text.resize(text.size() - scale);
  TrimZeros(fraction);
  if (!fraction.empty()) text += "." + fraction;
  return digits < 0 ? "-" + text : text;
}

}  // namespace

BigDecimal::BigDecimal(float number) : value(fmt::format("{}", number)) {}
BigDecimal::BigDecimal(double number) : value(fmt::format("{}", number)) {}

void BigDecimal::setscale(int scale) {
  Globals::Get<Settings>().scale = std::max(0, scale);
}
int BigDecimal::getscale() {
  return Globals::Get<Settings>().scale;
}

std::string BigDecimal::Add(std::string_view left, std::string_view right, int scale) {
  const auto a = Read(left), b = Read(right);
  if (!a || !b) return ZeroText(Scale(scale));
  const std::size_t length = std::max(a->fraction.size(), b->fraction.size());
  return Write(
      a->Signed() * TenTo(length - a->fraction.size()) + b->Signed() * TenTo(length - b->fraction.size()),
      length);
}

std::string BigDecimal::Subtract(std::string_view left, std::string_view right, int scale) {
  const bool isNegative = right.starts_with('-');
  if (isNegative || right.starts_with('+')) right.remove_prefix(1);
  return Add(left, (isNegative ? "+" : "-") + std::string(right), scale);
}

std::string BigDecimal::Multiply(std::string_view left, std::string_view right, int scale) {
  const auto a = Read(left), b = Read(right);
  if (!a || !b) return ZeroText(Scale(scale));
  return Write(a->Signed() * b->Signed(), a->fraction.size() + b->fraction.size());
}

std::string BigDecimal::Divide(std::string_view left, std::string_view right, int scale) {
  if (right.empty()) throw std::domain_error("Divide By ZERO");
  scale = Scale(scale);
  if (left.empty()) return ZeroText(scale);
  const auto a = Read(left), b = Read(right);
  if (!a || !b) return "0";
  if (b->IsZero()) throw std::domain_error("Division By ZERO");
  return Write(a->Signed() * TenTo(scale + b->fraction.size()) / (b->Signed() * TenTo(a->fraction.size())),
               scale);
}

std::string BigDecimal::Modulus(std::string_view left, std::string_view right, int scale) {
  if (right.empty()) throw std::domain_error("Divide By ZERO");
  if (left.empty()) return ZeroText(Scale(scale));
  const auto a = Read(left), b = Read(right);
  if (!a || !b || b->whole.empty() || b->whole.size() > 18) return "0";
  return (a->isNegative ? "-" : "") + Digits(ToDigits(a->whole) % ToDigits(b->whole)).str();
}

std::string BigDecimal::Pow(std::string_view left, std::string_view right, int) {
  if (left.empty()) return "0";
  if (right.empty()) return "1";
  const auto a = Read(left), b = Read(right);
  if (!a || !b || b->whole.size() > 18) return "0";
  if (b->whole.empty()) return "1";
  if (b->isNegative || a->IsZero()) return "0";
  const std::uint64_t exponent = std::stoull(b->whole);
  const Digits base = a->Signed();
  if (a->fraction.empty() && abs(base) == 1) return base < 0 && exponent % 2 == 1 ? "-1" : "1";
  if (exponent > kMostDigits / (a->whole.size() + a->fraction.size()))
    throw std::length_error("too large a power");
  return Write(boost::multiprecision::pow(base, static_cast<unsigned>(exponent)),
               a->fraction.size() * exponent);
}

int BigDecimal::CompareTo(std::string_view left, std::string_view right, int scale) {
  auto a = Read(left), b = Read(right);
  if (!a || !b) return 0;
  if (a->isNegative != b->isNegative) return a->isNegative ? -1 : 1;
  a->fraction.resize(Scale(scale), '0');
  b->fraction.resize(Scale(scale), '0');
  const int order = a->Signed().compare(b->Signed());
  return (order > 0) - (order < 0);
}

std::string BigDecimal::round(std::string_view text, int scale) {
  std::size_t length = Scale(scale);
  const auto number = Read(text);
  if (!number) return ZeroText(Scale(scale));
  std::string whole = number->whole.empty() ? "0" : number->whole, fraction = number->fraction;
  if (fraction.size() > length) {
    const auto isUp = [&](std::size_t place) { return fraction[place] >= '5'; };
    while (length >= 1 && fraction[length - 1] == '9' && isUp(length)) --length;
    const bool carries = isUp(length);
    fraction.resize(length);
    if (carries && length > 0) ++fraction.back();
    if (carries && length == 0) whole = Digits(ToDigits(whole) + 1).str();
  }
  TrimZeros(fraction);
  fraction.resize(length, '0');
  return (number->isNegative && !number->IsZero() ? "-" : "") + whole + (length > 0 ? "." : "") + fraction;
}

void BigDecimal::round(int scale) {
  if (scale > 0) value = round(value, scale);
}

std::string BigDecimal::trimTrailingZeros(std::string text) {
  if (text.find('.') == std::string::npos) return text;
  TrimZeros(text);
  if (text.ends_with('.')) text.pop_back();
  return text;
}

std::string BigDecimal::getLeftOfDot(std::string_view text) {
  const std::string part(text.substr(0, text.find('.')));
  return part.size() < text.size() && (part.empty() || part == "-") ? part + "0" : part;
}

std::string BigDecimal::getIntPart() const {
  return getLeftOfDot(value);
}

std::string BigDecimal::getDecPart() const {
  const std::size_t point = value.find('.');
  return point == std::string::npos || point + 1 == value.size() ? "0" : value.substr(point + 1);
}

}  // namespace velomir
