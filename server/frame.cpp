#include "server/frame.h"

#include <openssl/evp.h>

#include <memory>
#include <stdexcept>

#include "server/text.h"

namespace velomir::server {
namespace {

constexpr size_t kBlockSize = 16;
constexpr unsigned char kFillerLength = 24;

}  // namespace

FrameCipher::FrameCipher(std::string key, std::string vector)
    : key_(std::move(key)), vector_(std::move(vector)) {
  if (key_.size() != kBlockSize || vector_.size() != kBlockSize)
    throw std::runtime_error("The cipher's key and vector need 16 characters each");
}

std::string FrameCipher::Encode(std::string_view text) const {
  return static_cast<char>(kFillerLength) + RandomText(kFillerLength) + Encipher(text);
}

std::string FrameCipher::EncodeDocument(std::string_view text) const {
  return ToBase64(Encipher(text));
}

std::string FrameCipher::Encipher(std::string_view text) const {
  std::string padded(text);
  padded.resize((text.size() + kBlockSize - 1) / kBlockSize * kBlockSize, '\0');
  return Run(padded, true);
}

std::string FrameCipher::Decode(std::string_view frame) const {
  size_t start = frame.empty() ? 1 : 1 + static_cast<unsigned char>(frame[0]);
  if (frame.size() < start || (frame.size() - start) % kBlockSize != 0)
    throw std::runtime_error("A binary frame of a wrong length");
  std::string text = Run(frame.substr(start), false);
  text.resize(text.find_last_not_of('\0') + 1);
  return text;
}

std::string FrameCipher::Run(std::string_view input, bool encipher) const {
  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                          EVP_CIPHER_CTX_free);
  auto bytes = [](std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); };
  std::string output(input.size() + kBlockSize, '\0');
  int length = 0;
  if (!context ||
      EVP_CipherInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, bytes(key_), bytes(vector_), encipher) !=
          1 ||
      EVP_CIPHER_CTX_set_padding(context.get(), 0) != 1 ||
      EVP_CipherUpdate(context.get(), reinterpret_cast<unsigned char*>(output.data()), &length, bytes(input),
                       static_cast<int>(input.size())) != 1)
    throw std::runtime_error("The cipher failed");
  output.resize(length);
  return output;
}

}  // namespace velomir::server
