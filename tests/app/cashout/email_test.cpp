#include "app/cashout/email.h"

#include <gtest/gtest.h>

#include <string>

namespace velomir {
namespace {

TEST(Email, HasAForm) {
  for (const char* text : {"ann@example.com", "ann.b+x_1@sub-1.example.co", "jörg@müller.de"}) {
    EXPECT_TRUE(IsEmail(text)) << text;
  }
  for (const char* text :
       {"", "ann", "@example.com", "ann@", "ann@example", "ann@example..com", "ann@example.com.",
        ".ann@example.com", "ann b@example.com", "ann@b@example.com"}) {
    EXPECT_FALSE(IsEmail(text)) << text;
  }
  EXPECT_FALSE(IsEmail(std::string(250, 'a') + "@b.de"));
}

}  // namespace
}  // namespace velomir
