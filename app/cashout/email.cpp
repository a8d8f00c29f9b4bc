#include "app/cashout/email.h"

#include <algorithm>

namespace velomir {
namespace {

constexpr std::size_t kLongest = 254;

// Letters of other languages take several bytes, none of which is a sign of ours.
bool IsLetter(char sign) {
  return sign == '_' || (sign & 0x80) || (sign >= '0' && sign <= '9') ||
         ((sign | 0x20) >= 'a' && (sign | 0x20) <= 'z');
}

// Words with one joint between each two.
bool AreWords(std::string_view text, std::string_view joints) {
  bool isAfterLetter = false;
  for (const char sign : text) {
    const bool isJoint = isAfterLetter && joints.find(sign) != joints.npos;
    isAfterLetter = IsLetter(sign);
    if (!isAfterLetter && !isJoint) return false;
  }
  return isAfterLetter;
}

}  // namespace

bool IsEmail(std::string_view text) {
  const std::size_t at = text.find('@');
  if (at == text.npos || text.size() > kLongest) return false;
  const std::string_view domain = text.substr(at + 1);
  return AreWords(text.substr(0, at), "-+.") && AreWords(domain, "-.") && domain.find('.') != domain.npos;
}

}  // namespace velomir
