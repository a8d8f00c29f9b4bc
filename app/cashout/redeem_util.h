#pragma once

#include <string>
#include <string_view>

namespace velomir {

// How the screens of orders write and read what isn't theirs.
struct RedeemUtil {
  // Whether a text has the form of an e-mail address.
  static bool IsEmail(std::string_view text);
  static std::string GetNationName(std::string country);  // "DE"
  // Of the shop's card, drawn or not.
  static std::string GetGiftProviderImagePath(const std::string& provider);
};

}  // namespace velomir
