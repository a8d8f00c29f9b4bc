#include "framework/core/cipher.h"

#include <gtest/gtest.h>

namespace velomir {
namespace {

class Cipher : public testing::Test {
 protected:
  Cipher() { EncryptConst::Get() = {"0123456789abcdef", "fedcba9876543210"}; }
  ~Cipher() override { Globals::Clear(); }
};

std::string FromHex(std::string_view hex) {
  std::string bytes;
  for (std::size_t i = 0; i < hex.size(); i += 2) {
    bytes += static_cast<char>(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
  }
  return bytes;
}

// The first block of the published examples for AES-128 in CBC mode.
TEST_F(Cipher, AgreesWithThePublishedExample) {
  const std::string key = FromHex("2b7e151628aed2a6abf7158809cf4f3c");
  const std::string vector = FromHex("000102030405060708090a0b0c0d0e0f");
  EXPECT_EQ(AESEncryptUtil::Encrypt(FromHex("6bc1bee22e409f96e93d7e117393172a"), key, vector),
            FromHex("7649abac8119b246cee98e9b12e9197d"));
}

TEST_F(Cipher, FillsTheLastBlockWithZerosAndDropsThem) {
  const std::string texts[] = {"", "{}", std::string(16, 'x'), std::string(17, 'x'), "Grüße, 玩家"};
  const std::size_t lengths[] = {0, 16, 16, 32, 16};
  for (int i = 0; i < 5; ++i) {
    const std::string bytes = AESEncryptUtil::Encrypt(texts[i]);
    EXPECT_EQ(bytes.size(), lengths[i]);
    EXPECT_EQ(AESEncryptUtil::Decrypt(bytes), texts[i]);
  }
  const std::string startsWithZero("\0a", 2);
  EXPECT_EQ(AESEncryptUtil::Decrypt(AESEncryptUtil::Encrypt(startsWithZero)).size(), 16u);
}

TEST_F(Cipher, RefusesWrongLengths) {
  EXPECT_THROW(AESEncryptUtil::Decrypt("cut off"), std::invalid_argument);
  EXPECT_THROW(AESEncryptUtil::Encrypt("a", "short key", "fedcba9876543210"), std::invalid_argument);
  EXPECT_THROW(AESEncryptUtil::Encrypt("a", "0123456789abcdef", "short"), std::invalid_argument);
}

TEST_F(Cipher, FramesAMessage) {
  for (const std::size_t names : {0, 40, 256, 300}) {
    const std::string frame = JsonEncryptUtil::Encrypt(names, "{\"type\":\"x\"}");
    EXPECT_EQ(static_cast<unsigned char>(frame[0]), names % 256);
    EXPECT_EQ(frame.size(), 1 + names % 256 + 16);
    EXPECT_EQ(JsonEncryptUtil::Decrypt(frame), "{\"type\":\"x\"}");
  }
}

TEST_F(Cipher, RefusesDamagedFrames) {
  const std::string frame = JsonEncryptUtil::Encrypt(40, "{}");
  for (const std::size_t length : {0, 1, 40, 42, 56}) {
    EXPECT_THROW(JsonEncryptUtil::Decrypt(frame.substr(0, length)), std::invalid_argument) << length;
  }
  EXPECT_EQ(JsonEncryptUtil::Decrypt(frame.substr(0, 41)), "");
}

}  // namespace
}  // namespace velomir
