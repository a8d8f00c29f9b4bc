/*
 * Enciphers and deciphers with AES through OpenSSL, and wraps enciphered JSON into message frames.
 * Both directions meet in Run, which takes whole blocks with OpenSSL's own padding off; so Encrypt
 * fills up with zeros and Decrypt cuts them away. The overloads without a key read EncryptConst,
 * which has to be filled by then. JsonEncryptUtil puts a count and filler in front, and finds the
 * cipher text again by that count.
 */
#include "framework/core/cipher.h"

#include <openssl/evp.h>

#include <memory>
#include <stdexcept>

#include "engine/base/random.h"
#include "framework/core/bytes.h"

namespace velomir {
namespace {

constexpr std::size_t kBlock = 16;

const EVP_CIPHER* CipherFor(std::string_view key) {
  switch (key.size()) {
    case 16:
      return EVP_aes_128_cbc();
    case 24:
      return EVP_aes_192_cbc();
    case 32:
      return EVP_aes_256_cbc();
    default:
      throw std::invalid_argument("an AES key has 16, 24 or 32 bytes");
  }
}

// The values count: EVP_CipherInit_ex takes 0 for deciphering and 1 for enciphering.
enum Direction { Decipher, Encipher };

std::string Run(Direction direction, std::string_view blocks, std::string_view key,
                std::string_view iVector) {
  // Key and vector go to OpenSSL as bare pointers without a length, so their sizes are checked
  // before; a short one would be read past its end.
  const EVP_CIPHER* cipher = CipherFor(key);
  if (iVector.size() != kBlock) throw std::invalid_argument("an AES vector has 16 bytes");
  if (blocks.size() % kBlock != 0) throw std::invalid_argument("the cipher text is cut off");
  if (blocks.size() > kMostBytes) throw std::length_error("too long for the cipher");

  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                &EVP_CIPHER_CTX_free);
  std::string result(blocks.size() + kBlock, '\0');
  int length = 0;
  if (!context || !EVP_CipherInit_ex(context.get(), cipher, nullptr, Bytes(key), Bytes(iVector), direction) ||
      !EVP_CIPHER_CTX_set_padding(context.get(), 0) ||
      !EVP_CipherUpdate(context.get(), Bytes(result), &length, Bytes(blocks),
                        static_cast<int>(blocks.size()))) {
    throw std::runtime_error("the cipher failed");
  }
  // No final call is needed: with padding off and whole blocks, the update has already given out
  // everything.
  result.resize(length);
  return result;
}

std::string GetRandomChars(std::size_t count) {
  static constexpr std::string_view kAlphabet = "0123456789abcdefghijklmnopqrstuvwxyz";
  std::string text(count, ' ');
  for (char& c : text) c = kAlphabet[Random::Range(0, static_cast<int>(kAlphabet.size()))];
  return text;
}

}  // namespace

std::string AESEncryptUtil::Encrypt(std::string_view text, std::string_view key, std::string_view iVector) {
  std::string blocks(text);
  // Rounds up to whole blocks: 17 bytes become 32, while 16 stay 16 and an empty text stays empty.
  blocks.resize((text.size() + kBlock - 1) / kBlock * kBlock);
  return Run(Encipher, blocks, key, iVector);
}

std::string AESEncryptUtil::Encrypt(std::string_view text) {
  return Encrypt(text, EncryptConst::Get().AES_Key, EncryptConst::Get().AES_IVector);
}

std::string AESEncryptUtil::Decrypt(std::string_view bytes, std::string_view key, std::string_view iVector) {
  std::string text = Run(Decipher, bytes, key, iVector);
  const std::size_t end = text.find('\0');
  // No zero is found when the text filled its last block exactly; then there is nothing to cut.
  if (end != 0 && end != std::string::npos) text.resize(end);
  return text;
}

std::string AESEncryptUtil::Decrypt(std::string_view bytes) {
  return Decrypt(bytes, EncryptConst::Get().AES_Key, EncryptConst::Get().AES_IVector);
}

std::string JsonEncryptUtil::Encrypt(std::size_t namesLength, std::string_view json) {
  // Has to fit into the frame's first byte: 300 becomes 44, and 256 becomes 0, which means no
  // filler.
  const auto count = static_cast<unsigned char>(namesLength % 256);
  return static_cast<char>(count) + GetRandomChars(count) + AESEncryptUtil::Encrypt(json);
}

std::string JsonEncryptUtil::Decrypt(std::string_view frame) {
  // A count of 44 puts the cipher text at 45. Without the cast, counts above 127 would be negative
  // where char is signed. An empty frame gets 1, so the check below rejects it.
  const std::size_t start = frame.empty() ? 1 : 1 + static_cast<unsigned char>(frame[0]);
  if (frame.size() < start) throw std::invalid_argument("the message frame is cut off");
  return AESEncryptUtil::Decrypt(frame.substr(start));
}

}  // namespace velomir
