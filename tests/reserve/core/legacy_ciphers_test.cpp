/*
 * Checks digests and ciphers by known results, by round trips and by input that has to be refused
 * with a runtime_error.
 */
#include "reserve/core/legacy_ciphers.h"

#include <gtest/gtest.h>

#include "engine/files/files.h"
#include "reserve/core/binary.h"

namespace velomir {
namespace {

TEST(MD5EncryptUtil, DigestsFiles) {
  WriteFile(DataFolder() / "a", "");
  // The well-known MD5 digest of no bytes at all.
  EXPECT_EQ(MD5EncryptUtil::GetFileMD5(DataFolder() / "a"), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_THROW(MD5EncryptUtil::GetFileMD5(DataFolder() / "b"), std::runtime_error);
}

TEST(DESEncryptUtil, AgreesWithThePublishedExample) {
  const std::string key = BytesUtil::GetBytesByHexDesc("01 23 45 67 89 AB CD EF");
  const std::string vector = BytesUtil::GetBytesByHexDesc("12 34 56 78 90 AB CD EF");
  // Twenty-four characters with the final space, exactly three DES blocks of eight bytes.
  const std::string text = "Now is the time for all ";
  const std::string hidden = DESEncryptUtil::Encrypt(text, key, vector);
  // Just the first block is compared; the round trip below covers the rest.
  EXPECT_EQ(BytesUtil::GetHexDesc(hidden.substr(0, 8)), "E5 C7 CD DE 87 2B F2 7C");
  EXPECT_EQ(DESEncryptUtil::Decrypt(hidden, key, vector), text);
  // Seven bytes are not a whole block.
  EXPECT_THROW(DESEncryptUtil::Decrypt("damaged", key, vector), std::runtime_error);
  // A DES key takes eight bytes, and this one has five.
  EXPECT_THROW(DESEncryptUtil::Encrypt(text, "short", vector), std::runtime_error);
}

TEST(RSAEncryptUtil, ReadsItsOwnKeys) {
  std::string privateKey, publicKey;
  RSAEncryptUtil::GenerateKey(privateKey, publicKey);
  // In this key format <D> holds the private exponent, which must not get into the public text.
  EXPECT_EQ(publicKey.find("<D>"), std::string::npos);
  EXPECT_EQ(RSAEncryptUtil::Decrypt(RSAEncryptUtil::Encrypt("secret", publicKey), privateKey), "secret");
  // Too long for one encryption with this key; it is refused, not split.
  EXPECT_THROW(RSAEncryptUtil::Encrypt(std::string(200, 'x'), publicKey), std::runtime_error);
  EXPECT_THROW(RSAEncryptUtil::Encrypt("secret", "<RSAKeyValue>"), std::runtime_error);
}

TEST(XorEncryptUtil, ShowsWhatItHid) {
  std::string text = "a text longer than the table";
  EXPECT_NE(XorEncryptUtil::Encrypt(text), "a text longer than the table");
  // Encrypt changes text in place, so the second call gets the hidden bytes, and the same XOR
  // brings the original back.
  EXPECT_EQ(XorEncryptUtil::Encrypt(text), "a text longer than the table");
}

}  // namespace
}  // namespace velomir
