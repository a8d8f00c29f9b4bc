#pragma once

#include <string>
#include <string_view>

namespace velomir {

// What the pictures of countries and of shops begin with. Their names follow in small letters.
struct RedeemImagePaths {
  static constexpr const char* nationalPrefix = "Image/Redeem/National/national_";
  static constexpr const char* giftProviderPrefix = "Image/Redeem/GiftProvider/bg_gift_";
};

// Pictures by the names under which tables and features know them.
struct CommonItemUrlMgr {
  // Also takes a picture's own path. Empty when there is none.
  static std::string GetCommonItemURL(std::string_view name);
  // Of a country by its code, in any case; a neutral one when there is none.
  static std::string GetNationFlagURL(std::string_view country);
};

}  // namespace velomir
