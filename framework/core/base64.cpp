#include "framework/core/base64.h"

#include <openssl/evp.h>

#include <algorithm>
#include <stdexcept>

namespace velomir {
namespace {

constexpr std::size_t kLongest = 1u << 30;  // the library counts in int

const unsigned char* Bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Bytes(std::string& text) {
  return reinterpret_cast<unsigned char*>(text.data());
}

}  // namespace

std::string Base64EncodeUtil::Base64Encode(std::string_view bytes) {
  if (bytes.size() > kLongest) throw std::length_error("too long for Base64");
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
  text.resize(EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size())));
  return text;
}

std::string Base64EncodeUtil::Base64Decode(std::string_view source) {
  std::string text(source);
  std::erase_if(text, [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; });
  const std::size_t padding = text.size() - std::min(text.size(), text.find_last_not_of('=') + 1);
  if (text.size() % 4 != 0 || text.size() > kLongest || padding > 2 ||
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
