#pragma once

#include <string>
#include <string_view>

#include "engine/base/global.h"

namespace velomir {

// Key and vector that the game shares with its server and its tables, 16 letters and digits each. They come
// from the settings. One fixed pair for everybody makes this a format, not a protection: that is TLS.
struct EncryptConst {
  std::string AES_Key;
  std::string AES_IVector;
  static EncryptConst& Get() { return Globals::Get<EncryptConst>(); }
};

// AES in CBC mode, the last block filled with zeros.
class AESEncryptUtil {
 public:
  static std::string Encrypt(std::string_view text, std::string_view key, std::string_view iVector);
  static std::string Encrypt(std::string_view text);

  // The text ends before its first zero, unless it begins with one. Throws when the length isn't a multiple
  // of 16.
  static std::string Decrypt(std::string_view bytes, std::string_view key, std::string_view iVector);
  static std::string Decrypt(std::string_view bytes);
};

// Messages on a connection without TLS: a count, as many random characters, the enciphered text.
class JsonEncryptUtil {
 public:
  // The count is the length of the message's name and of the package's name together, modulo 256.
  static std::string Encrypt(std::size_t namesLength, std::string_view json);
  // Throws on a frame that is too short or doesn't decipher.
  static std::string Decrypt(std::string_view frame);
};

}  // namespace velomir
