#include "app/cashout/redeem_util.h"

#include <boost/spirit/home/support/char_encoding/unicode/query.hpp>
#include <cctype>

#include "app/base/common_item_url_mgr.h"
#include "engine/base/utf8.h"

namespace velomir {
namespace {

constexpr std::size_t kLongest = 254;

// Also digits and "_", of every script. Nobody sees the ignorable ones.
bool IsLetter(char32_t sign) {
  namespace ucd = boost::spirit::ucd;
  const int kind = ucd::get_category(sign), group = ucd::get_major_category(sign);
  using Signs = ucd::properties;
  return !ucd::is_default_ignorable_code_point(sign) &&
         (group == Signs::letter || group == Signs::mark || kind == Signs::decimal_number ||
          kind == Signs::connector_punctuation);
}

// Words with one joint between each two.
bool AreWords(std::string_view text, std::u32string_view joints) {
  bool isAfterLetter = false;
  while (!text.empty()) {
    const char32_t sign = TakeLetter(text);
    const bool isJoint = isAfterLetter && joints.find(sign) != joints.npos;
    isAfterLetter = IsLetter(sign);
    if (!isAfterLetter && !isJoint) return false;
  }
  return isAfterLetter;
}

}  // namespace

bool RedeemUtil::IsEmail(std::string_view text) {
  const std::size_t at = text.find('@');
  if (at == text.npos || text.size() > kLongest) return false;
  const std::string_view domain = text.substr(at + 1);
  return AreWords(text.substr(0, at), U"-+.") && AreWords(domain, U"-.") && domain.find('.') != domain.npos;
}

std::string RedeemUtil::GetNationName(std::string country) {
  for (char& letter : country) letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
  return country;
}

std::string RedeemUtil::GetGiftProviderImagePath(const std::string& provider) {
  std::string path = RedeemImagePaths::giftProviderPrefix;
  for (const char sign : provider) {
    path += sign == ' ' ? '_' : static_cast<char>(std::tolower(static_cast<unsigned char>(sign)));
  }
  return path;
}

}  // namespace velomir
