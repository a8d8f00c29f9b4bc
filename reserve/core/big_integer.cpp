#include "reserve/core/big_integer.h"

#include <stdexcept>

#include "framework/core/string_util.h"

namespace velomir {

BigInteger::BigInteger(std::string_view text) {
  text = StringExtend::Trim(text);
  const bool isNegative = text.starts_with('-');
  if (isNegative) text.remove_prefix(1);
  if (text.empty() || text.find_first_not_of("0123456789") != std::string_view::npos) {
    throw std::invalid_argument("not a whole number");
  }
  const std::size_t zeros = text.find_first_not_of('0');
  if (zeros != std::string_view::npos) digits_ = (isNegative ? "-" : "") + std::string(text.substr(zeros));
}

}  // namespace velomir
