#include "server/text.h"

#include <fmt/format.h>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>
#include <openssl/sha.h>
#include <zlib.h>

#include <array>
#include <boost/regex/pending/unicode_iterator.hpp>
#include <boost/spirit/home/support/char_encoding/unicode/query.hpp>
#include <cstring>
#include <regex>
#include <sstream>
#include <stdexcept>
#include <vector>

namespace velomir::server {

std::string RandomText(size_t length) {
  // 32 signs: no remainder, and none that are easily mistaken for another.
  static constexpr std::string_view kSigns = "23456789abcdefghijkmnpqrstuvwxyz";
  std::string text(length, ' ');
  if (RAND_bytes(reinterpret_cast<unsigned char*>(text.data()), static_cast<int>(length)) != 1)
    throw std::runtime_error("No random numbers");
  for (char& sign : text) sign = kSigns[static_cast<unsigned char>(sign) % kSigns.size()];
  return text;
}

std::string WriteNumber(int64_t number) {
  std::string digits = std::to_string(number);
  for (int place = static_cast<int>(digits.size()) - 3; place > 0; place -= 3) digits.insert(place, 1, ',');
  return digits;
}

std::string Printable(std::string_view text) {
  constexpr size_t kLongest = 60;
  std::string printable(text.substr(0, kLongest));
  for (char& sign : printable)
    if (sign < ' ' || sign > '~') sign = '?';
  return printable;
}

namespace {

using Digest = std::array<unsigned char, SHA256_DIGEST_LENGTH>;

const unsigned char* Bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}

Digest DigestOf(std::string_view text) {
  Digest digest;
  SHA256(Bytes(text), text.size(), digest.data());
  return digest;
}

}  // namespace

std::string Sha256(std::string_view text) {
  return fmt::format("{:02x}", fmt::join(DigestOf(text), ""));
}

int64_t ShortDigest(std::string_view text) {
  const Digest digest = DigestOf(text);
  int64_t number;
  std::memcpy(&number, digest.data(), sizeof number);
  return number;
}

std::string ToBase64(std::string_view bytes) {
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
  text.resize(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), Bytes(bytes),
                              static_cast<int>(bytes.size())));
  return text;
}

std::string Compress(std::string_view text) {
  uLongf size = compressBound(text.size());
  std::string stream(size, '\0');
  if (compress(reinterpret_cast<Bytef*>(stream.data()), &size, Bytes(text), text.size()) != Z_OK)
    throw std::runtime_error("A text can't be compressed");
  stream.resize(size);
  return stream;
}

namespace {
std::vector<int> Numbers(const std::string& version) {
  std::vector<int> numbers;
  std::istringstream parts(version);
  for (std::string part; std::getline(parts, part, '.');) numbers.push_back(std::atoi(part.c_str()));
  while (!numbers.empty() && numbers.back() == 0) numbers.pop_back();
  return numbers;
}
}  // namespace

bool IsOlder(const std::string& version, const std::string& other) {
  return Numbers(version) < Numbers(other);
}

// In the shape that is checked each letter stands for itself or, if it isn't English, for any other.
bool IsEmail(const std::string& text) {
  namespace ucd = boost::spirit::ucd;
  using Signs = ucd::properties;
  static const std::regex email(R"(\w+([-+.]\w+)*@\w+([-.]\w+)*\.\w+([-.]\w+)*)");
  constexpr size_t kLongest = 254;
  if (text.size() > kLongest) return false;
  std::string shape;
  using Letters = boost::u8_to_u32_iterator<std::string::const_iterator>;
  const Letters end(text.end(), text.begin(), text.end());
  for (Letters letter(text.begin(), text.begin(), text.end()); letter != end; ++letter) {
    const int kind = ucd::get_category(*letter), group = ucd::get_major_category(*letter);
    const bool isWord = group == Signs::letter || group == Signs::mark || kind == Signs::decimal_number ||
                        kind == Signs::connector_punctuation;
    const bool isSeen = !ucd::is_default_ignorable_code_point(*letter);
    shape += *letter < 0x80 ? static_cast<char>(*letter) : isWord && isSeen ? 'x' : ' ';
  }
  return std::regex_match(shape, email);
}

std::string Sign(std::string_view key, std::string_view text) {
  Digest digest;
  HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), Bytes(text), text.size(), digest.data(),
       nullptr);
  return fmt::format("{:02x}", fmt::join(digest, ""));
}

bool IsSigned(std::string_view key, std::string_view text, std::string_view signature) {
  const std::string expected = Sign(key, text);
  return !key.empty() && signature.size() == expected.size() &&
         CRYPTO_memcmp(signature.data(), expected.data(), expected.size()) == 0;
}

}  // namespace velomir::server
