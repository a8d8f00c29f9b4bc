#pragma once

#include <filesystem>
#include <string>

namespace velomir {

// Of what the file holds, in lower-case digits. The kind is "MD5", which only finds accidents, or "SHA256".
// Throws when the file can't be read.
std::string GetFileDigest(const std::filesystem::path& file, const char* kind);

}  // namespace velomir
