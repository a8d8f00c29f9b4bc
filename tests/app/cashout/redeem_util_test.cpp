#include "app/cashout/redeem_util.h"

#include <gtest/gtest.h>

#include <string>

namespace velomir {
namespace {

TEST(RedeemUtil, KnowsAddresses) {
  for (const char* text :
       {"ann@example.com", "ann.b+x_1@sub-1.example.co", "jörg@müller.de", "анна@пример.рф"}) {
    EXPECT_TRUE(RedeemUtil::IsEmail(text)) << text;
  }
  for (const char* text : {"", "ann", "@example.com", "ann@", "ann@example", "ann@example..com",
                           "ann@example.com.", ".ann@example.com", "ann b@example.com", "ann@b@example.com",
                           "ann@example.com\u200b", "“ann”@example.com"}) {
    EXPECT_FALSE(RedeemUtil::IsEmail(text)) << text;
  }
  EXPECT_FALSE(RedeemUtil::IsEmail(std::string(250, 'a') + "@b.de"));
}

}  // namespace
}  // namespace velomir
