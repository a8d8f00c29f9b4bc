#include "server/text.h"

#include <fmt/format.h>
#include <openssl/rand.h>
#include <openssl/sha.h>

#include <stdexcept>

namespace velomir::server {

std::string RandomText(size_t length) {
  // 32 signs: no remainder, and none that are easily mistaken for another.
  static constexpr std::string_view signs = "23456789abcdefghijkmnpqrstuvwxyz";
  std::string text(length, ' ');
  if (RAND_bytes(reinterpret_cast<unsigned char*>(text.data()), static_cast<int>(length)) != 1)
    throw std::runtime_error("No random numbers");
  for (char& sign : text) sign = signs[static_cast<unsigned char>(sign) % signs.size()];
  return text;
}

std::string Sha256(std::string_view text) {
  unsigned char digest[SHA256_DIGEST_LENGTH];
  SHA256(reinterpret_cast<const unsigned char*>(text.data()), text.size(), digest);
  std::string hex;
  for (unsigned char byte : digest) hex += fmt::format("{:02x}", byte);
  return hex;
}

}  // namespace velomir::server
