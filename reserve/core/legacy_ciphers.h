#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace velomir {

// Old ciphers, for data of others that still comes in them. None of them protects anything any more: use TLS.

class MD5EncryptUtil {
 public:
  // As 32 lower-case digits. Throws when the file can't be read.
  static std::string GetFileMD5(const std::filesystem::path& file);
};

// Single DES in CBC mode with PKCS #7 padding; key and vector have 8 bytes. Throws for others and for damaged
// data.
class DESEncryptUtil {
 public:
  static std::string Encrypt(std::string_view data, std::string_view desrgbKey, std::string_view desrgbIV);
  static std::string Decrypt(std::string_view data, std::string_view desrgbKey, std::string_view desrgbIV);
};

// RSA of 1024 bits with PKCS #1 v1.5 padding. Keys are XML texts with the root RSAKeyValue. Throws for
// unreadable keys and for data that doesn't fit.
class RSAEncryptUtil {
 public:
  static void GenerateKey(std::string& privateKey, std::string& publicKey);
  static std::string Encrypt(std::string_view data, std::string_view publicKey);
  static std::string Decrypt(std::string_view data, std::string_view privateKey);
};

// The same call hides a text and shows it again.
class XorEncryptUtil {
 public:
  static std::string& Encrypt(std::string& buffer);
};

}  // namespace velomir
