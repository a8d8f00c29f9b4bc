#pragma once

#include <string>
#include <string_view>

namespace velomir::server {

// The binary frames of connections without TLS: a count, as many filler characters, and the enciphered text.
class FrameCipher {
 public:
  FrameCipher(std::string key, std::string vector);

  std::string Encode(std::string_view text) const;
  std::string Decode(std::string_view frame) const;  // throws when the frame can't be read
  // A document as games keep it.
  std::string EncodeDocument(std::string_view text) const;

 private:
  std::string Encipher(std::string_view text) const;
  std::string Run(std::string_view input, bool encipher) const;

  std::string key_;
  std::string vector_;
};

}  // namespace velomir::server
