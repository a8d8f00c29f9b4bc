#include "reserve/core/string_builder.h"

#include <algorithm>

namespace velomir {
namespace {

int TakeZeros(std::string_view& text) {
  const std::size_t count = std::min(text.find_first_not_of('0'), text.size());
  text.remove_prefix(count);
  return static_cast<int>(count);
}

// What stands between the braces behind the number.
struct Wish {
  int digits = 0;
  int decimals = 5;
  bool isHexadecimal = false;

  explicit Wish(std::string_view text) {
    if (!text.starts_with(':')) return;
    text.remove_prefix(1);
    digits = TakeZeros(text);
    if (text.starts_with('X')) {
      isHexadecimal = true;
      if (text.size() > 1 && text[1] >= '0' && text[1] <= '9') digits = text[1] - '0';
    } else if (text.starts_with('.')) {
      text.remove_prefix(1);
      decimals = TakeZeros(text);
    }
  }
};

struct Writer {
  std::string& text;
  const Wish wish;

  void operator()(std::string_view value) const { text += value; }
  void operator()(float value) const {
    if (wish.decimals == 0) return (*this)(static_cast<std::int64_t>(std::round(value)));
    fmt::format_to(std::back_inserter(text), "{:.{}f}", value, wish.decimals);
  }
  template<class Whole>
  void operator()(Whole value) const {
    const std::uint64_t size = value < 0 ? -static_cast<std::int64_t>(value) : value;
    if (value < 0) text += '-';
    fmt::format_to(std::back_inserter(text), fmt::runtime(wish.isHexadecimal ? "{:0{}X}" : "{:0{}}"), size,
                   wish.digits);
  }
};

}  // namespace

void StringBuilderExtensions::ConcatFormat(std::string& builder, std::string_view format,
                                           std::initializer_list<Value> arguments) {
  while (!format.empty()) {
    const std::size_t brace = std::min(format.find('{'), format.size());
    builder += format.substr(0, brace);
    format.remove_prefix(std::min(brace + 1, format.size()));
    if (format.starts_with('{')) {
      builder += '{';
      format.remove_prefix(1);
    } else if (!format.empty()) {
      const std::size_t end = std::min(format.find('}'), format.size());
      const std::size_t number = static_cast<std::size_t>(format[0] - '0');
      if (end > 0 && number < arguments.size()) {
        std::visit(Writer{builder, Wish(format.substr(1, end - 1))}, arguments.begin()[number]);
      }
      format.remove_prefix(std::min(end + 1, format.size()));
    }
  }
}

}  // namespace velomir
