#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace velomir::server {

// A random text of `length` characters, fit for secrets.
std::string RandomText(size_t length);
// As players read it: 3,000.
std::string WriteNumber(int64_t number);
// For the log: no signs that could look like another line.
std::string Printable(std::string_view text);
std::string Sha256(std::string_view text);
// Its first bytes, for names of which many are kept and none is ever read.
int64_t ShortDigest(std::string_view text);
std::string ToBase64(std::string_view bytes);
// As a zlib stream.
std::string Compress(std::string_view text);
// Versions such as "1.10": it is above "1.9" and the same as "1.10.0".
bool IsOlder(const std::string& version, const std::string& other);
// Words of every script, with single joints and one "@" between them.
bool IsEmail(const std::string& text);
// Proves that whoever wrote the text knows the key.
std::string Sign(std::string_view key, std::string_view text);
// Never true without a key.
bool IsSigned(std::string_view key, std::string_view text, std::string_view signature);

}  // namespace velomir::server
