#include "framework/core/base64.h"

#include <gtest/gtest.h>

namespace velomir {
namespace {

TEST(Base64, EncodesAndDecodes) {
  const std::pair<std::string, std::string> cases[] = {
      {"", ""},        {"f", "Zg=="},        {"fo", "Zm8="},
      {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {std::string("\0\xff\xfe", 3), "AP/+"},
  };
  for (const auto& [bytes, text] : cases) {
    EXPECT_EQ(Base64EncodeUtil::Base64Encode(bytes), text);
    EXPECT_EQ(Base64EncodeUtil::Base64Decode(text), bytes);
  }
  EXPECT_EQ(Base64EncodeUtil::Base64Decode(" Zm9v\r\nYg==\n"), "foob");
}

TEST(Base64, RefusesOtherTexts) {
  for (const char* text :
       {"Zg", "Zg=", "Z===", "====", "Zg==Zg==", "Z=g=", "Zm9v----", "Zm9*", "Zm\xc3\xa9"}) {
    EXPECT_THROW(Base64EncodeUtil::Base64Decode(text), std::invalid_argument) << text;
  }
}

}  // namespace
}  // namespace velomir
