/*
 * Converts between bytes and Base64 with OpenSSL's block functions. Decoding checks the padding
 * itself, because EVP_DecodeBlock turns it into zero bytes that have to be cut off.
 */
#include "framework/core/base64.h"

#include <openssl/evp.h>

#include <algorithm>
#include <stdexcept>

#include "framework/core/bytes.h"

namespace velomir {

std::string Base64EncodeUtil::Base64Encode(std::string_view bytes) {
  if (bytes.size() > kMostBytes) throw std::length_error("too long for Base64");
  // Four characters for each group of three bytes begun, plus the closing zero that
  // EVP_EncodeBlock writes: 4 bytes take 8 + 1.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
  text.resize(EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size())));
  return text;
}

std::string Base64EncodeUtil::Base64Decode(std::string_view source) {
  std::string text(source);
  std::erase_if(text, [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; });
  // "QQ==" gives 4 - 2 = 2. With nothing but '=', npos + 1 wraps to 0 and the whole text counts.
  const std::size_t padding = text.size() - std::min(text.size(), text.find_last_not_of('=') + 1);
  if (text.size() % 4 != 0 || text.size() > kMostBytes || padding > 2 ||
      text.find('=') < text.size() - padding) {
    throw std::invalid_argument("not a Base64 text");
  }
  std::string bytes(text.size() / 4 * 3, '\0');
  const int count = EVP_DecodeBlock(Bytes(bytes), Bytes(text), static_cast<int>(text.size()));
  if (count != static_cast<int>(bytes.size())) throw std::invalid_argument("not a Base64 text");
  bytes.resize(bytes.size() - padding);
  return bytes;
}

}  // namespace velomir
