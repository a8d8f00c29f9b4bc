#include "framework/core/digest.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <stdexcept>

#include "engine/files/files.h"

namespace velomir {

std::string GetFileDigest(const std::filesystem::path& file, const char* kind) {
  const auto content = ReadFile(file);
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned length = 0;
  if (!content ||
      !EVP_Digest(content->data(), content->size(), digest, &length, EVP_get_digestbyname(kind), nullptr)) {
    throw std::runtime_error(fmt::format("GetFile{} fail error: can't read {}", kind, file.string()));
  }
  return fmt::format("{:02x}", fmt::join(digest, digest + length, ""));
}

}  // namespace velomir
