#pragma once

#include <string>
#include <string_view>

namespace velomir {

// A whole number of any length, for balances that are stored and compared but not reckoned with.
class BigInteger {
 public:
  BigInteger() = default;
  // Throws unless the text is digits, with a minus sign or none, and white space around them or none.
  explicit BigInteger(std::string_view text);

  // Without leading zeros.
  const std::string& ToString() const { return digits_; }
  bool operator==(const BigInteger&) const = default;

 private:
  std::string digits_ = "0";
};

}  // namespace velomir
